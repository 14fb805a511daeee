import { useState } from 'react';

import { formatClockTime } from '../../../i18n/format';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { formatRemaining, formatStartedAt } from '../../../printer/printerTexts';
import { displayRemainingMs } from '../../../printer/catalogue/printerTypes';
import { useMinuteTick } from '../../../printer/useMinuteTick';
import type { HeroPrint } from './heroPrint';
import { clockAfter, remainingNow, steadyMinute } from './heroTimes';

const NO_TIME = '-';
const NO_END = '--:--';
const UNKNOWN = '--';

export interface HeroTimes {
  timeHours: string;
  timeMins: string;
  startedAtLabel: string;
  etaLabel: string;
}

/** The times of the shown print as texts. */
export function useHeroTimes(print: HeroPrint, model: PrinterModel): HeroTimes {
  useMinuteTick(); // a printer that falls silent sends nothing that would age its texts
  const { mode, state, isLoading, startedAt, finishedAt, totalDurationMs } = print;
  const remainingMs = remainingNow(print, model);
  const isCoarse = mode === 'printing' && model.deviceInfo.printerTypeInfo?.hasCoarseRemainingTime;
  const endsAt = useSteadyMinute(clockAfter(remainingMs ?? 0));
  const { hours, mins } = formatRemaining(displayRemainingMs(remainingMs, isCoarse));

  const isUnknown = isLoading || (mode === 'upcoming' && remainingMs === null);
  const times = { timeHours: isUnknown ? UNKNOWN : hours, timeMins: isUnknown ? UNKNOWN : mins };
  switch (mode) {
    case 'printing':
      return {
        ...times,
        startedAtLabel: startedAt ? formatClockTime(startedAt) : (formatStartedAt(remainingMs, totalDurationMs) ?? ''),
        etaLabel: remainingMs && state !== 'aborting' ? formatClockTime(endsAt) : NO_END,
      };
    case 'finished':
      return { ...times, startedAtLabel: clockTimeOr(startedAt), etaLabel: clockTimeOr(finishedAt) };
    default:
      return { ...times, startedAtLabel: NO_TIME, etaLabel: NO_TIME };
  }
}

function clockTimeOr(time: Date | null): string {
  return time ? formatClockTime(time) : NO_TIME;
}

function useSteadyMinute(time: number): number {
  const [shown, setShown] = useState<number | null>(null);
  const next = steadyMinute(time, shown);
  if (next !== shown) setShown(next);
  return next;
}
