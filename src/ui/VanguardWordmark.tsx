import { type StyleProp, Text, type TextStyle } from 'react-native';

import { useTranslation } from '../i18n/useTranslation';
import { LINE_MAX_FONT_SCALE } from './largeFont';
import { useThemeColors } from './theme/themeStore';
import { fontFamily } from './theme/tokens';

/** The special edition's name in its own face and accent. */
export function VanguardWordmark({ size, style }: { size: number; style?: StyleProp<TextStyle> }) {
  const { t } = useTranslation();
  const { accent } = useThemeColors();
  const wordmark: TextStyle = {
    fontFamily: fontFamily.vanguard,
    fontSize: size,
    lineHeight: Math.round(size * 1.2),
    letterSpacing: -0.04 * size,
    color: accent,
    textAlign: 'center',
  };
  return (
    <Text maxFontSizeMultiplier={LINE_MAX_FONT_SCALE} style={[wordmark, style]}>
      {t('vanguard.wordmark')}
    </Text>
  );
}
