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

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

export function eventTime(
  { created_at: createdAt = '' }: SkyhubEvent,
  t: TFunction,
  now = Date.now(),
): string | undefined {
  const createdMs = Date.parse(createdAt);
  if (Number.isNaN(createdMs)) return undefined;
  const age = now - createdMs;
  return age < 24 * HOUR_MS ? timeAgo(age, t) : formatDateShort(createdMs);
}

export function timeAgo(ageMs: number, t: TFunction): string {
  if (ageMs < MINUTE_MS) return t('time.justNow');
  if (ageMs < HOUR_MS) return t('time.minsAgo', { count: Math.floor(ageMs / MINUTE_MS) });
  return t('time.hoursAgo', { count: Math.floor(ageMs / HOUR_MS) });
}
