import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { ButtonGroup, useGroupCorners } from '../ButtonGroup';
import { Spinner } from '../Spinner';
import type { ThemeColors } from '../theme/colors';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { fontFamily } from '../theme/tokens';
import { Touchable } from '../Touchable';
import { usePopupStyles } from './popupStyles';

/** The buttons are 42 high, a finger needs 44. */
const HIT_SLOP = { top: 1, bottom: 1 };

/** The box at the end of a dialog, with its one or two answers. */
export function DialogButtons({ children }: { children: ReactNode }) {
  const { items } = usePopupStyles();
  return <ButtonGroup style={items}>{children}</ButtonGroup>;
}

interface DialogButtonProps {
  label: string;
  onPress: () => void;
  /** Colour of the label; the theme's text colour when absent. */
  color?: string;
  disabled?: boolean;
  /** Shows a spinner in place of the label and takes no presses. */
  loading?: boolean;
  testID?: string;
}

/** An answer in a dialog, or the button of a notice that fills the screen. */
export function DialogButton({ label, onPress, color, disabled = false, loading = false, testID }: DialogButtonProps) {
  const { text } = useThemeColors();
  const styles = useThemedStyles(createStyles);
  const corners = useGroupCorners(9, 4);
  const labelColor = color ?? text;
  return (
    <Touchable
      effect="acts"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled || loading}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={[styles.button, corners, disabled && !loading && styles.disabled]}
      testID={testID}
    >
      <Text style={[styles.label, { color: labelColor }, loading && styles.hidden]}>{label}</Text>
      {loading && <Spinner size="small" color={labelColor} style={StyleSheet.absoluteFill} />}
    </Touchable>
  );
}

const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    button: {
      flexGrow: 1,
      alignSelf: 'stretch',
      minHeight: 42,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.s3,
      borderWidth: 1,
      borderColor: colors.s5,
      padding: 8,
    },
    disabled: { opacity: 0.5 },
    // the spinner takes the label's place, not its size: no button may move under the finger
    hidden: { opacity: 0 },
    label: { fontFamily: fontFamily.regular, fontSize: 16, lineHeight: 24, textAlign: 'center' },
  });
