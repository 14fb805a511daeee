export const SILENCE_MS = 30_000;

/**
 * Calls back when nothing has been heard for so long, however long the whole takes. Behind the Home button timers rest,
 * and all that are due run on the way back: what has come meanwhile is heard in the second half of the time.
 */
export function watchSilence(onSilence: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = (next: () => void) => {
    clearTimeout(timer);
    timer = setTimeout(next, SILENCE_MS / 2);
  };
  const heard = () => wait(() => wait(onSilence));
  heard();
  return { heard, stop: () => clearTimeout(timer) };
}
