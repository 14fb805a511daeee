/*
 * Draws one line with an icon and label at the start and the value after them, each text cut to
 * its line limit. The cards stack several of these, so the columns have to line up from row to
 * row.
 */
import { StyleSheet, Text, View } from 'react-native';

import { type IconGlyph, VelmarinIcon } from '../../../ui/Icon';
import { lineLimit } from '../../../ui/largeFont';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';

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
      <View style={styles.start}>
        <View style={styles.iconSlot}>
          <VelmarinIcon name={icon} size={18} color={colors.iconMuted} />
        </View>
        <Text numberOfLines={lineLimit(1)} style={styles.label}>
          {label}
        </Text>
      </View>
      <Text numberOfLines={lineLimit(1)} style={styles.value}>
        {value}
      </Text>
    </View>
  );
}

/**
 * The start part never gets narrower than half the row, which makes the values begin at the same
 * place under short labels. In a row 300 wide it takes at least 150, the gap 12, and the value at
 * most 138. The icon slot is as wide as the icon, 18.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    // halves, until a label needs more than its own
    start: { minWidth: '50%', flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
    iconSlot: { width: 18, alignItems: 'center' },
    label: { flexShrink: 1, fontFamily: fontFamily.regular, fontSize: 14, color: colors.textSecondary },
    value: {
      flexShrink: 1,
      fontFamily: fontFamily.regular,
      fontSize: 14,
      color: colors.text,
      fontVariant: ['tabular-nums'],
    },
  });
