import { createLatestSaver } from '../lib/saveLatest';
import type { NotificationDraft } from './notificationDraft';

/** The user's choices on their way to the service. They go on when he leaves the settings. */
export const draftSaver = createLatestSaver<NotificationDraft>();
export const ownPrintsSaver = createLatestSaver<boolean>();

export function resetNotificationSettings(): void {
  draftSaver.reset();
  ownPrintsSaver.reset();
}
