import { whenDrawn } from '../platform/whenDrawn';
import { DECISION_MS } from './decisionTime';

/** Runs this as soon as the user can have read what React has just changed. Gives the function that calls it off. */
export function whenRead(run: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = whenDrawn((atMs) => {
    timer = setTimeout(run, atMs + DECISION_MS - performance.now());
  });
  return () => {
    stop();
    clearTimeout(timer);
  };
}
