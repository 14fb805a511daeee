/*
 * Draws a level as a row or column of equal segments, the lit ones in the colour of a tone.
 * `levelSegments` turns the fraction into a count and a tone; the orientation decides from which
 * end the count is taken.
 */
import { StyleSheet, View } from 'react-native';

import { LEVEL_SEGMENT_COUNT, levelSegments } from './levelSegments';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';

type GaugeOrientation = 'horizontal' | 'vertical';

interface CartridgeLevelGaugeProps {
  /** 1 is full; an unknown level shows as empty. */
  fillFraction?: number | null;
  orientation?: GaugeOrientation;
}

const SEGMENTS = Array.from({ length: LEVEL_SEGMENT_COUNT }, (_, index) => index);

export function CartridgeLevelGauge({ fillFraction, orientation = 'horizontal' }: CartridgeLevelGaugeProps) {
  const styles = useThemedStyles(createStyles);
  const { lit, tone } = levelSegments(fillFraction ?? 0);
  const isVertical = orientation === 'vertical';

  return (
    <View style={isVertical ? styles.vertical : styles.horizontal}>
      {SEGMENTS.map((index) => {
        // A column is laid out from the top, so it has to light its last indexes to fill from the
        // bottom. With `lit` at 2, a row lights 0 and 1, a column the last two.
        const isLit = isVertical ? index >= LEVEL_SEGMENT_COUNT - lit : index < lit;
        return <View key={index} style={[styles.segment, isLit && styles.lit, isLit && styles[tone]]} />;
      })}
    </View>
  );
}

/**
 * The tones are looked up by name through `styles[tone]`, so their keys must match what
 * `levelSegments` returns.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    horizontal: { flexDirection: 'row', width: 142, height: 8, gap: 1 },
    vertical: { width: 16, height: 48, gap: 3 },
    segment: { flex: 1, borderRadius: 4, borderWidth: 1, borderColor: colors.borderStrong, backgroundColor: colors.s4 },
    lit: { borderColor: 'rgba(0,0,0,0.5)' },
    danger: { backgroundColor: colors.dangerText },
    warning: { backgroundColor: colors.warningText },
    positive: { backgroundColor: colors.positiveText },
  });
