/*
 * Draws a level as a full-width fill that is pushed out of the track to the left, and slides it
 * when the level changes.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { interpolateColor, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useThemeColors } from '../../ui/theme/themeStore';

const CHANGE_MS = 600;

/** Fills from the left, from red over yellow to green. `fillFraction` is from 0 to 1. */
export function HorizontalLevelBar({ fillFraction }: { fillFraction: number }) {
  const { border, danger, warning, positive } = useThemeColors();
  // Starts at the given level, so the first drawing does not animate.
  const level = useSharedValue(fillFraction);
  useEffect(() => level.set(withTiming(fillFraction, { duration: CHANGE_MS })), [fillFraction, level]);
  // At a level of 0.25 the fill is shifted by -75% of its own width, which leaves the left quarter
  // in sight.
  const fill = useAnimatedStyle(
    () => ({
      backgroundColor: interpolateColor(level.get(), [0, 0.4, 1], [danger, warning, positive]),
      transform: [{ translateX: `${(level.get() - 1) * 100}%` }],
    }),
    [danger, level, positive, warning],
  );
  return (
    <View style={[styles.track, { backgroundColor: border }]}>
      <Animated.View style={[styles.fill, fill]} />
    </View>
  );
}

/**
 * Without the hidden overflow the shifted fill would show to the left of the track.
 */
const styles = StyleSheet.create({
  track: { height: 8, borderRadius: 4, overflow: 'hidden' },
  fill: { height: 8, borderRadius: 4 },
});
