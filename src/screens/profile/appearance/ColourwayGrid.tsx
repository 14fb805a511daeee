/*
 * Arranges the colourways as one radio group and leaves the drawing of each option to its caller,
 * so accents and icons share the same order.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ACCENT_VARIANTS, type AccentVariant, isVanguardEdition } from '../../../ui/theme/colors';

interface Props {
  /** What screen readers call the choice. */
  label: string;
  /**
   * Called from a map for the editions, so the element it returns needs a key.
   */
  renderOption: (variant: AccentVariant) => ReactNode;
}

/** The standard look, and below it the special editions. */
export function ColourwayGrid({ label, renderOption }: Props) {
  return (
    <View accessibilityRole="radiogroup" aria-label={label} style={styles.grid}>
      <View style={styles.row}>{renderOption('velmarin')}</View>
      <View style={styles.row}>{ACCENT_VARIANTS.filter(isVanguardEdition).map(renderOption)}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { gap: 12, padding: 12 },
  row: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
});
