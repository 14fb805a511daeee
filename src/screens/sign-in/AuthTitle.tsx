/*
 * Shows a form's heading as text followed by a framed drawing of the wordmark, while screen
 * readers meet the two as one header. The same joined string serves as the accessibility label and
 * as the argument of the heading hook, whose ref sits on the outer row.
 */
import { StyleSheet, Text, View } from 'react-native';

import { LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import { useScreenHeading } from '../../ui/page/useScreenHeading';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { SvgVelmarinLogo } from './SvgVelmarinLogo';

/** One phrase in two halves: the label, then the wordmark. */
export function AuthTitle({ label }: { label: string }) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The wordmark is a drawing without text, so its name has to be added here; a label "Log in
  // with" is read as "Log in with Velmarin".
  const title = `${label} Velmarin`;
  const heading = useScreenHeading<View>(title);
  return (
    <View ref={heading} accessible accessibilityRole="header" accessibilityLabel={title} style={styles.row}>
      <Text maxFontSizeMultiplier={LINE_MAX_FONT_SCALE} style={styles.label}>
        {label}
      </Text>
      <View style={styles.frame}>
        <SvgVelmarinLogo width={109.6} height={16} color={colors.textSecondary} />
      </View>
    </View>
  );
}

/**
 * The frame around the 16-high logo comes to 16 + 2 × 7 + 2 × 1 = 32.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    // Wraps where a large system font or a long translation leaves no room for both halves.
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
    label: {
      flexShrink: 1,
      color: colors.text,
      fontFamily: fontFamily.medium,
      fontSize: 24,
      lineHeight: 29,
      letterSpacing: -0.96,
    },
    frame: {
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xs,
      paddingHorizontal: 11,
      paddingVertical: 7,
    },
  });
