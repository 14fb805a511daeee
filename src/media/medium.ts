import { useState } from 'react';

import type { MediaDownloadProgress } from '../lib/downloadProgress';

/** A picture or film on its way to the screen, wherever it comes from. */
export interface Medium {
  /** The file on the device, once it is there. Of a picture that cannot be stored, its address. */
  uri: string | null;
  /** False again when the download has failed. */
  isLoading: boolean;
  isError: boolean;
  progress: MediaDownloadProgress | null;
  /** Tries again after a failure. */
  retry: () => void;
}

export interface FilmMedium extends Medium {
  /** From where the film can play before it is on the device. */
  remoteUri: string | null;
}

/**
 * What a player plays: the copy on the device, and until it is there the film from afar. One that the user has started or
 * moved goes on from where it is. That its address has been signed anew makes it no other film.
 */
export function useSteadySource({ uri, remoteUri }: FilmMedium, isTouched: boolean): string | null {
  const best = uri ?? remoteUri;
  const [source, setSource] = useState(best);
  const isBetter = source === null || (uri !== null && !isTouched);
  if (isBetter && best !== source) setSource(best);
  return isBetter ? best : source;
}
