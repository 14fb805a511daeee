import { type VideoPlayer, VideoView } from 'expo-video';
import type { ComponentPropsWithRef } from 'react';
import { StyleSheet } from 'react-native';

type VideoProps = ComponentPropsWithRef<typeof VideoView>;

/** What a player plays, over the whole of its parent. It has no controls unless they are asked for. */
export function Film({ player, style, ...props }: Omit<VideoProps, 'player'> & { player: VideoPlayer }) {
  return (
    <VideoView
      nativeControls={false}
      contentFit="cover"
      // the phone's other kind of surface is black before the first frame, cannot fade, and lies over rounded corners
      surfaceType="textureView"
      {...props}
      // in a browser the library asks for a wider type than the one that it makes
      player={player as VideoProps['player']}
      style={[styles.film, style]}
    />
  );
}

// a browser's video takes its own size unless it is given one
const styles = StyleSheet.create({ film: { width: '100%', height: '100%' } });
