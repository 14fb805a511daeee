import { useVideoPlayer, type VideoPlayer } from 'expo-video';
import { useLayoutEffect, useReducer, useRef, type RefObject } from 'react';

import { seekVideo } from '../platform/seekVideo';
import type { FilmView } from '../platform/seekVideoTypes';
import { useFilmSilence } from './useFilmSilence';

const REPORT_INTERVAL_S = 0.25;

/** What a film is doing, as far as its player has told. Times are in seconds. */
interface FilmState {
  position: number;
  duration: number;
  isPlaying: boolean;
  /** It has been ready to play once, though it may wait for more of itself now. */
  isReady: boolean;
  hasFailed: boolean;
  hasEnded: boolean;
  /** Where the user has moved it, until the player reports a time again. */
  target: number | null;
}

type FilmEvent =
  | { type: 'time'; position: number; duration: number }
  | { type: 'playing'; isPlaying: boolean }
  | { type: 'status'; status: VideoPlayer['status'] }
  | { type: 'end' }
  | { type: 'seek'; seconds: number }
  | { type: 'source' };

const UNTOUCHED: FilmState = {
  position: 0,
  duration: 0,
  isPlaying: false,
  isReady: false,
  hasFailed: false,
  hasEnded: false,
  target: null,
};

export function nextFilmState(state: FilmState, event: FilmEvent): FilmState {
  switch (event.type) {
    case 'time':
      return { ...state, position: event.position, duration: event.duration || state.duration, target: null };
    case 'playing':
      return { ...state, isPlaying: event.isPlaying };
    case 'status':
      return {
        ...state,
        isReady: state.isReady || event.status === 'readyToPlay',
        hasFailed: event.status === 'error',
      };
    case 'end':
      return { ...state, hasEnded: true };
    case 'seek':
      return { ...state, hasEnded: false, target: event.seconds };
    case 'source':
      return UNTOUCHED;
  }
}

interface TimelapsePlayerHandle extends Omit<FilmState, 'target' | 'hasEnded'> {
  player: VideoPlayer;
  /** For the view that draws the player. */
  view: RefObject<FilmView | null>;
  pause: () => void;
  togglePlayback: () => void;
  /** Neither starts nor stops the film. */
  seek: (seconds: number, isDragging?: boolean) => void;
}

/**
 * The player of one film, which never starts by itself. Its times are reported while it is `watched`. Until it can play,
 * it waits for as long as bytes come, also when they are those `received` for the copy on the device.
 */
export function useTimelapsePlayer(uri: string | null, isWatched: boolean, received: number): TimelapsePlayerHandle {
  const player = useVideoPlayer(uri, (created) => {
    created.loop = false;
  });
  const view = useRef<FilmView>(null);
  const [{ hasEnded, target, ...state }, tell] = useReducer(nextFilmState, UNTOUCHED);

  // Layout effects end before the player is released; after that it would refuse every call.
  useLayoutEffect(() => {
    tell({ type: 'source' });
    tell({ type: 'status', status: player.status });
    const listeners = [
      player.addListener('playingChange', ({ isPlaying }) => tell({ type: 'playing', isPlaying })),
      player.addListener('statusChange', ({ status }) => {
        tell({ type: 'status', status });
        tell(timeOf(player));
      }),
      player.addListener('playToEnd', () => tell({ type: 'end' })),
    ];
    return () => listeners.forEach((listener) => listener.remove());
  }, [player]);

  const isLoading = uri !== null && !state.isReady && !state.hasFailed;
  useFilmSilence({ player, view, isLoading, received }, () => tell({ type: 'status', status: 'error' }));

  useLayoutEffect(() => (isWatched ? watch(player, tell) : undefined), [player, isWatched]);

  function seek(seconds: number, isDragging = false) {
    tell({ type: 'seek', seconds });
    seekVideo(player, view.current, seconds, isDragging);
  }

  return {
    ...state,
    position: target ?? (hasEnded ? state.duration : state.position),
    isPlaying: state.isPlaying && !hasEnded,
    player,
    view,
    pause: () => player.pause(),
    togglePlayback() {
      if (player.playing && !hasEnded) {
        player.pause();
        return;
      }
      if (hasEnded) seek(0);
      player.play();
    },
    seek,
  };
}

/** Follows the film until the returned function is called, which pauses it. */
function watch(player: VideoPlayer, tell: (event: FilmEvent) => void): () => void {
  const reports = player.addListener('timeUpdate', () => tell(timeOf(player)));
  player.timeUpdateEventInterval = REPORT_INTERVAL_S;
  return () => {
    player.timeUpdateEventInterval = 0;
    reports.remove();
    player.pause();
  };
}

/** A browser has no number for a length that it does not know. */
function timeOf({ currentTime, duration }: VideoPlayer) {
  return { type: 'time', position: currentTime, duration: Number.isFinite(duration) ? duration : 0 } as const;
}
