import { useEvent } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { type ComponentProps, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MediaDownloadIndicator } from '../../media/MediaDownloadIndicator';

/** Plays without end, sound or controls over the whole of its parent, from its first frame on. */
export function WelcomeVideo({ url, spinnerColor }: { url: string; spinnerColor: string }) {
  const player = useVideoPlayer(url, (created) => {
    created.muted = true;
    created.loop = true;
  });
  const [hasFrame, setHasFrame] = useState(false);
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  // a browser's player plays only once its view is there
  useEffect(() => {
    if (status === 'readyToPlay') player.play();
  }, [player, status]);
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
      <VideoView
        // in a browser the library asks for a wider type than the one that it makes
        player={player as ComponentProps<typeof VideoView>['player']}
        nativeControls={false}
        contentFit="cover"
        // the phone's other kind of surface is black before that
        surfaceType="textureView"
        onFirstFrameRender={() => setHasFrame(true)}
        style={[styles.video, !hasFrame && styles.unseen]}
      />
      {!hasFrame && status !== 'error' && (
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
  unseen: { opacity: 0 },
  centre: { alignItems: 'center', justifyContent: 'center' },
});
