import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';
import { useStore } from 'zustand';

import { onPageClose } from '../../platform/pageClose';
import { onSignOutBegin } from '../../session/session';
import type { MediaLoadContext } from '../mediaLoad';
import type { LeaveReason, LiveStreamStartMode } from './cameraStats';
import { createLiveStream, type LiveStream, type LiveStreamState } from './liveStream';

export interface LiveStreamOfScreen extends Pick<LiveStream, 'markFirstFrame'> {
  live: LiveStreamState;
  start: (mode: LiveStreamStartMode) => void;
}

interface LiveStreamOptions {
  /** The camera is what the user has chosen to see here. */
  isChosen: boolean;
  /** He can see what this screen shows. */
  isSeen: boolean;
  whyUnmounted: () => LeaveReason;
}

type Platform = typeof import('../../platform/liveVideo');

/** The camera of one printer, as long as somebody looks at it. It never films unseen. */
export function useLiveStream(
  context: MediaLoadContext,
  { isChosen, isSeen, whyUnmounted }: LiveStreamOptions,
): LiveStreamOfScreen {
  const [stream] = useState(() =>
    createLiveStream({
      // The library is large and loads when somebody first looks at a camera.
      openConnection: (...given) => (require('../../platform/liveVideo') as Platform).openLiveConnection(...given),
      isInBackground: () => AppState.currentState === 'background',
    }),
  );
  const live = useStore(stream);
  const start = (mode: LiveStreamStartMode) => stream.start(mode, context);
  const begin = useEffectEvent(() => start('auto'));
  const leave = useEffectEvent(() => stream.stop(whyUnmounted()));

  useEffect(() => {
    if (!isChosen || !isSeen) stream.stop(isChosen ? 'left_screen' : 'left_tab');
    else if (stream.getState().state === 'idle') begin();
  }, [stream, isChosen, isSeen]);
  useEffect(() => {
    const stop = () => stream.stop('left_screen');
    const listening = [onSignOutBegin(stop), onPageClose(stop)];
    return () => {
      listening.forEach((stopListening) => stopListening());
      leave();
    };
  }, [stream]);
  return { live, start, markFirstFrame: stream.markFirstFrame };
}
