import type { ViewStyle } from 'react-native';

/** Browsers know nothing of `snapToOffsets`, and let a row of cards rest by themselves. */
export const snapTrack = (inset: number): ViewStyle =>
  ({ scrollSnapType: 'x mandatory', scrollPaddingLeft: inset }) as ViewStyle;

export const snapCard = { scrollSnapAlign: 'start', scrollSnapStop: 'always' } as ViewStyle;
