import { watchSilence } from '../lib/watchSilence';
import { filmIn } from './seekVideo.web';
import type { WatchFilmSilence } from './watchFilmSilenceTypes';

const NETWORK_LOADING = 2;

/** A browser would wait for ever. */
export const watchFilmSilence: WatchFilmSilence = (view, onSilence) => {
  const film = filmIn(view);
  if (!film) return () => {};
  const end = new AbortController();
  const silence = watchSilence(() => {
    if (film.networkState !== NETWORK_LOADING) {
      silence.heard(); // it loads nothing before somebody plays it
      return;
    }
    film.removeAttribute('src');
    film.load(); // ends the request
    onSilence();
  });
  film.addEventListener('progress', silence.heard, end);
  film.addEventListener('play', silence.heard, end);
  return () => {
    end.abort();
    silence.stop();
  };
};
