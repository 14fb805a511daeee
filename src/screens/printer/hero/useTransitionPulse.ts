import { useEffect } from 'react';
import { type SharedValue, useFrameCallback, useReducedMotion, useSharedValue } from 'react-native-reanimated';

const HALF_BEAT_MS = 750;

/** From 0 to 1 and back. It follows the clock alone, so that all pulses on the screen beat together. */
function transitionPulseAt(timestampMs: number): number {
  'worklet';
  const phase = (timestampMs % (2 * HALF_BEAT_MS)) / HALF_BEAT_MS;
  const x = phase < 1 ? phase : 2 - phase;
  return x < 0.5 ? 2 * x * x : 1 - (2 - 2 * x) ** 2 / 2;
}

/** Beats while `isActive`, else rests at 0. */
export function useTransitionPulse(isActive: boolean): SharedValue<number> {
  const pulse = useSharedValue(0);
  const beats = !useReducedMotion() && isActive;
  const beat = useFrameCallback(({ timestamp }) => pulse.set(transitionPulseAt(timestamp)), false);
  useEffect(() => {
    beat.setActive(beats);
    if (!beats) pulse.set(0);
    return () => beat.setActive(false);
  }, [beat, beats, pulse]);
  return pulse;
}
