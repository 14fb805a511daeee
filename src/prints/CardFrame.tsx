/*
 * Provides the bordered and padded box around a print's card and the thin line that divides its
 * content, both coloured by the theme.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../ui/theme/colors';
import { useThemedStyles } from '../ui/theme/themeStore';
import { cornerRadius } from '../ui/theme/tokens';

/** The frame of the cards that are about one print. */
export function CardFrame({ testID, children }: { testID?: string; children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.card} testID={testID}>
      {children}
    </View>
  );
}

/**
 * Has a height but no width, since a column stretches its children. As a direct child of
 * `CardFrame` it gets the frame's gap of 16 on both sides.
 */
export function PrintCardSeparator() {
  const styles = useThemedStyles(createStyles);
  return <View style={styles.separator} />;
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: {
      gap: 16,
      padding: 16,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.xl,
      backgroundColor: colors.card,
    },
    separator: { height: 1, backgroundColor: colors.separator },
  });
