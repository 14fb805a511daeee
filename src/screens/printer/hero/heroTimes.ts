import type { PrinterModel } from '../../../printer/model/printerModel';
import type { HeroPrint } from './heroPrint';

const MINUTE_MS = 60_000;
/** How far a clock time strays while nothing changes: reports are not equally long on their way. */
const STRAY_MS = 5_000;

/**
 * The time that a print still takes, `now` being later than the printer's last report. While nothing is heard of it, it
 * goes on printing, also behind a printer that cannot be reached.
 */
export function remainingNow(
  { mode, state, remainingMs }: Pick<HeroPrint, 'mode' | 'state' | 'remainingMs'>,
  { source, lastUpdatedAt }: Pick<PrinterModel, 'source' | 'lastUpdatedAt'>,
  now: number = Date.now(),
): number | null {
  if (remainingMs === null) return null;
  const goesOn = mode === 'printing' && (state === 'printing' || state === 'offline');
  const isCountingDown = goesOn && source === 'nats' && lastUpdatedAt !== null;
  const silenceMs = isCountingDown ? Math.max(0, now - lastUpdatedAt.getTime()) : 0;
  return Math.max(0, remainingMs - silenceMs);
}

export function clockAfter(ms: number, now: number = Date.now()): number {
  return now + ms;
}

/** The beginning of the minute in which `time` lies. A time on the edge of two minutes stays in the one `shown`. */
export function steadyMinute(time: number, shown: number | null): number {
  const isInShown = shown !== null && time >= shown - STRAY_MS && time < shown + MINUTE_MS + STRAY_MS;
  return isInShown ? shown : Math.floor(time / MINUTE_MS) * MINUTE_MS;
}
