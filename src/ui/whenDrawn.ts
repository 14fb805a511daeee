import { DECISION_MS } from './decisionTime';

/**
 * Runs this as soon as the user sees what React has just changed, which on a slow phone is long after the touch that led
 * there: a browser draws between the callbacks of a frame and the next timer, and a phone's timers wait for the next frame.
 * Gives the function that calls it off.
 */
export function whenDrawn(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(run, 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}

/** Runs this as soon as he can have read it, too. */
export function whenRead(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = whenDrawn(() => {
    timer = setTimeout(run, DECISION_MS);
  });
  return () => {
    stop();
    clearTimeout(timer);
  };
}
