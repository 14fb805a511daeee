/*
 * Animates its children in from two shared values: opacity, which takes at most 340 ms, and place,
 * which drives both shift and scale over the full duration.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { GLIDE } from './pairingConstants';

const FADE_MS = 340;

interface RevealProps {
  delay: number;
  /** How far below its place it begins. */
  offsetY?: number;
  scaleFrom?: number;
  duration?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Fades, lifts and scales its content in, once, a while after it came. */
export function Reveal({ delay, offsetY = 0, scaleFrom = 1, duration = 500, style, children }: RevealProps) {
  // Keeps the first props, so a later render with another delay neither restarts nor bends a
  // motion under way.
  const [start] = useState({ delay, offsetY, scaleFrom, duration });
  const opacity = useSharedValue(0);
  const place = useSharedValue(0);
  useEffect(() => {
    opacity.set(withDelay(start.delay, withTiming(1, { duration: Math.min(start.duration, FADE_MS), easing: GLIDE })));
    place.set(withDelay(start.delay, withTiming(1, { duration: start.duration, easing: GLIDE })));
  }, [opacity, place, start]);
  // With offsetY 16 and scaleFrom 0.5, a place of 0.5 gives a shift of 8 and a scale of 0.75.
  const revealed = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [
      { translateY: (1 - place.get()) * start.offsetY },
      { scale: start.scaleFrom + (1 - start.scaleFrom) * place.get() },
    ],
  }));
  return <Animated.View style={[style, revealed]}>{children}</Animated.View>;
}
