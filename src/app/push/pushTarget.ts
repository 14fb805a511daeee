import { resolveDeepLink } from '../links/resolveDeepLink';

const NOTIFICATIONS_LINK = 'velmarin-mobile://notifications';

const PRINT_EVENTS: readonly unknown[] = [
  'PRINT_START',
  'PRINT_FINISHED',
  'PRINT_ABORTED',
  'PRINT_ERROR',
  'PRINT_PAUSED',
  'PRINT_RESUMED',
  'PRINT_NOTIFICATION',
  'PRINT_RESOLUTION_REQUEST',
  'PRINT_RESOLUTION',
];

const GROUP_EVENTS: readonly unknown[] = ['GROUP_INVITATION', 'AUTO_ADD_USER_TO_GROUP', 'USER_REMOVED_FROM_GROUP'];

export const printerLink = (serial: string) => `velmarin-mobile://printer?serial=${encodeURIComponent(serial)}`;

/** What a push may say; any field may be missing, and comes from outside. */
export type PushPayload = Readonly<Record<string, unknown>>;

const textOf = (value: unknown) => (typeof value === 'string' && value !== '' ? value : null);

/** Where a tap on a push leads: to what it is about, by a link that the app's own table allows. */
export function notificationTapUrl({ url, type, printId, serial }: PushPayload): string {
  const [link, print, printer] = [url, printId, serial].map(textOf);
  if (link) return resolveDeepLink(link) ? link : NOTIFICATIONS_LINK;
  if (print && PRINT_EVENTS.includes(type)) {
    return `velmarin-mobile://print?source=skyhub&printRunGuid=${encodeURIComponent(print)}`;
  }
  return printer ? printerLink(printer) : NOTIFICATIONS_LINK;
}

/** It says who may see which printers. */
export const isAboutGroups = ({ type }: PushPayload) => GROUP_EVENTS.includes(type);
