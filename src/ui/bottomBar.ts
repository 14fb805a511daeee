import { useEffect } from 'react';
import { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

const MIN_BOTTOM_GAP = 22;

/** Room under a bar at the bottom of the screen. */
export function mainTabBarBottomGap(bottomInset: number): number {
  return Math.max(MIN_BOTTOM_GAP, bottomInset);
}

// An edit mode swaps two bars: one sinks while the other rises.
export const EDIT_EASING = Easing.bezier(0.32, 0.72, 0, 1);
/** How far a bar sinks to hide. */
export const EDIT_HIDDEN_Y = 140;
const EDIT_SLIDE_IN_MS = 420;
const EDIT_SLIDE_OUT_MS = 300;

/** Style of a bar that rises into its place and sinks out of sight. It starts where it belongs. */
export function useBottomBarSlide(shown: boolean, hiddenY: number = EDIT_HIDDEN_Y) {
  const target = shown ? 0 : hiddenY;
  const offset = useSharedValue(target);
  useEffect(() => {
    offset.set(withTiming(target, { duration: shown ? EDIT_SLIDE_IN_MS : EDIT_SLIDE_OUT_MS, easing: EDIT_EASING }));
  }, [offset, shown, target]);
  return useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] }));
}
