import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

import { createLatestSaver } from '../lib/saveLatest';
import type { Edit } from './notificationDraft';

function onLeave(leave: () => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => state === 'background' && leave());
  return () => subscription.remove();
}

/** The user's choices on their way to the service. They go on when he leaves the settings. */
export const draftSaver = createLatestSaver<Edit>(onLeave);
export const ownPrintsSaver = createLatestSaver<boolean>(onLeave);

/** What has not reached the service yet, whichever screen it was chosen on. */
export function usePending<Value>({ subscribe, pending }: ReturnType<typeof createLatestSaver<Value>>) {
  return useSyncExternalStore(subscribe, pending, pending);
}

export function resetNotificationSettings(): void {
  draftSaver.reset();
  ownPrintsSaver.reset();
}
