import type { QueryKey } from '@tanstack/react-query';

import type { Shape } from '../lib/shapes';
import { EVENTS_KEY, readKnownEvents } from './events';
import { FIRMWARES_KEY, readFirmwares } from './firmwares';
import { GROUPS_KEY, readGroups } from './groups';
import { INVITES_KEY, readInvites } from './invites';
import { NOTIFICATION_SETTINGS_KEY, readNotificationSettings } from './notificationSettings';
import { PRINTERS_KEY, readPrinters } from './printers';
import { PRINTS_KEY, readPrints } from './prints';
import { readUserProfile, USER_PROFILE_KEY } from './userProfile';

/** What the phone remembers of the service between two starts, by the path that begins its query keys. */
const REMEMBERED: Record<string, Shape<unknown>> = {
  [PRINTERS_KEY[0]]: readPrinters,
  [FIRMWARES_KEY[0]]: readFirmwares,
  [GROUPS_KEY[0]]: readGroups,
  [PRINTS_KEY[0]]: readPrints,
  [USER_PROFILE_KEY[0]]: readUserProfile,
  [EVENTS_KEY[0]]: readKnownEvents,
  [INVITES_KEY[0]]: readInvites,
  [NOTIFICATION_SETTINGS_KEY[0]]: readNotificationSettings,
};

/**
 * Reads a stored reply as it was read when it came: it may be of an earlier release. Undefined when nothing of it can be
 * used; it is then asked for anew.
 */
export function readRemembered([path]: QueryKey, data: unknown): unknown {
  return REMEMBERED[String(path)]?.(data);
}
