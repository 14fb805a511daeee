import { type ReactNode, useEffect, useState } from 'react';
import Animated, {
  Easing,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { PrintVoteButton, type PrintVoteCardProps } from '../../../prints/PrintVoteCard';
import { ActionPairRow } from '../../../ui/ActionPair';

/** The buttons with the margin and border of their track. */
const THUMBS_HEIGHT = 54;
const SLIDE_PX = 22;

interface PrintVoteRowProps extends PrintVoteCardProps {
  /** For a print that ends before the user's eyes. Read once. */
  animateEntrance?: boolean;
}

/** Asks for the user's verdict; at the end of a print it first makes its room, and then its buttons come together. */
export function PrintVoteRow({ animateEntrance = true, disabled = false, vote, onVote }: PrintVoteRowProps) {
  const [isAnimated] = useState(animateEntrance);
  const appear = useSharedValue(isAnimated ? 0 : 1);
  useEffect(() => {
    if (!isAnimated) return;
    const room = withTiming(0.5, { duration: 420, easing: Easing.inOut(Easing.cubic) });
    const content = withTiming(1, { duration: 600, easing: Easing.out(Easing.cubic) });
    appear.set(withDelay(120, withSequence(room, content)));
  }, [appear, isAnimated]);
  const room = useAnimatedStyle(() => ({
    height: appear.get() < 1 ? interpolate(appear.get(), [0, 0.5, 1], [0, THUMBS_HEIGHT, THUMBS_HEIGHT]) : 'auto',
  }));
  // A vote shows at once. While it is on its way the buttons look the same, and take no other.
  const answer = { vote, onVote: disabled ? () => {} : onVote, iconSize: 21 };
  return (
    <Animated.View style={[{ overflow: 'hidden' }, room]}>
      <ActionPairRow>
        <Slide appear={appear} from={-SLIDE_PX}>
          <PrintVoteButton {...answer} verdict="SUCCESS" testID="print-vote-row-success" />
        </Slide>
        <Slide appear={appear} from={SLIDE_PX}>
          <PrintVoteButton {...answer} verdict="FAILURE" testID="print-vote-row-failure" />
        </Slide>
      </ActionPairRow>
    </Animated.View>
  );
}

function Slide({ appear, from, children }: { appear: SharedValue<number>; from: number; children: ReactNode }) {
  const slide = useAnimatedStyle(() => {
    const shown = interpolate(appear.get(), [0, 0.5, 1], [0, 0, 1]);
    return { opacity: shown, transform: [{ translateX: (1 - shown) * from }] };
  });
  return <Animated.View style={slide}>{children}</Animated.View>;
}
