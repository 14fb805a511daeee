import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { MovesIntoSight } from './InSight';
import { useExpansion } from './useExpansion';

interface UnfoldingProps {
  isOpen: boolean;
  children: ReactNode;
}

/** Grows to the height of its content and shrinks away again, and pushes what lies below. Closed, it holds nothing. */
export function Unfolding({ isOpen, children }: UnfoldingProps) {
  const [startsOpen, setStartsOpen] = useState(isOpen);
  const [isFilled, setFilled] = useState(isOpen);
  if (isOpen && !isFilled) setFilled(true);
  if (!isFilled) return null;
  return (
    <Fold
      isOpen={isOpen}
      from={startsOpen}
      onClosed={() => {
        setFilled(false);
        setStartsOpen(false);
      }}
    >
      {children}
    </Fold>
  );
}

interface FoldProps extends UnfoldingProps {
  from: boolean;
  onClosed: () => void;
}

function Fold({ isOpen, from, onClosed, children }: FoldProps) {
  const progress = useExpansion(isOpen, from);
  const contentHeight = useSharedValue(0);
  useAnimatedReaction(
    () => progress.get() === 0,
    (isClosed, wasClosed) => {
      if (isClosed && wasClosed === false) scheduleOnRN(onClosed);
    },
  );
  // At rest the content has its own height, whatever happens in it.
  const size = useAnimatedStyle(() => ({
    height: progress.get() === 1 ? 'auto' : progress.get() * contentHeight.get(),
    opacity: progress.get(),
  }));
  return (
    <Animated.View pointerEvents={isOpen ? 'auto' : 'none'} style={[styles.clip, size]}>
      <View onLayout={({ nativeEvent }) => contentHeight.set(nativeEvent.layout.height)}>
        <MovesIntoSight
          startsThere={from}
          isThere={() => {
            'worklet';
            return progress.get() > 0.6;
          }}
        >
          {children}
        </MovesIntoSight>
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ clip: { overflow: 'hidden' } });
