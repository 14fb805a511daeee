/*
 * Draws a framed row for one or two buttons in the theme's colours. The row supplies border,
 * padding and gap, and the buttons share its width through `flex: 1`. The row does not look at its
 * children, so the owner tells each button its place. Both components take their styles from the
 * same factory.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ThemeColors } from '../theme/colors';
import { useThemedStyles } from '../theme/themeStore';
import { Touchable } from '../Touchable';

/**
 * Each value is also a key of the style sheet below, read as `styles[position]`, so a new place
 * needs an entry of the same name there.
 */
export type ActionPairPosition = 'left' | 'right' | 'only';

/** A framed track for one or two `ActionPairButton`s of equal width. */
export function ActionPairRow({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.frame}>
      <View style={styles.track}>{children}</View>
    </View>
  );
}

export interface ActionPairButtonProps {
  position: ActionPairPosition;
  onPress: () => void;
  disabled?: boolean;
  /** Needed when the content is only an icon. */
  accessibilityLabel?: string;
  /** Announced only: the content shows the selection. */
  accessibilitySelected?: boolean;
  testID?: string;
  children?: ReactNode;
}

export function ActionPairButton({
  position,
  onPress,
  disabled = false,
  accessibilityLabel,
  accessibilitySelected,
  testID,
  children,
}: ActionPairButtonProps) {
  const styles = useThemedStyles(createStyles);
  return (
    <Touchable
      accessibilityLabel={accessibilityLabel}
      aria-selected={accessibilitySelected}
      disabled={disabled}
      onPress={onPress}
      pressedOpacity={0.8}
      style={[styles.button, styles[position], disabled && styles.disabled]}
      testID={testID}
    >
      {children}
    </Touchable>
  );
}

/**
 * Corners are 9 at the outer ends and 4 where two buttons meet. In a frame 200 wide, borders of 1
 * and padding of 2 on both sides leave 194; the gap of 2 then leaves 96 for each of two buttons.
 * The height comes to 54: 48, plus 4 of padding and 2 of border.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    frame: { borderWidth: 1, borderColor: colors.border, borderRadius: 12, overflow: 'hidden' },
    track: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 2,
      padding: 2,
      backgroundColor: colors.backgroundElevated,
      borderRadius: 9,
    },
    button: {
      flex: 1,
      height: 48,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      paddingHorizontal: 8,
      borderWidth: 1,
      borderColor: colors.borderStrong,
      backgroundColor: colors.s3,
      shadowColor: colors.shadow,
      shadowOpacity: 0.2,
      shadowRadius: 2,
      shadowOffset: { width: 1, height: 1 },
      elevation: 2,
    },
    left: { borderTopLeftRadius: 9, borderBottomLeftRadius: 9, borderTopRightRadius: 4, borderBottomRightRadius: 4 },
    right: { borderTopLeftRadius: 4, borderBottomLeftRadius: 4, borderTopRightRadius: 9, borderBottomRightRadius: 9 },
    only: { borderRadius: 9 },
    disabled: { opacity: 0.5 },
  });
