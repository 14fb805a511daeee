/*
 * Lays out a centred column of icon, heading, optional message and whatever the caller adds below.
 * It keeps no state, and the icon falls back to an information glyph.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Icon, VelmarinIcon, type IconGlyph } from './Icon';
import { SECTION_HEADING } from './sectionHeading';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';
import { fontFamily } from './theme/tokens';

interface EmptyStateProps {
  icon?: IconGlyph;
  title: string;
  message?: string;
  /** A way on, such as a button. */
  children?: ReactNode;
  testID?: string;
}

/** Stands where a list would be: why there is nothing, and what the user can do. */
export function EmptyState({ icon = Icon.InfoCircle, title, message, children, testID }: EmptyStateProps) {
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // The heading's own style comes after the `SECTION_HEADING` spread, so it wins over one in
  // there. An empty message counts as none: no blank line or additional gap is left for it.
  return (
    <View style={styles.box} testID={testID}>
      <VelmarinIcon name={icon} size={40} color={iconMuted} />
      <Text {...SECTION_HEADING} style={styles.title}>
        {title}
      </Text>
      {message ? <Text style={styles.message}>{message}</Text> : null}
      {children}
    </View>
  );
}

/**
 * The title's margin adds to the gap, so 12 lies between icon and title but 8 between the other
 * parts. The message wraps at 320 even on a wide screen.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    box: { alignItems: 'center', gap: 8, paddingHorizontal: 20, paddingVertical: 40 },
    title: {
      marginTop: 4,
      color: colors.text,
      fontFamily: fontFamily.medium,
      fontSize: 16,
      lineHeight: 24,
      textAlign: 'center',
    },
    message: {
      maxWidth: 320,
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: 21,
      textAlign: 'center',
    },
  });
