import { createPersistedStore } from '../platform/persistedStore';
import type { NotificationDraft } from './notificationDraft';

/** How the user has left the switches of the notification settings on this phone. */
export const lastTicks = createPersistedStore<NotificationDraft | null>({
  whose: 'user',
  key: 'notificationTicks',
  initial: null,
  parse: (text) => JSON.parse(text) as NotificationDraft,
  serialise: (draft) => draft && JSON.stringify(draft),
});
