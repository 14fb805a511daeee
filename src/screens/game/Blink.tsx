/*
 * Fades its text down and up for as long as it is mounted, on a shared value, so no React render
 * is needed per frame.
 */
import { type ReactNode, useEffect } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { CrtText } from './CrtText';

const HALF = { duration: 600, easing: Easing.inOut(Easing.ease) };

export function Blink({ children, style }: { children: ReactNode; style?: StyleProp<TextStyle> }) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    // One round takes 600 + 600 = 1200 ms and ends at 1, where the next begins; -1 repeats it
    // without end.
    opacity.set(withRepeat(withSequence(withTiming(0.15, HALF), withTiming(1, HALF)), -1));
    return () => cancelAnimation(opacity);
  }, [opacity]);
  const blinkStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View style={blinkStyle}>
      <CrtText style={style}>{children}</CrtText>
    </Animated.View>
  );
}
