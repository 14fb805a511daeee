import { useState } from 'react';

import { formatClockTime } from '../../../i18n/format';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { formatRemaining, formatStartedAt } from '../../../printer/printerTexts';
import { displayRemainingMs } from '../../../printer/catalogue/printerTypes';
import { useMinuteTick } from '../../../printer/useMinuteTick';
import type { HeroPrint } from './heroPrint';
import { expectedTimes, steadyMinute } from './heroTimes';

const NO_END = '--:--';
const UNKNOWN = '--';

export interface HeroTimes {
  timeHours: string;
  timeMins: string;
  startedAtLabel: string;
  etaLabel: string;
}

/** The times of the shown print as texts. */
export function useHeroTimes(print: HeroPrint, { deviceInfo, lastUpdatedAt }: PrinterModel): HeroTimes {
  useMinuteTick(); // a printer that falls silent sends nothing that would age its texts
  const { mode, state, isLoading, startedAt, finishedAt, totalDurationMs } = print;
  const { end, leftMs } = expectedTimes(print, lastUpdatedAt);
  const endMinute = useSteadyMinute(end);
  const isCoarse = mode === 'printing' && deviceInfo.printerTypeInfo?.hasCoarseRemainingTime;
  const { hours, mins } = formatRemaining(displayRemainingMs(leftMs, isCoarse));

  // Nobody has said that a print is done whose end has passed in silence.
  const isUnknown = isLoading || leftMs === null || (leftMs === 0 && end !== null);
  const times = { timeHours: isUnknown ? UNKNOWN : hours, timeMins: isUnknown ? UNKNOWN : mins };
  switch (mode) {
    case 'printing':
      return {
        ...times,
        startedAtLabel: startedAt ? formatClockTime(startedAt) : (formatStartedAt(leftMs, totalDurationMs) ?? ''),
        etaLabel: endMinute !== null && state !== 'aborting' ? formatClockTime(endMinute) : NO_END,
      };
    case 'ended':
      return { ...times, startedAtLabel: clockTimeOr(startedAt), etaLabel: clockTimeOr(finishedAt) };
    default:
      return { ...times, startedAtLabel: '', etaLabel: '' };
  }
}

function clockTimeOr(time: Date | null): string {
  return time ? formatClockTime(time) : '';
}

function useSteadyMinute(time: number | null): number | null {
  const [shown, setShown] = useState<number | null>(null);
  const next = time === null ? null : steadyMinute(time, shown);
  if (next !== shown) setShown(next);
  return next;
}
