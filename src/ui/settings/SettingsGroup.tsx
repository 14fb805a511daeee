/*
 * Puts a section header above a bordered card and places the given rows inside the card. The one
 * `variant` goes to the header and also picks the card's border, so both change together.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { SectionHeader, type SectionHeaderProps } from '../SectionHeader';
import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { cornerRadius } from '../theme/tokens';

interface SettingsGroupProps extends SectionHeaderProps {
  children?: ReactNode;
}

/** A titled card of settings rows. */
export function SettingsGroup({ title, variant = 'default', trailing, children }: SettingsGroupProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.group}>
      <SectionHeader title={title} variant={variant} trailing={trailing} />
      <View style={[styles.card, variant === 'danger' && styles.dangerCard]}>{children}</View>
    </View>
  );
}

/**
 * `overflow` cuts the rows off at the rounded corners; without it a row with its own background
 * would paint over them. `dangerCard` comes after `card` in the style list, so its border colour
 * wins.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    group: { gap: 8 },
    card: {
      overflow: 'hidden',
      borderRadius: cornerRadius.xl,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.s3,
    },
    dangerCard: { borderColor: colors.dangerSurface },
  });
