/*
 * A pressable text in the accent colour that can give way to a spinner. The accessibility label
 * sits on the touchable itself, so the link keeps its name while the spinner replaces the text.
 */
import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { useThemeColors } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { Spinner } from '../../ui/Spinner';

// a line of text is 18 high, a finger needs 44
const HIT_SLOP = { top: 13, right: 8, bottom: 13, left: 8 };

interface TextLinkProps {
  label: string;
  onPress: () => void;
  bold?: boolean;
  /**
   * Not implied by `loading`: a caller that wants presses blocked while the spinner shows passes
   * both, as SessionUnavailableScreen does.
   */
  disabled?: boolean;
  /** Shows a spinner in place of the label. */
  loading?: boolean;
  /**
   * Goes to the touchable around the label, not to the text.
   */
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function TextLink({ label, onPress, bold, disabled, loading, style, testID }: TextLinkProps) {
  const { accent } = useThemeColors();
  return (
    <Touchable
      accessibilityRole="link"
      accessibilityLabel={label}
      aria-busy={loading}
      disabled={disabled}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={style}
      testID={testID}
    >
      {loading ? (
        <Spinner size="small" color={accent} />
      ) : (
        <Text style={[bold ? styles.bold : styles.regular, { color: accent }]}>{label}</Text>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  regular: { fontFamily: fontFamily.regular, fontSize: 14, lineHeight: 21, textAlign: 'center' },
  bold: { fontFamily: fontFamily.bold, fontSize: 14, letterSpacing: 0.21, textAlign: 'center' },
});
