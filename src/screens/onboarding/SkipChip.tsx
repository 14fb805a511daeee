/*
 * Draws the small bordered chip with a label and an arrow that lets the user skip. It keeps no
 * state: the caller gives the label and decides what a press does.
 */
import { StyleSheet, Text } from 'react-native';

import { Icon, VelmarinIcon } from '../../ui/Icon';
import { LINE_MAX_FONT_SCALE } from '../../ui/largeFont';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { cornerRadius, fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';

/**
 * At normal font size the chip is 29 high: a line of 21, paddings of 6 and borders of 2. The slop
 * of 8 above and below makes that 45 for the finger without taking room beside the title.
 */
const HIT_SLOP = { top: 8, right: 8, bottom: 8, left: 8 };

export function SkipChip({ label, onPress, testID }: { label: string; onPress: () => void; testID: string }) {
  const colors = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable hitSlop={HIT_SLOP} onPress={onPress} pressedOpacity={1} style={styles.chip} testID={testID}>
      <Text maxFontSizeMultiplier={LINE_MAX_FONT_SCALE} style={styles.label}>
        {label}
      </Text>
      <VelmarinIcon name={Icon.ChevronRight} size={14} color={colors.textSecondary} />
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 2,
      paddingVertical: 3,
      paddingLeft: 10,
      paddingRight: 6,
      borderWidth: 1,
      borderColor: colors.s3,
      borderRadius: cornerRadius.xs,
      backgroundColor: colors.card,
    },
    label: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21, color: colors.textSecondary },
  });
