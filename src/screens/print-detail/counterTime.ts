import { displayRemainingMs } from '../../printer/catalogue/printerTypes';
import { isTerminalState, type PrintDetailData } from './printDetailData';

const MINUTE_MS = 60_000;
const UNKNOWN = '--';

type Times = Pick<PrintDetailData, 'state' | 'remainingMs' | 'elapsedMs' | 'totalDurationMs'>;

/**
 * The time that counts: what is left of a print that goes on, how long one took that is over, else the estimate. `ageMs` is
 * how long ago that was told: a print that is not heard of goes on printing, until nobody knows how long it still takes.
 */
export function counterTime(
  { state, remainingMs, elapsedMs, totalDurationMs }: Times,
  hasCoarseRemainingTime: boolean | undefined,
  ageMs = 0,
): { hours: string; mins: string } {
  if (state === 'printing' || state === 'paused') {
    const leftMs = remainingMs === null || state === 'paused' ? remainingMs : remainingMs - ageMs;
    const isUnknown = leftMs !== null && leftMs < 0;
    return splitCounterDuration(isUnknown ? null : displayRemainingMs(leftMs, hasCoarseRemainingTime));
  }
  return splitCounterDuration((isTerminalState(state) && elapsedMs) || totalDurationMs);
}

/** In whole minutes. */
function splitCounterDuration(ms: number | null): { hours: string; mins: string } {
  if (ms === null || !(ms >= 0)) return { hours: UNKNOWN, mins: UNKNOWN };
  const minutes = Math.round(ms / MINUTE_MS);
  return { hours: String(Math.floor(minutes / 60)), mins: String(minutes % 60) };
}
