import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { SECTION_HEADING } from './sectionHeading';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { fontFamily, sharedStyles, spacing } from './theme/tokens';

export interface SectionHeaderProps {
  title: string;
  variant?: 'default' | 'danger';
  /** Stands at the right end of the line. */
  trailing?: ReactNode;
}

export function SectionHeader({ title, variant = 'default', trailing }: SectionHeaderProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.header}>
      <Text {...SECTION_HEADING} style={[styles.title, variant === 'danger' && styles.danger]}>
        {title}
      </Text>
      {trailing}
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      paddingHorizontal: spacing.headerPaddingLeft,
      paddingVertical: spacing.headerPaddingY,
    },
    title: { ...sharedStyles.capsLabel, flex: 1, fontFamily: fontFamily.medium, letterSpacing: 0, color: colors.text },
    danger: { color: colors.danger },
  });
