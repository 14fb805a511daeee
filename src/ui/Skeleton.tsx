import { use, useEffect } from 'react';
import type { DimensionValue, StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { IsSeen } from './IsSeen';
import { acquirePulse, pulse } from './skeletonPulse';
import { useThemeColors } from './theme/themeStore';

const DIM = 0.06;
const BRIGHT = 0.14;

interface SkeletonProps {
  /** Without it the block takes the width that its parent's layout gives. */
  width?: DimensionValue;
  height?: DimensionValue;
  radius?: number;
  style?: StyleProp<ViewStyle>;
}

/** A faint shape in the place of content that is still loading. */
export function Skeleton({ width, height = 12, radius = 6, style }: SkeletonProps) {
  const { icon } = useThemeColors();
  const breath = useAnimatedStyle(() => ({ opacity: DIM + (BRIGHT - DIM) * pulse.get() }));
  const isSeen = use(IsSeen);
  useEffect(() => (isSeen ? acquirePulse() : undefined), [isSeen]);

  return (
    <Animated.View
      aria-hidden
      style={[{ width, height, borderRadius: radius, backgroundColor: icon }, style, breath]}
    />
  );
}
