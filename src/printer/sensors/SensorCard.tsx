/*
 * Draws one bordered card for a sensor reading: a header row with the label and an optional
 * trailing element, the value with its unit below it, and then whatever children the caller
 * passes. The texts come ready to show, and the colours come from the theme through
 * `createStyles`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';

interface Props {
  label: string;
  /** At the right end of the label's line. */
  trailing?: ReactNode;
  /**
   * Drawn as given even while `isKnown` is false, so the caller supplies the placeholder; the card
   * then only mutes the label and the value.
   */
  value: string;
  /**
   * Nested in the value's text, so it flows on with it, but it has a colour of its own and is not
   * muted along with the value.
   */
  unit?: string;
  /** The sensor has told its value. */
  isKnown: boolean;
  children?: ReactNode;
}

/** What one sensor of a powder-bed printer tells. */
export function SensorCard({ label, trailing, value, unit, isKnown, children }: Props) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.card}>
      <View style={styles.header}>
        <Text style={[styles.label, !isKnown && styles.muted]}>{label}</Text>
        {trailing}
      </View>
      <Text style={[styles.value, !isKnown && styles.muted]}>
        {value}
        {unit && <Text style={styles.unit}> {unit}</Text>}
      </Text>
      {children}
    </View>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    card: { gap: 12, padding: 16, borderWidth: 1, borderColor: colors.border, borderRadius: cornerRadius.xl },
    header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
    label: {
      flexShrink: 1,
      fontFamily: fontFamily.medium,
      fontSize: 12,
      color: colors.textSecondary,
      textTransform: 'uppercase',
    },
    value: { fontFamily: fontFamily.bold, fontSize: 16, color: colors.text },
    unit: { fontFamily: fontFamily.regular, fontSize: 14, color: colors.textSecondary },
    muted: { color: colors.textMuted },
  });
