import { StyleSheet, Text, View } from 'react-native';

import type { ThemeColors } from '../ui/theme/colors';
import { useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../ui/theme/tokens';

/** Large as they are, the counters grow only as far as two of them fit on a small phone. */
export const COUNTER_MAX_FONT_SCALE = 1.3;
export const COUNTER_FONT_SIZE = 32;

/** For what is written over a photo or a film, in every theme. */
export const MEDIA_FG = '#F1EEE7';
export const MEDIA_MUTED = '#B7B4AF';
const MEDIA_BORDER = 'rgba(241,238,231,0.25)';
export const MEDIA_TEXT_SHADOW = {
  textShadowColor: 'rgba(0,0,0,0.75)',
  textShadowRadius: 8,
  textShadowOffset: { width: 0, height: 0 },
};

interface HeroCounterProps {
  value: string;
  unit: string;
  /** It lies over a photo or a film. */
  onMedia?: boolean;
}

/** Hours or minutes in the large letters of a printer's display. */
export function HeroCounter({ value, unit, onMedia = false }: HeroCounterProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.counter, onMedia && styles.onMedia]}>
      <Text maxFontSizeMultiplier={COUNTER_MAX_FONT_SCALE} style={[styles.value, onMedia && styles.valueOnMedia]}>
        {value}
      </Text>
      <Text maxFontSizeMultiplier={COUNTER_MAX_FONT_SCALE} style={[styles.unit, onMedia && styles.unitOnMedia]}>
        {unit}
      </Text>
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    counter: {
      flexShrink: 0,
      flexDirection: 'row',
      alignItems: 'flex-end',
      justifyContent: 'center',
      gap: 8,
      paddingHorizontal: 8,
      paddingVertical: 4,
      borderWidth: 1,
      borderRadius: cornerRadius.m,
      borderColor: colors.border,
      backgroundColor: colors.cardAlt,
    },
    onMedia: { borderColor: MEDIA_BORDER, backgroundColor: 'transparent' },
    value: {
      fontFamily: fontFamily.display,
      fontSize: COUNTER_FONT_SIZE,
      lineHeight: 40,
      fontVariant: ['tabular-nums'],
      color: colors.text,
    },
    valueOnMedia: { color: MEDIA_FG, ...MEDIA_TEXT_SHADOW },
    unit: { marginBottom: 6, fontFamily: fontFamily.regular, fontSize: 12, color: colors.textSecondary },
    unitOnMedia: { color: MEDIA_MUTED, ...MEDIA_TEXT_SHADOW },
  });
