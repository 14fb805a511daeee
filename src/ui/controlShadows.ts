import type { ViewStyle } from 'react-native';

import type { ThemeColors } from './theme/colors';

/** The soft outline that lifts a checkbox mark off its box in the dark scheme. */
export function markShadow(colors: ThemeColors): ViewStyle | undefined {
  return colors.scheme === 'dark'
    ? { filter: [{ dropShadow: { offsetX: 0, offsetY: 0, standardDeviation: 0.5, color: 'rgba(0,0,0,0.5)' } }] }
    : undefined;
}

/** The same for a radio's dot. */
export function dotShadow(colors: ThemeColors): ViewStyle | undefined {
  return colors.scheme === 'dark'
    ? { boxShadow: [{ offsetX: 0, offsetY: 0, blurRadius: 1, color: 'rgba(0,0,0,0.5)' }] }
    : undefined;
}
