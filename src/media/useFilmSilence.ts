import type { VideoPlayer } from 'expo-video';
import { type RefObject, useEffect, useState } from 'react';

import type { FilmView } from '../platform/seekVideoTypes';
import { watchFilmSilence } from '../platform/watchFilmSilence';
import { useLatest } from '../ui/useLatest';

interface FilmOnItsWay {
  player: VideoPlayer;
  view: RefObject<FilmView | null>;
  /** It cannot play yet, and has not failed. */
  isLoading: boolean;
  /** So many bytes have come of the copy for the device, over the same link. */
  received: number;
}

/** Until a film can play, its player waits for as long as bytes come of it. After that, this is called. */
export function useFilmSilence({ player, view, isLoading, received }: FilmOnItsWay, onSilence: () => void): void {
  const latest = useLatest(onSilence);
  const [mostReceived, setMostReceived] = useState(received);
  if (received > mostReceived) setMostReceived(received); // another try brings the same bytes again
  useEffect(() => {
    if (!isLoading) return undefined;
    return watchFilmSilence(view.current, () => latest.current());
  }, [player, view, isLoading, mostReceived, latest]);
}
