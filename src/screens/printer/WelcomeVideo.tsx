import { useEvent } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Film } from '../../media/Film';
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
      <Film player={player} onFirstFrameRender={() => setHasFrame(true)} style={!hasFrame && styles.unseen} />
      {!hasFrame && status !== 'error' && (
        <View style={[StyleSheet.absoluteFill, styles.centre]}>
          <MediaDownloadIndicator color={spinnerColor} testID="empty-video-loading" />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  unseen: { opacity: 0 },
  centre: { alignItems: 'center', justifyContent: 'center' },
});
