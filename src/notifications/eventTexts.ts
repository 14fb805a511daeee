import type { TFunction } from 'i18next';

import { formatDateShort } from '../i18n/format';
import type { SkyhubEvent } from '../skyhub/events';
import { resolutionTitleKey } from './skyhubHoldCopy';

const TITLE_KEYS = {
  PRINT_FINISHED: 'notifications.eventFinished',
  PRINT_ABORTED: 'notifications.eventAborted',
  PRINT_ERROR: 'notifications.eventError',
  PRINT_START: 'notifications.eventStarted',
  PRINT_PAUSED: 'notifications.eventPaused',
  PRINT_RESUMED: 'notifications.eventResumed',
  RESIN_LOW: 'notifications.eventResinLow',
  PRINT_PREPRINT_CHECK_FINISHED: 'notifications.eventPreprintCheck',
  PRINT_NOTIFICATION: 'notifications.eventNotification',
  TAVO_HIVE_HARVEST_STARTED: 'notifications.eventHarvestStarted',
  TAVO_HIVE_HARVEST_FINISHED: 'notifications.eventHarvestFinished',
  TAVO_HIVE_HARVEST_FAILED: 'notifications.eventHarvestFailed',
  TAVO_HIVE_HARVEST_ABORTED: 'notifications.eventHarvestAborted',
} as const;

/** What has happened. Most of these texts go on from the name of the print that stands above them. */
export function eventTypeTitle(event: SkyhubEvent, t: TFunction): string {
  const { type = '', message } = event;
  if (type === 'PRINT_RESOLUTION_REQUEST') return resolutionEventTitle(event, t);
  if (type === 'PRINT_RESOLUTION') return t('notifications.eventResolved', { title: resolutionEventTitle(event, t) });
  if (Object.hasOwn(TITLE_KEYS, type)) return t(TITLE_KEYS[type as keyof typeof TITLE_KEYS]);
  return message || type;
}

/** A message for programs: one name in capitals, or two. */
const BARE_CODE = /^[A-Z0-9_]+( with [A-Z0-9_]+)?$/;

/** What the printer asks of the user, or has asked. */
function resolutionEventTitle({ resolution_type: type, message }: SkyhubEvent, t: TFunction): string {
  const key = resolutionTitleKey(type);
  if (key) return t(key);
  const text = message?.trim();
  return text && !BARE_CODE.test(text) ? text : t('printerView.restResolutionTitle');
}

/** When something happened: how long ago, or its date after a day. */
export function eventTime(time: number, minutesAgo: number, t: TFunction): string {
  return minutesAgo < 24 * 60 ? timeAgo(minutesAgo, t) : formatDateShort(time);
}

export function timeAgo(minutes: number, t: TFunction): string {
  if (minutes < 1) return t('time.justNow');
  if (minutes < 60) return t('time.minsAgo', { count: minutes });
  return t('time.hoursAgo', { count: Math.floor(minutes / 60) });
}
