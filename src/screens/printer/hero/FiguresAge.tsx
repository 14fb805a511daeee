/*
 * Shows a small badge that tells how old the figures are, centred at the bottom of its parent. The
 * age arrives as finished text and is put into the translated sentence here.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon } from '../../../ui/Icon';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../../ui/theme/tokens';

/** Lies over the lower edge of the picture, where it moves nothing. */
export function FiguresAge({ age }: { age: string }) {
  // The layer takes no touches, so a press on the badge reaches the picture beneath it.
  const { t } = useTranslation();
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View pointerEvents="none" style={styles.layer}>
      <View style={styles.badge} testID="hero-age">
        <VelmarinIcon name={Icon.ClockNine} size={14} color={textSecondary} />
        <Text numberOfLines={1} style={styles.text}>
          {t('printerView.lastUpdated', { timeAgo: age })}
        </Text>
      </View>
    </View>
  );
}

/**
 * Defined outside the component, so that useThemedStyles is given the same function at each
 * render. The badge is at most as wide as the layer, and the text may shrink within it, so a long
 * sentence is cut to one line instead of running over the edges.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    layer: { position: 'absolute', left: 0, right: 0, bottom: 0, alignItems: 'center' },
    badge: {
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingHorizontal: 8,
      paddingVertical: 4,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.pill,
      backgroundColor: colors.cardAlt,
    },
    text: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 12, color: colors.textSecondary },
  });
