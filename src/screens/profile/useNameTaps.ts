/*
 * Keeps a tap count and a timer in refs, so a tap causes no render; the count falls back to 0
 * after 1500 ms without a tap.
 */
import { useEffect, useRef } from 'react';

const TAPS_TO_FIND = 15;
const MAX_PAUSE_MS = 1500;

/** Counts quick taps, and tells of the fifteenth in a row. */
export function useNameTaps(onFound: () => void): () => void {
  const taps = useRef(0);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  function startOver() {
    taps.current = 0;
  }
  return () => {
    clearTimeout(pause.current);
    taps.current += 1;
    if (taps.current < TAPS_TO_FIND) {
      pause.current = setTimeout(startOver, MAX_PAUSE_MS);
      return;
    }
    // Reset before the callback, so the next tap counts as the first of a new fifteen.
    startOver();
    onFound();
  };
}
