/*
 * Puts its children on a flickering screen with scanlines over them and a thin rim on top. The
 * flicker runs on a shared value from mount to unmount and does not render the children again. The
 * scanlines and the rim let touches through to what lies below.
 */
import { memo, type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { CRT_PALETTE } from './crtPalette';

const SCANLINE_COUNT = 80;
const LINES = Array.from({ length: SCANLINE_COUNT }, (_, index) => index);

const step = (opacity: number, duration: number) => withTiming(opacity, { duration, easing: Easing.linear });

/** A green tube in a dark case. What it shows flickers a little. */
export function CRTFrame({ height, children }: { height: number; children: ReactNode }) {
  const opacity = useSharedValue(1);
  useEffect(() => {
    // The four steps last 100 + 80 + 150 + 2000 = 2330 ms, so the picture mostly rests at full
    // opacity. The last step ends at 1, the value at the start, so the repeat shows no jump.
    opacity.set(withRepeat(withSequence(step(0.97, 100), step(1, 80), step(0.98, 150), step(1, 2000)), -1));
    return () => cancelAnimation(opacity);
  }, [opacity]);
  const flickerStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <View style={styles.case}>
      <Animated.View style={[styles.screen, flickerStyle]}>
        {children}
        <Scanlines height={height} />
      </Animated.View>
      <View pointerEvents="none" style={styles.rim} />
    </View>
  );
}

/**
 * The memo spares 80 views a render whenever the children change, since only the height matters.
 * With a height of 800 the lines stand 10 apart; those below the case are clipped by its overflow.
 */
const Scanlines = memo(function Scanlines({ height }: { height: number }) {
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
      {LINES.map((line) => (
        <View key={line} style={[styles.scanline, { top: Math.round((line * height) / SCANLINE_COUNT) }]} />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  case: {
    flex: 1,
    overflow: 'hidden',
    borderWidth: 3,
    borderColor: '#2a2a2a',
    borderRadius: 12,
    backgroundColor: '#111',
  },
  screen: { flex: 1, backgroundColor: CRT_PALETTE.screen },
  rim: { ...StyleSheet.absoluteFill, borderWidth: 1, borderColor: CRT_PALETTE.glow, borderRadius: 12 },
  scanline: { position: 'absolute', left: 0, right: 0, height: 1, backgroundColor: CRT_PALETTE.scanline },
});
