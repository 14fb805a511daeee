import type { FilmView } from './seekVideoTypes';

/** Gives a film up of which nothing comes, and calls back. Ends with the returned function. */
export type WatchFilmSilence = (view: FilmView | null, onSilence: () => void) => () => void;
