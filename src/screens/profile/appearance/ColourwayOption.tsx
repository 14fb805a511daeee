/*
 * Draws one radio option: a framed sample passed in as children, with its name below. The parent
 * decides what is selected or locked and gets the press; the option keeps no state. A locked
 * option is disabled and carries a small badge over the corner of its frame.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { FittedText } from '../../../ui/FittedText';
import { isFontLarge } from '../../../ui/largeFont';
import type { ThemeColors } from '../../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../../ui/theme/themeStore';
import { fontFamily } from '../../../ui/theme/tokens';
import { Touchable } from '../../../ui/Touchable';
import { SvgLockFilled } from './SvgLockFilled';

interface ColourwayOptionProps {
  label: string;
  selected: boolean;
  /** The user owns no printer of this colourway. */
  locked: boolean;
  /** Colour of the frame around the chosen one. */
  frameColor: string;
  /**
   * Depends on the sample inside, so that the frame's corners run along with those of the sample.
   */
  frameRadius: number;
  onPress: () => void;
  testID: string;
  children: ReactNode;
}

/** One of the colourways: its sample in a frame, and its name. */
export function ColourwayOption({
  label,
  selected,
  locked,
  frameColor,
  frameRadius,
  onPress,
  testID,
  children,
}: ColourwayOptionProps) {
  const styles = useThemedStyles(createStyles);
  // Four options fit a line at 25% and two at 50%, which leaves a long name more room when the
  // font is large. The name may also take two lines and shrink to 0.7 of its size.
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityLabel={label}
      aria-checked={selected}
      aria-selected={selected}
      disabled={locked}
      onPress={onPress}
      style={[styles.option, { flexBasis: isFontLarge() ? '50%' : '25%' }]}
      testID={testID}
    >
      <View style={[styles.frame, { borderRadius: frameRadius }, selected && { borderColor: frameColor }]}>
        {children}
        {locked && <LockBadge />}
      </View>
      <FittedText lines={2} minimumScale={0.7} style={[styles.label, selected && styles.selectedLabel]}>
        {label}
      </FittedText>
    </Touchable>
  );
}

/**
 * Sits inside the frame and is placed against it. It takes no touches of its own.
 */
function LockBadge() {
  const { card } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  return (
    <View pointerEvents="none" style={styles.badge}>
      <SvgLockFilled color={card} />
    </View>
  );
}

/**
 * The frame has a transparent border from the start, so selecting an option only colours it and
 * nothing shifts. The badge's negative offsets push it out over the corner, and its border sets it
 * off from the sample.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    option: { alignItems: 'center', gap: 4, minHeight: 48, paddingVertical: 4, borderRadius: 12 },
    frame: { width: 58, padding: 2, borderWidth: 1, borderColor: 'transparent' },
    label: {
      maxWidth: '100%',
      paddingHorizontal: 2,
      color: colors.textSecondary,
      fontFamily: fontFamily.regular,
      fontSize: 12,
      lineHeight: 16,
      textAlign: 'center',
    },
    selectedLabel: { color: colors.text, fontFamily: fontFamily.medium },
    badge: {
      position: 'absolute',
      top: -6,
      right: -7,
      padding: 3,
      borderRadius: 11,
      borderWidth: 2,
      borderColor: colors.s3,
      backgroundColor: colors.text,
    },
  });
