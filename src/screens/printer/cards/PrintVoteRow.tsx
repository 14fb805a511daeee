import { useEffect, useState } from 'react';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { PrintVoteCard, type PrintVoteCardProps } from '../../../prints/PrintVoteCard';

/** The buttons with the margin and border of their track. */
const THUMBS_HEIGHT = 54;
const SLIDE_PX = 22;

interface PrintVoteRowProps extends PrintVoteCardProps {
  /** For a print that ends before the user's eyes. Read once. */
  animateEntrance?: boolean;
}

/** Asks for the user's verdict; at the end of a print it first makes its room and then comes in. */
export function PrintVoteRow({ animateEntrance = true, ...card }: PrintVoteRowProps) {
  const [isAnimated] = useState(animateEntrance);
  const appear = useSharedValue(isAnimated ? 0 : 1);
  useEffect(() => {
    if (!isAnimated) return;
    const room = withTiming(0.5, { duration: 420, easing: Easing.inOut(Easing.cubic) });
    const content = withTiming(1, { duration: 600, easing: Easing.out(Easing.cubic) });
    appear.set(withDelay(120, withSequence(room, content)));
  }, [appear, isAnimated]);
  const room = useAnimatedStyle(() =>
    appear.get() < 1 ? { height: interpolate(appear.get(), [0, 0.5, 1], [0, THUMBS_HEIGHT, THUMBS_HEIGHT]) } : {},
  );
  const content = useAnimatedStyle(() => {
    const shown = interpolate(appear.get(), [0, 0.5, 1], [0, 0, 1]);
    return { opacity: shown, transform: [{ translateY: (1 - shown) * SLIDE_PX }] };
  });
  return (
    <Animated.View style={[{ overflow: 'hidden' }, room]}>
      <Animated.View style={content}>
        <PrintVoteCard {...card} />
      </Animated.View>
    </Animated.View>
  );
}
