import { useEvent } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { FilmView } from '../platform/seekVideoTypes';
import { Film } from './Film';
import { useFilmSilence } from './useFilmSilence';

interface FullscreenFilmProps {
  uri: string;
  /** So many bytes have come of the copy for the device. */
  received: number;
  /** Nothing comes of it. */
  onSilence: () => void;
}

/** Plays a film once from its start, with the player's own controls. */
export function FullscreenFilm({ uri, received, onSilence }: FullscreenFilmProps) {
  const player = useVideoPlayer(uri, (created) => {
    created.loop = false;
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  const view = useRef<FilmView>(null);
  const [canPlay, setCanPlay] = useState(false);
  if (status === 'readyToPlay' && !canPlay) setCanPlay(true);
  useFilmSilence({ player, view, isLoading: !canPlay && status !== 'error', received }, onSilence);
  useLayoutEffect(() => {
    if (canPlay) player.play();
  }, [player, canPlay]);
  return (
    <View style={StyleSheet.absoluteFill} testID="fullscreen-film">
      <Film
        ref={view}
        player={player}
        nativeControls
        contentFit="contain"
        surfaceType="surfaceView"
        fullscreenOptions={{ enable: false }}
      />
    </View>
  );
}
