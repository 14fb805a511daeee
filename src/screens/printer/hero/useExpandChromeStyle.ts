import { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';

export const CHROME_SHIFT = 28;

/** What surrounds the hero's picture fades and moves `shift` points away while the card expands. */
export function useExpandChromeStyle(progress: SharedValue<number>, shift: number) {
  return useAnimatedStyle(
    () => ({ opacity: 1 - progress.get(), transform: [{ translateY: progress.get() * shift }] }),
    [progress, shift],
  );
}
