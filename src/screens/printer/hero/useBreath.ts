/*
 * Swings a shared opacity between 1 and 0.25 while `IsSeen` holds, and cancels the animation when
 * that ends or the component unmounts.
 */
import { use, useEffect } from 'react';
import {
  cancelAnimation,
  Easing,
  type SharedValue,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { IsSeen } from '../../../ui/IsSeen';

const DIM = 0.25;
const BREATH = { duration: 650, easing: Easing.inOut(Easing.ease) };

/** The opacity of what waits for a connection. */
export function useBreath(): SharedValue<number> {
  const breath = useSharedValue(1);
  const isSeen = use(IsSeen);
  useEffect(() => {
    if (!isSeen) return undefined;
    // -1 repeats without end, so only the cleanup stops it; `true` plays every second run
    // backwards.
    breath.set(withRepeat(withTiming(DIM, BREATH), -1, true));
    return () => cancelAnimation(breath);
  }, [breath, isSeen]);
  return breath;
}
