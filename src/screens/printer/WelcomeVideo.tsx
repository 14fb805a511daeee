import { useEvent } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';

import { MediaDownloadIndicator } from '../../media/MediaDownloadIndicator';

/** Plays without end, sound or controls over the whole of its parent. */
export function WelcomeVideo({ url, spinnerColor }: { url: string; spinnerColor: string }) {
  const player = useVideoPlayer(url, (created) => {
    created.muted = true;
    created.loop = true;
    created.play();
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
      <VideoView
        // in a browser the library asks for a wider type than the one that it makes
        player={player as ComponentProps<typeof VideoView>['player']}
        nativeControls={false}
        contentFit="cover"
        style={styles.video}
      />
      {(status === 'idle' || status === 'loading') && (
        <View style={[StyleSheet.absoluteFill, styles.centre]}>
          <MediaDownloadIndicator color={spinnerColor} testID="empty-video-loading" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // a browser's video takes its own size unless it is given one
  video: { width: '100%', height: '100%' },
  centre: { alignItems: 'center', justifyContent: 'center' },
});
