import { useEffect } from 'react';
import { type SharedValue, useSharedValue, withTiming, type WithTimingConfig } from 'react-native-reanimated';

/** A value that runs after its target. It starts where it belongs, unless `from` says otherwise. */
export function useFollowing(
  target: number,
  duration: number,
  easing: WithTimingConfig['easing'],
  from = target,
): SharedValue<number> {
  const value = useSharedValue(from);
  useEffect(() => {
    value.set(withTiming(target, { duration, easing }));
  }, [value, target, duration, easing]);
  return value;
}
