/*
 * Draws one pressable tile with an icon, a label that takes the free width, and a chevron. Its
 * base width grows with the font scale, so in a wrapping row large text moves tiles onto lines of
 * their own instead of squeezing the labels.
 */
import { StyleSheet, Text } from 'react-native';

import { Icon, type IconGlyph, VelmarinIcon } from '../../ui/Icon';
import { fontScaleUpTo } from '../../ui/largeFont';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

/** Two tiles share a line that has this much for each. */
const LABEL_ROOM = 140;

interface Props {
  icon: IconGlyph;
  label: string;
  onPress: () => void;
  testID: string;
}

/** A tile that leads to one of the maker's pages. */
export function ShortcutButton({ icon, label, onPress, testID }: Props) {
  const { text, iconMuted } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const width = { flexBasis: LABEL_ROOM * fontScaleUpTo(2) };
  return (
    <Touchable accessibilityLabel={label} onPress={onPress} style={[styles.tile, width]} testID={testID}>
      <VelmarinIcon name={icon} size={24} color={text} />
      <Text style={styles.label}>{label}</Text>
      <VelmarinIcon name={Icon.ChevronRight} size={24} color={iconMuted} />
    </Touchable>
  );
}

/**
 * flexGrow lets a tile that is alone on its line fill it. The height is only a minimum, so a label
 * of several lines can stretch the tile.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    tile: {
      flexGrow: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      minHeight: 56,
      paddingVertical: 12,
      paddingLeft: 14,
      paddingRight: 8,
      backgroundColor: colors.s3,
      outlineOffset: -3,
    },
    label: { flex: 1, color: colors.text, fontFamily: fontFamily.bold, fontSize: 15, lineHeight: 20 },
  });
