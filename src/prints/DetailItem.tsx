/*
 * Lays out an icon, a label and a value as one row, with the texts free to wrap beside the icon.
 */
import { StyleSheet, Text, View } from 'react-native';

import { type IconGlyph, VelmarinIcon } from '../ui/Icon';
import { firstLine } from '../ui/largeFont';
import type { ThemeColors } from '../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../ui/theme/themeStore';
import { fontFamily } from '../ui/theme/tokens';

/**
 * Shared by both texts and the box around the icon, so that the icon stays level with the first
 * line when a text wraps.
 */
const LINE_HEIGHT = 18;

interface Props {
  icon: IconGlyph;
  label: string;
  value: string;
}

/** One fact about a print. */
export function DetailItem({ icon, label, value }: Props) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.row}>
      <View style={firstLine(LINE_HEIGHT)}>
        <VelmarinIcon name={icon} size={18} color={colors.iconMuted} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.value}>{value}</Text>
      </View>
    </View>
  );
}

/**
 * The label's least width of 46 % lets the values of items below one another begin at the same
 * place while the labels are short. A longer label may grow to the full width, and the tabular
 * digits are equally wide.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: 8 },
    // the value takes a line of its own when one is too short for both
    texts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 4 },
    label: {
      minWidth: '46%',
      maxWidth: '100%',
      flexShrink: 1,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: LINE_HEIGHT,
      color: colors.textSecondary,
    },
    value: {
      flexShrink: 1,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      lineHeight: LINE_HEIGHT,
      color: colors.text,
      fontVariant: ['tabular-nums'],
    },
  });
