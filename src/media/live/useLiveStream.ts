import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { useStore } from 'zustand';

import { onSignOutBegin } from '../../session/session';
import { createLiveStream, type LiveStream, type LiveStreamState } from './liveStream';

export interface LiveStreamOfScreen extends Pick<LiveStream, 'start' | 'markFirstFrame'> {
  live: LiveStreamState;
}

type Platform = typeof import('../../platform/liveVideo');

const isInBackground = () => AppState.currentState === 'background';

/** The camera of one printer, as long as `isWatching`. It never films unseen, also not behind another app. */
export function useLiveStream(serial: string, isWatching: boolean): LiveStreamOfScreen {
  const [stream] = useState(() => {
    // The library is large and loads when somebody first looks at a camera.
    const open: Platform['openLiveConnection'] = (...given) =>
      (require('../../platform/liveVideo') as Platform).openLiveConnection(...given);
    return createLiveStream(serial, open, isInBackground);
  });
  const live = useStore(stream);
  const isAppSeen = useIsAppSeen();
  const isSeen = isWatching && isAppSeen;

  useEffect(() => {
    if (isSeen && stream.getState().state === 'idle') stream.start('auto');
    if (!isSeen) stream.stop();
  }, [stream, isSeen]);
  useEffect(() => {
    const stopListening = onSignOutBegin(() => stream.stop());
    return () => {
      stopListening();
      stream.stop();
    };
  }, [stream]);
  return { live, start: stream.start, markFirstFrame: stream.markFirstFrame };
}

function useIsAppSeen(): boolean {
  const [isSeen, setSeen] = useState(!isInBackground());
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => setSeen(state !== 'background'));
    return () => subscription.remove();
  }, []);
  return isSeen;
}
