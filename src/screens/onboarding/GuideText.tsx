import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '../../i18n/useTranslation';
import { isFontLarge, LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { GuideBody } from './GuideBody';
import { GUIDE_STEPS } from './guideSteps';

interface GuideTextProps {
  step: number;
  /** Stands beside the title. */
  children?: ReactNode;
}

export function GuideText({ step, children }: GuideTextProps) {
  const { t } = useTranslation();
  const styles = useThemedStyles(createStyles);
  const { titleKey, bodyKey } = GUIDE_STEPS[step]!;
  return (
    <>
      <View style={[styles.titleRow, isFontLarge() && styles.wrapping]}>
        <Text
          role="heading"
          maxFontSizeMultiplier={LINE_MAX_FONT_SCALE}
          style={[styles.title, isFontLarge() && styles.wholeTitle]}
        >
          {t(titleKey)}
        </Text>
        {children}
      </View>
      <GuideBody text={t(bodyKey)} />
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
      fontFamily: fontFamily.medium,
      fontSize: 24,
      lineHeight: 29,
      letterSpacing: -0.96,
      color: colors.text,
    },
  });
