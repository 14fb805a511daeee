import type { TFunction } from 'i18next';

import { formatDayTime } from '../i18n/format';
import type { OfflineCause } from './model/printerModelDerivations';
import { type StatusLabel, statusLabelI18nKey } from './model/normalizedStatus';

const MINUTE_MS = 60_000;

/** In whole minutes. */
export function formatRemaining(remainingMs: number | null | undefined): { hours: string; mins: string } {
  const isKnown = remainingMs != null && remainingMs > 0 && Number.isFinite(remainingMs);
  const minutes = isKnown ? Math.round(remainingMs / MINUTE_MS) : 0;
  return { hours: String(Math.floor(minutes / 60)), mins: String(minutes % 60) };
}

export function formatStartedAt(
  remainingMs: number | null | undefined,
  totalDurationMs: number | null | undefined,
): string | null {
  if (remainingMs == null || totalDurationMs == null || totalDurationMs < remainingMs) return null;
  return formatDayTime(Date.now() - (totalDurationMs - remainingMs));
}

export function formatTimeAgo(minutes: number, t: TFunction): string {
  if (minutes < 1) return t('printerView.justNow');
  if (minutes < 60) return t('printerView.minutesAgo', { count: minutes });
  return t('printerView.hoursAgo', { count: Math.floor(minutes / 60) });
}

/** A printer is called offline only when the cloud was reached and the printer was not. */
export function offlineText(cause: OfflineCause | null, t: TFunction): string {
  return cause === 'printer' ? t('printerView.offline') : t('printerView.noConnection');
}

export function translateStatusLabel(label: StatusLabel, t: TFunction): string {
  const key = statusLabelI18nKey(label);
  // A printer may report a label that this version does not know: its own words say more than nothing.
  return key ? t(key) : label;
}
