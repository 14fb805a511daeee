import { useMemo } from 'react';
import { type SharedValue, useSharedValue, withTiming, type WithTimingConfig } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

export interface Slide {
  /** Between two whole numbers while it moves. */
  position: SharedValue<number>;
  /** Where it lies, or comes to rest. */
  place: SharedValue<number>;
  /** Worklet. */
  moveTo: (place: number) => void;
  /** Goes where it is asked to be, unless a finger has taken it there already. */
  follow: (place: number) => void;
}

/** Something that slides from place to place. */
export function useSlide(first: number, timing: WithTimingConfig): Slide {
  const position = useSharedValue(first);
  const place = useSharedValue(first);
  return useMemo(() => {
    const moveTo = (next: number) => {
      'worklet';
      place.set(next);
      position.set(withTiming(next, timing));
    };
    const follow = (asked: number) =>
      scheduleOnUI(() => {
        'worklet';
        if (place.get() !== asked) moveTo(asked);
      });
    return { position, place, moveTo, follow };
  }, [place, position, timing]);
}
