import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';

import { INSTALL_KEYS, storage } from '../platform/storage';

interface ScreenCaptureConsentState {
  enabled: boolean;
  /** The stored choice has been read, or the user has made one. */
  hydrated: boolean;
  set(enabled: boolean): void;
  /** Takes over the stored choice unless the user was quicker. */
  hydrate(enabled: boolean): void;
}

/** Whether pictures of the screen may be taken, for session replay and for crash reports. */
export const screenCaptureConsentStore = createStore<ScreenCaptureConsentState>((set, get) => ({
  enabled: true,
  hydrated: false,
  set: (enabled) => set({ enabled, hydrated: true }),
  hydrate: (enabled) => {
    if (!get().hydrated) {
      set({ enabled, hydrated: true });
    }
  },
}));

let loading: Promise<void> | null = null;

export function initScreenCaptureConsentStore(): Promise<void> {
  loading ??= loadStoredChoice();
  return loading;
}

export function canCaptureScreen({ hydrated, enabled }: ScreenCaptureConsentState): boolean {
  return hydrated && enabled;
}

export function hasScreenCaptureConsent(): boolean {
  return canCaptureScreen(screenCaptureConsentStore.getState());
}

/** On until the stored choice says otherwise. */
export function useScreenCaptureConsent(): boolean {
  return useStore(screenCaptureConsentStore, ({ enabled }) => enabled);
}

export async function setScreenCaptureConsent(enabled: boolean): Promise<void> {
  screenCaptureConsentStore.getState().set(enabled);
  try {
    await storage.setItemAsync(INSTALL_KEYS.screenCaptureConsent, JSON.stringify(enabled));
  } catch {
    // The choice holds until the app ends.
  }
}

async function loadStoredChoice(): Promise<void> {
  let refused = false;
  try {
    const text = await storage.getItemAsync(INSTALL_KEYS.screenCaptureConsent);
    refused = text !== null && JSON.parse(text) === false;
  } catch {
    // Unreadable counts as never refused.
  }
  screenCaptureConsentStore.getState().hydrate(!refused);
}
