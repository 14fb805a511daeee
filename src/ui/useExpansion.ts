import { useEffect } from 'react';
import { Easing, useSharedValue, withTiming, type SharedValue } from 'react-native-reanimated';

const EXPAND_MS = 300;

/** Goes from 0 to 1 while something opens, and back. It starts at rest, unless `from` says that it has just changed. */
export function useExpansion(expanded: boolean, from = expanded): SharedValue<number> {
  const progress = useSharedValue(from ? 1 : 0);
  useEffect(() => {
    progress.set(withTiming(expanded ? 1 : 0, { duration: EXPAND_MS, easing: Easing.out(Easing.cubic) }));
  }, [expanded, progress]);
  return progress;
}
