import { useCallback, useEffect, useMemo } from 'react';
import { type SharedValue, useSharedValue, withTiming, type WithTimingConfig } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

export interface Slide {
  /** Between two whole numbers while it moves. */
  position: SharedValue<number>;
  /** Where it lies, or comes to rest. */
  place: SharedValue<number>;
  /** Worklet. */
  moveTo: (place: number) => void;
}

/** Something that slides from place to place: to the one that is asked for, unless a finger has taken it there already. */
export function useSlide(asked: number, timing: WithTimingConfig): Slide {
  const position = useSharedValue(asked);
  const place = useSharedValue(asked);
  const moveTo = useCallback(
    (next: number) => {
      'worklet';
      place.set(next);
      position.set(withTiming(next, timing));
    },
    [place, position, timing],
  );
  useEffect(() => {
    scheduleOnUI(() => {
      'worklet';
      if (place.get() !== asked) moveTo(asked);
    });
  }, [asked, moveTo, place]);
  return useMemo(() => ({ position, place, moveTo }), [position, place, moveTo]);
}
