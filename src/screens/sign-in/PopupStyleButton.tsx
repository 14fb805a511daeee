/*
 * Gives a screen a full-width button with the look of a dialog's, whose label can give way to a
 * spinner. The label stays the accessibility name, so the button keeps its name while the spinner
 * shows.
 */
import { ActivityIndicator, StyleSheet, Text } from 'react-native';

import { POPUP_BUTTON_HIT_SLOP, usePopupStyles } from '../../ui/popup/popupStyles';
import { useThemeColors } from '../../ui/theme/themeStore';
import { Touchable } from '../../ui/Touchable';

interface PopupStyleButtonProps {
  label: string;
  onPress: () => void;
  /**
   * Separate from `loading`, which does not block presses by itself.
   */
  disabled: boolean;
  /** Shows a spinner in place of the label. */
  loading: boolean;
  testID: string;
}

/** The button of a dialog, standing on a screen of its own. */
export function PopupStyleButton({ label, onPress, disabled, loading, testID }: PopupStyleButtonProps) {
  const popup = usePopupStyles();
  const { text } = useThemeColors();
  return (
    <Touchable
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled}
      hitSlop={POPUP_BUTTON_HIT_SLOP}
      onPress={onPress}
      style={[popup.button, styles.button, disabled && styles.disabled]}
      testID={testID}
    >
      {loading ? <ActivityIndicator size="small" color={text} /> : <Text style={popup.buttonText}>{label}</Text>}
    </Touchable>
  );
}

/**
 * Comes after the popup's button style and so overrides its flex values: the height follows the
 * content, but is at least 42.
 */
const styles = StyleSheet.create({
  button: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', alignSelf: 'stretch', minHeight: 42 },
  disabled: { opacity: 0.5 },
});
