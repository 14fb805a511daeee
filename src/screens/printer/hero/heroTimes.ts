import type { HeroPrint } from './heroPrint';

const MINUTE_MS = 60_000;
/** How far a clock time strays while nothing changes: reports are not equally long on their way. */
const STRAY_MS = 5_000;

/**
 * When the print will be done, and how long that still takes. While nothing is heard of it, it goes on printing, also
 * behind a printer that cannot be reached, so its end is the one that was last expected. Of one that waits for its user
 * nobody knows the end.
 */
export function expectedTimes(
  { mode, state, isHalted, remainingMs }: Pick<HeroPrint, 'mode' | 'state' | 'isHalted' | 'remainingMs'>,
  lastUpdatedAt: Date | null,
  now: number = Date.now(),
): { end: number | null; leftMs: number | null } {
  if (!remainingMs || isHalted) return { end: null, leftMs: remainingMs };
  const goesOn = mode === 'printing' && (state === 'printing' || state === 'offline');
  const end = (goesOn && lastUpdatedAt ? Math.min(now, lastUpdatedAt.getTime()) : now) + remainingMs;
  return { end, leftMs: Math.max(0, end - now) };
}

/** The beginning of the minute in which `time` lies. A time on the edge of two minutes stays in the one `shown`. */
export function steadyMinute(time: number, shown: number | null): number {
  const isInShown = shown !== null && time >= shown - STRAY_MS && time < shown + MINUTE_MS + STRAY_MS;
  return isInShown ? shown : Math.floor(time / MINUTE_MS) * MINUTE_MS;
}
