/*
 * Maps the app's colours and font families onto the theme object that the navigation library
 * expects.
 */
import type { Theme } from '@react-navigation/native';

import type { ThemeColors } from '../../ui/theme/colors';
import { fontFamily } from '../../ui/theme/tokens';

export function navigationTheme(colors: ThemeColors): Theme {
  // Only the scheme 'dark' makes the theme dark; any other counts as light. The accent serves
  // twice, for primary and for notification.
  return {
    dark: colors.scheme === 'dark',
    colors: {
      primary: colors.accent,
      background: colors.background,
      card: colors.card,
      text: colors.text,
      border: colors.border,
      notification: colors.accent,
    },
    fonts: {
      regular: { fontFamily: fontFamily.regular, fontWeight: '400' },
      medium: { fontFamily: fontFamily.medium, fontWeight: '500' },
      bold: { fontFamily: fontFamily.bold, fontWeight: '700' },
      heavy: { fontFamily: fontFamily.extrabold, fontWeight: '900' },
    },
  };
}
