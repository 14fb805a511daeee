import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { isFontLarge, LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { WELCOME_PAGES } from './welcomePages';

interface WelcomeTextProps {
  page: number;
  /** Stands beside the title. */
  children?: ReactNode;
}

export function WelcomeText({ page, children }: WelcomeTextProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { title1, title2, description } = WELCOME_PAGES[page]!;
  return (
    <>
      <View style={[styles.titleRow, isFontLarge() && styles.wrapping]}>
        <Text
          role="heading"
          maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
          style={[styles.title, isFontLarge() && styles.wholeTitle]}
        >
          {t(title1)}
          {'\n'}
          <Text style={styles.strong}>{t(title2)}</Text>
        </Text>
        {children}
      </View>
      <Text style={styles.description}>{t(description)}</Text>
    </>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    titleRow: { flexDirection: 'row', alignItems: 'flex-start', gap: 12, marginBottom: 12 },
    // a title that finds no room beside the rest has the line for itself
    wrapping: { flexWrap: 'wrap' },
    wholeTitle: { flexBasis: 'auto' },
    title: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      fontFamily: fontFamily.display,
      fontSize: 24,
      lineHeight: 29,
      textTransform: 'uppercase',
      color: colors.textMuted,
    },
    strong: { color: colors.text },
    description: {
      minHeight: 63,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 21,
      color: colors.textSecondary,
    },
  });
