/*
 * Turns the times of the shown print into label texts. `expectedTimes` gives the end and the time
 * left, the end is steadied to a minute so that its label does not flicker, and the mode then
 * decides which labels are filled. Unknown values become dashes or empty strings.
 */
import { useState } from 'react';

import { formatDayTime } from '../../../i18n/format';
import { useClock, useToday } from '../../../platform/clock';
import type { PrinterModel } from '../../../printer/model/printerModel';
import { formatRemaining, formatStartedAt } from '../../../printer/printerTexts';
import { displayRemainingMs } from '../../../printer/catalogue/printerTypes';
import type { HeroPrint } from './heroPrint';
import { expectedTimes, steadyMinute } from './heroTimes';

const NO_END = '--:--';
const UNKNOWN = '--';
/** A remaining time is rounded to whole minutes. */
const HALF_MINUTE_MS = 30_000;

export interface HeroTimes {
  timeHours: string;
  timeMins: string;
  startedAtLabel: string;
  etaLabel: string;
}

/** The times of the shown print as texts. */
export function useHeroTimes(print: HeroPrint, { deviceInfo, lastUpdatedAt }: PrinterModel): HeroTimes {
  const today = useToday();
  const { mode, isLoading, startedAt, finishedAt, totalDurationMs } = print;
  const { end, leftMs } = expectedTimes(print, lastUpdatedAt);
  // a printer that falls silent sends nothing that would age its texts
  useClock((now) => (end === null ? null : Math.floor((now - end) / HALF_MINUTE_MS)));
  // Called in every mode, as a hook must be, though only a running print shows it.
  const endMinute = useSteadyMinute(end);
  const told = (time: Date | number | null) => (time === null ? '' : formatDayTime(time, today));
  const isCoarse = mode === 'printing' && deviceInfo.printerTypeInfo?.hasCoarseRemainingTime;
  const { hours, mins } = formatRemaining(displayRemainingMs(leftMs, isCoarse));

  // Nobody has said that a print is done whose end has passed in silence.
  const isUnknown = isLoading || leftMs === null || (leftMs === 0 && end !== null);
  // A remaining time reported as 0 comes with a null end and is still formatted. 0 beside a known
  // end means that the end has passed, and shows dashes.
  const times = { timeHours: isUnknown ? UNKNOWN : hours, timeMins: isUnknown ? UNKNOWN : mins };
  switch (mode) {
    case 'printing':
      return {
        ...times,
        startedAtLabel: startedAt ? told(startedAt) : (formatStartedAt(leftMs, totalDurationMs) ?? ''),
        etaLabel: endMinute !== null ? told(endMinute) : NO_END,
      };
    // `finishedAt` is null for a print whose end is known only from the printer's status, which
    // leaves the label empty.
    case 'ended':
      return { ...times, startedAtLabel: told(startedAt), etaLabel: told(finishedAt) };
    default:
      return { ...times, startedAtLabel: '', etaLabel: '' };
  }
}

/**
 * Remembers the minute last shown, so that a time straying a few seconds over its edge does not
 * change the label: with 14:30 shown, 14:31:03 still gives 14:30. Null forgets that minute.
 */
function useSteadyMinute(time: number | null): number | null {
  const [shown, setShown] = useState<number | null>(null);
  const next = time === null ? null : steadyMinute(time, shown);
  // Sets state while rendering, so React renders again at once. The check ends this, since the new
  // minute gives itself back on the next pass.
  if (next !== shown) setShown(next);
  return next;
}
