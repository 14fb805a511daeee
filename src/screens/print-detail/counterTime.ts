import { displayRemainingMs } from '../../printer/catalogue/printerTypes';
import type { PrintDetailData } from './printDetailData';

const MINUTE_MS = 60_000;
const UNKNOWN = '--';

/** The time that counts: what is left of a print that runs or is paused, the whole estimate of every other one. */
export function counterTime(
  { state, remainingMs, totalDurationMs }: Pick<PrintDetailData, 'state' | 'remainingMs' | 'totalDurationMs'>,
  hasCoarseRemainingTime: boolean | undefined,
): { hours: string; mins: string } {
  const goesOn = state === 'printing' || state === 'paused';
  return splitCounterDuration(goesOn ? displayRemainingMs(remainingMs, hasCoarseRemainingTime) : totalDurationMs);
}

/** In whole minutes. */
function splitCounterDuration(ms: number | null): { hours: string; mins: string } {
  if (ms === null || !(ms >= 0)) return { hours: UNKNOWN, mins: UNKNOWN };
  const minutes = Math.round(ms / MINUTE_MS);
  return { hours: String(Math.floor(minutes / 60)), mins: String(minutes % 60) };
}
