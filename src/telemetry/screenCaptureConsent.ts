import { createPersistedStore, usePersistedValue } from '../platform/persistedStore';

/** Whether pictures of the screen may be taken, for session replay and for crash reports. On until the user refuses. */
export const screenCaptureConsentStore = createPersistedStore<boolean>({
  whose: 'phone',
  key: 'screenCaptureConsent',
  initial: true,
  parse: (text) => JSON.parse(text) !== false,
  serialise: (isEnabled) => JSON.stringify(isEnabled),
});

type ScreenCaptureConsentState = ReturnType<typeof screenCaptureConsentStore.getState>;

/** No picture is taken before the stored choice has been read: it may be a refusal. */
export function canCaptureScreen({ hydrated, value }: ScreenCaptureConsentState): boolean {
  return hydrated && value;
}

export function hasScreenCaptureConsent(): boolean {
  return canCaptureScreen(screenCaptureConsentStore.getState());
}

export const useScreenCaptureConsent = () => usePersistedValue(screenCaptureConsentStore);
export const setScreenCaptureConsent = screenCaptureConsentStore.set;
