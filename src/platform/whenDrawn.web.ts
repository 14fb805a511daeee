import type { WhenDrawn } from './whenDrawnTypes';

/** A browser draws between the callbacks of a frame and the next timer. */
export const whenDrawn: WhenDrawn = (tell) => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(() => tell(performance.now()), 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
};
