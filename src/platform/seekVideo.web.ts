import type { FilmView, SeekVideo } from './seekVideoTypes';

/** The newest target of each film that is on its way to one. */
const targets = new WeakMap<HTMLVideoElement, number>();

export const seekVideo: SeekVideo = (player, view, seconds) => {
  const film = filmIn(view);
  if (!film) {
    player.currentTime = seconds;
    return;
  }
  const isUnderWay = targets.has(film);
  targets.set(film, seconds);
  if (!isUnderWay) go(film);
};

function go(film: HTMLVideoElement) {
  const target = targets.get(film)!;
  const arrival = new AbortController();
  const arrive = () => {
    arrival.abort();
    if (targets.get(film) === target) targets.delete(film);
    else go(film);
  };
  const giveUp = () => {
    arrival.abort();
    targets.delete(film);
  };
  film.addEventListener('seeked', arrive, arrival);
  film.addEventListener('emptied', giveUp, arrival);
  film.currentTime = target;
}

export function filmIn(view: FilmView | null): HTMLVideoElement | null {
  const { nativeRef } = (view ?? {}) as { nativeRef?: { current: HTMLVideoElement | null } };
  return nativeRef?.current ?? null;
}
