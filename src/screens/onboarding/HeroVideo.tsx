import { useEvent } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { Film } from '../../media/Film';
import { useLatest } from '../../ui/useLatest';
import { followPlayback } from './followPlayback';
import { CROSS_FADE } from './HeroPictures';

const FIRST_FADE = { duration: 1200, easing: Easing.inOut(Easing.ease), reduceMotion: ReduceMotion.Never };
/** Leads from one report to the next. */
const PROGRESS = { duration: 250, easing: Easing.linear };

interface HeroVideoProps {
  url: string;
  isCurrent: boolean;
  /** How much of the current page's video has played. */
  progress: SharedValue<number>;
  /** The current page's video has played once. It goes on playing. */
  onPlayed: () => void;
  testID: string;
}

/** The moving picture of one page, without sound or end. It shows from its own first frame on, while its page does. */
export function HeroVideo({ url, isCurrent, progress, onPlayed, testID }: HeroVideoProps) {
  const player = useVideoPlayer(url, (created) => {
    created.muted = true;
    created.loop = true;
    created.keepScreenOnWhilePlaying = false;
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  const [hasFrame, setHasFrame] = useState(false);
  const isPlayable = status === 'readyToPlay';
  const hasFailed = status === 'error';
  const isShown = isCurrent && hasFrame && !hasFailed;
  const handlePlayed = useLatest(onPlayed);

  const opacity = useSharedValue(0);
  const wasShown = useRef(false);
  useEffect(() => {
    opacity.set(withTiming(isShown ? 1 : 0, isShown && !wasShown.current ? FIRST_FADE : CROSS_FADE));
    wasShown.current ||= isShown;
  }, [isShown, opacity]);
  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  // Layout effects end before the player is released; after that it would refuse every call.
  useLayoutEffect(() => {
    if (!isCurrent || !isPlayable) return undefined;
    player.play();
    return () => player.pause();
  }, [isCurrent, isPlayable, player]);

  useLayoutEffect(() => {
    if (!isCurrent) return undefined;
    progress.set(0);
    return followPlayback(player, {
      onProgress: (share) => progress.set(withTiming(share, PROGRESS)),
      onPlayed() {
        progress.set(1);
        handlePlayed.current();
      },
    });
  }, [handlePlayed, isCurrent, player, progress]);

  // the still picture that stays has nothing to wait for
  useEffect(() => {
    if (isCurrent && hasFailed) progress.set(1);
  }, [hasFailed, isCurrent, progress]);

  return (
    <Animated.View style={[StyleSheet.absoluteFill, fadeStyle]}>
      <Film player={player} onFirstFrameRender={() => setHasFrame(true)} testID={testID} />
    </Animated.View>
  );
}
