import { useEvent } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { type ComponentProps, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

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
      <VideoView
        // in a browser the library asks for a wider type than the one that it makes
        player={player as ComponentProps<typeof VideoView>['player']}
        contentFit="contain"
        fullscreenOptions={{ enable: false }}
        style={styles.film}
      />
    </View>
  );
}

// a browser's video takes its own size unless it is given one
const styles = StyleSheet.create({ film: { width: '100%', height: '100%' } });
