import type { WatchFilmSilence } from './watchFilmSilenceTypes';

/** The phone's player gives up by itself. */
export const watchFilmSilence: WatchFilmSilence = () => () => {};
