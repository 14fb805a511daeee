/*
 * Draws a pill with a label and a downward chevron that reports presses to its caller. It neither
 * knows the filter nor opens anything itself: `onPress` does that, and `filtered` changes the
 * colours and the selected state.
 */
import { StyleSheet } from 'react-native';

import { FittedText } from './FittedText';
import { Icon, VelmarinIcon } from './Icon';
import type { ThemeColors } from './theme/colors';
import { useThemeColors, useThemedStyles } from './theme/themeStore';
import { cornerRadius, fontFamily } from './theme/tokens';
import { Touchable } from './Touchable';

export interface FilterTagProps {
  label: string;
  /** A filter is active: the colours turn round. */
  filtered?: boolean;
  /**
   * Matters only while no filter is active: the `filtered` style comes later in the list and fills
   * an outlined pill too.
   */
  variant?: 'filled' | 'outline';
  accessibilityHint?: string;
  onPress: () => void;
  testID?: string;
}

// the pill is 36 high, a finger needs 44
const HIT_SLOP = { top: 4, bottom: 4 };

/** Says how a list is sorted or filtered, and opens the tray that changes it. */
export function FilterTag({
  label,
  filtered = false,
  variant = 'filled',
  accessibilityHint,
  onPress,
  testID,
}: FilterTagProps) {
  const { text, background } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  // An active pill is filled with the theme's text colour, so label and chevron take the
  // background colour to stay readable on it.
  const color = filtered ? background : text;
  return (
    <Touchable
      accessibilityLabel={label}
      accessibilityHint={accessibilityHint}
      aria-selected={filtered}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={[styles.pill, variant === 'filled' && styles.filled, filtered && styles.filtered]}
      testID={testID}
    >
      <FittedText style={[styles.label, { color }]}>{label}</FittedText>
      <VelmarinIcon name={Icon.ChevronDown} size={24} color={color} />
    </Touchable>
  );
}

/**
 * Pill and label may both shrink, so in a narrow row a long label gives way and the chevron keeps
 * its size. With the slop of 4 above and below, the 36 of `minHeight` make 44 to touch.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    pill: {
      flexShrink: 1,
      minHeight: 36,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingLeft: 12,
      paddingRight: 6,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: cornerRadius.m,
    },
    filled: { backgroundColor: colors.s3 },
    filtered: { backgroundColor: colors.text, borderColor: colors.textSecondary },
    label: { flexShrink: 1, fontFamily: fontFamily.medium, fontSize: 14 },
  });
