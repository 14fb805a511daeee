import { AppState } from 'react-native';

import { onFirstUse } from '../lib/onFirstUse';
import { i18n } from './i18n';

const BYTES_PER_MEGABYTE = 1024 * 1024;
/** For what is not known. No text that a printer or a service caused may bring its screen down. */
const UNKNOWN = '--';

type DateInput = Date | number | string;

/** A bare language code: the device's region and its 12- or 24-hour setting play no part. */
function locale(): string {
  return i18n.language || 'en';
}

/** A formatter takes longer to make than all that it is used for on a screen that changes many times a second. */
const formatters = onFirstUse(() => {
  const kept = new Map<string, { format(value: number | Date): string }>();
  // They keep the time zone that they were made in, a traveller does not.
  AppState.addEventListener('change', () => kept.clear());
  return kept;
});

function formatterFor<Options>(
  Formatter: new (locale: string, options: Options) => { format(value: number | Date): string },
  options: Options,
) {
  const key = `${locale()} ${JSON.stringify(options)}`;
  let formatter = formatters().get(key);
  if (!formatter) {
    formatter = new Formatter(locale(), options);
    formatters().set(key, formatter);
  }
  return formatter;
}

function formatNumber(value: number, options: Intl.NumberFormatOptions): string {
  return Number.isFinite(value) ? formatterFor(Intl.NumberFormat, options).format(value) : UNKNOWN;
}

function formatDate(value: DateInput, options: Intl.DateTimeFormatOptions): string {
  const date = value instanceof Date ? value : new Date(value);
  return Number.isNaN(date.getTime()) ? UNKNOWN : formatterFor(Intl.DateTimeFormat, options).format(date);
}

export function formatInt(value: number): string {
  return formatNumber(value, { maximumFractionDigits: 0 });
}

/** Keeps trailing zeros. */
export function formatDecimal(value: number, digits: number): string {
  return formatNumber(value, { minimumFractionDigits: digits, maximumFractionDigits: digits });
}

/** Drops trailing zeros. */
export function formatUpTo(value: number, maxDigits: number): string {
  return formatNumber(value, { maximumFractionDigits: maxDigits });
}

/** Takes a value from 0 to 100. */
export function formatPercent(value: number): string {
  return formatNumber(value / 100, { style: 'percent' });
}

export function formatVolumeMl(ml: number, maxDigits = 0): string {
  return i18n.t('units.valueWithMl', { value: formatUpTo(ml, maxDigits) });
}

export function formatLayerThicknessMm(mm: number, maxDigits = 3): string {
  return i18n.t('units.valueWithMm', { value: formatUpTo(mm, maxDigits) });
}

function megabytes(bytes: number): string {
  return formatDecimal(bytes / BYTES_PER_MEGABYTE, 1);
}

export function formatMegabytes(bytes: number): string {
  return i18n.t('units.valueWithMb', { value: megabytes(bytes) });
}

export function formatMegabytesProgress(doneBytes: number, totalBytes: number): string {
  return i18n.t('units.valueWithMb', { value: `${megabytes(doneBytes)} / ${megabytes(totalBytes)}` });
}

export function formatDateShort(value: DateInput): string {
  return formatDate(value, { year: 'numeric', month: 'short', day: 'numeric' });
}

export function formatDateTime(value: DateInput): string {
  return formatDate(value, { month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' });
}

export function formatClockTime(value: DateInput): string {
  return formatDate(value, { hour: '2-digit', minute: '2-digit' });
}

const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * The clock time, with its weekday where that is not today's. A week away or more the day matters and not the minute, so
 * its date stands alone. `today` is when the present day began.
 */
export function formatDayTime(value: DateInput, today: number = new Date().setHours(0, 0, 0, 0)): string {
  // a day on which the clocks change is not quite as long as others
  const days = Math.round((new Date(value).setHours(0, 0, 0, 0) - today) / DAY_MS);
  if (days === 0) return formatClockTime(value);
  if (Math.abs(days) >= 7) return formatDateShort(value);
  return formatDate(value, { weekday: 'short', hour: '2-digit', minute: '2-digit' });
}

export function formatDurationHm(hours: number, minutes: number): string {
  return hours > 0
    ? i18n.t('time.hoursMinutes', { hours: formatInt(hours), minutes: formatInt(minutes) })
    : i18n.t('time.minutesOnly', { minutes: formatInt(minutes) });
}

export function formatDuration(ms: number | null | undefined): string {
  if (ms == null || !(ms > 0) || !Number.isFinite(ms)) return UNKNOWN;
  const minutes = Math.round(ms / 60_000);
  return formatDurationHm(Math.floor(minutes / 60), minutes % 60);
}

/** For times that count down: shows seconds, in plain digits. */
export function formatShortDuration(ms: number): string {
  if (!Number.isFinite(ms)) return UNKNOWN;
  const seconds = Math.max(0, Math.round(ms / 1000));
  if (seconds < 60) return i18n.t('time.secondsOnly', { seconds });
  const totalMinutes = Math.round(seconds / 60);
  const hours = Math.floor(totalMinutes / 60);
  const minutes = totalMinutes % 60;
  return hours > 0 ? i18n.t('time.hoursMinutes', { hours, minutes }) : i18n.t('time.minutesOnly', { minutes });
}

export function formatFullName(first: string | null | undefined, last: string | null | undefined): string {
  const names = { first: first?.trim() ?? '', last: last?.trim() ?? '' };
  return names.first && names.last ? i18n.t('format.fullName', names) : names.first || names.last;
}
