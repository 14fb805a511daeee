import { useEvent } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { Film } from './Film';

/** Plays a film once from its start, with the player's own controls. */
export function FullscreenFilm({ uri }: { uri: string }) {
  const player = useVideoPlayer(uri, (created) => {
    created.loop = false;
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  const hasBegun = useRef(false);
  useLayoutEffect(() => {
    if (status !== 'readyToPlay' || hasBegun.current) return;
    hasBegun.current = true;
    player.play();
  }, [player, status]);
  return (
    <View style={StyleSheet.absoluteFill} testID="fullscreen-film">
      <Film
        player={player}
        nativeControls
        contentFit="contain"
        surfaceType="surfaceView"
        fullscreenOptions={{ enable: false }}
      />
    </View>
  );
}
