import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useExpansion } from './useExpansion';

interface UnfoldingProps {
  isOpen: boolean;
  children: ReactNode;
}

/** Grows to the height of its content and shrinks away again, and pushes what lies below. Closed, it holds nothing. */
export function Unfolding({ isOpen, children }: UnfoldingProps) {
  const progress = useExpansion(isOpen);
  const contentHeight = useSharedValue(0);
  const [isFilled, setFilled] = useState(isOpen);
  if (isOpen && !isFilled) setFilled(true);
  useAnimatedReaction(
    () => progress.get() === 0,
    (isClosed, wasClosed) => {
      if (isClosed && wasClosed === false) scheduleOnRN(setFilled, false);
    },
  );
  // At rest the content has its own height, whatever happens in it.
  const size = useAnimatedStyle(() => ({
    height: progress.get() === 1 ? 'auto' : progress.get() * contentHeight.get(),
    opacity: progress.get(),
  }));
  if (!isFilled) return null;
  return (
    <Animated.View pointerEvents={isOpen ? 'auto' : 'none'} style={[styles.clip, size]}>
      <View onLayout={({ nativeEvent }) => contentHeight.set(nativeEvent.layout.height)}>{children}</View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ clip: { overflow: 'hidden' } });
