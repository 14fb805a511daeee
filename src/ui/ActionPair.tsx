/*
 * Draws a framed row of buttons that belong together. `ActionPairRow` supplies the frame and puts
 * its children into a `ButtonGroup`; `ActionPairButton` takes its corners from the hook of the
 * same module and leaves the handling of presses to `Touchable`. Both components get their styles
 * from one function of the theme colours, so their looks are changed in one place.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ButtonGroup, useGroupCorners } from './ButtonGroup';
import type { ThemeColors } from './theme/colors';
import { useThemedStyles } from './theme/themeStore';
import { Touchable } from './Touchable';

/** A framed track for one or two `ActionPairButton`s of equal width. */
export function ActionPairRow({ children }: { children: ReactNode }) {
  const styles = useThemedStyles(createStyles);
  return (
    <View style={styles.frame}>
      <ButtonGroup style={styles.track}>{children}</ButtonGroup>
    </View>
  );
}

interface ActionPairButtonProps {
  onPress: () => void;
  disabled?: boolean;
  /** At work on a press: it takes no other one, and keeps the focus. */
  busy?: boolean;
  /** Needed when the content is only an icon. */
  accessibilityLabel?: string;
  /** Announced only: the content shows the selection. */
  accessibilitySelected?: boolean;
  /**
   * Handed on to the `Touchable` itself, so a test finds the element that takes the press.
   */
  testID?: string;
  children?: ReactNode;
}

/**
 * `busy` and `disabled` both block presses and dim the button in the same way. The difference is
 * `aria-busy`, which follows `busy` alone, so a caller should not pass one for the other.
 */
export function ActionPairButton({
  onPress,
  disabled = false,
  busy = false,
  accessibilityLabel,
  accessibilitySelected,
  testID,
  children,
}: ActionPairButtonProps) {
  const styles = useThemedStyles(createStyles);
  // The corners are laid over `styles.button`, which sets no radius of its own.
  const corners = useGroupCorners(9, 4);
  return (
    <Touchable
      effect="acts"
      accessibilityLabel={accessibilityLabel}
      aria-selected={accessibilitySelected}
      aria-busy={busy}
      disabled={disabled || busy}
      onPress={onPress}
      pressedOpacity={0.8}
      style={[styles.button, corners, (disabled || busy) && styles.disabled]}
      testID={testID}
    >
      {children}
    </Touchable>
  );
}

/**
 * Stands outside the components, so both pass the same function on each render. `overflow:
 * 'hidden'` keeps the track's background within the rounded frame. The button needs both kinds of
 * shadow: `elevation` draws it on Android, the `shadow` fields on iOS. `minHeight` lets a button
 * grow with larger text, where a fixed height would cut it off.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    frame: { borderWidth: 1, borderColor: colors.border, borderRadius: 12, overflow: 'hidden' },
    track: { padding: 2, backgroundColor: colors.backgroundElevated, borderRadius: 9 },
    button: {
      flexGrow: 1,
      minHeight: 48,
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
    disabled: { opacity: 0.5 },
  });
