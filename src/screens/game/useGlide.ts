import { useEffect, useRef } from 'react';
import { Easing, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';

import { TICK_MS } from './gameRules';

const ONE_TICK = { duration: TICK_MS, easing: Easing.linear };

/** Follows a value that changes with each tick without its steps. It starts anew when the value falls. */
export function useGlide(value: number): SharedValue<number> {
  const shown = useSharedValue(value);
  const previous = useRef(value);
  useEffect(() => {
    shown.set(value < previous.current ? value : withTiming(value, ONE_TICK));
    previous.current = value;
  }, [shown, value]);
  return shown;
}
