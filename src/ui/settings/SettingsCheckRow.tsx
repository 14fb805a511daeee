/*
 * Draws a settings row that ends in a checkbox or a radio, with an optional icon and helper text.
 * The whole row takes the press; the control at its end only pictures `checked`. The row keeps no
 * state: it calls `onToggle`, and the mark changes when the owner passes a new `checked`.
 */
import { Text, View } from 'react-native';

import { Checkbox } from '../Checkbox';
import { type IconGlyph, VelmarinIcon } from '../Icon';
import { Radio } from '../Radio';
import { SettingsHelperText } from './SettingsHelperText';
import { createSettingsRowStyles } from './settingsRowStyles';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { Touchable } from '../Touchable';

interface SettingsCheckRowProps {
  label: string;
  checked: boolean;
  /** Runs on each press, also on a radio that is already chosen. */
  onToggle: () => void;
  /**
   * Also handed on as the accessibility role, so a new kind has to be a valid role name.
   */
  control?: 'checkbox' | 'radio';
  icon?: IconGlyph;
  /**
   * Appears under the label and is also the row's accessibility hint. Without it, the extra
   * `withHelper` style is left out too.
   */
  helperText?: string;
  showSeparator?: boolean;
  disabled?: boolean;
  testID?: string;
}

export function SettingsCheckRow({
  label,
  checked,
  onToggle,
  control = 'checkbox',
  icon,
  helperText,
  showSeparator = true,
  disabled = false,
  testID,
}: SettingsCheckRowProps) {
  const { text } = useThemeColors();
  const styles = useThemedStyles(createSettingsRowStyles);
  // Only a radio reports `aria-selected` besides `aria-checked`; a checkbox leaves it undefined.
  const isRadio = control === 'radio';

  return (
    <Touchable
      accessibilityRole={control}
      accessibilityLabel={label}
      accessibilityHint={helperText}
      aria-checked={checked}
      aria-selected={isRadio ? checked : undefined}
      disabled={disabled}
      onPress={onToggle}
      pressedOpacity={1}
      style={[styles.row, styles.tallPadding, helperText ? styles.withHelper : null]}
      testID={testID}
    >
      <View style={styles.line}>
        {icon ? <VelmarinIcon name={icon} size={20} color={text} /> : null}
        <Text style={[styles.label, disabled && styles.mutedLabel]}>{label}</Text>
        {isRadio ? (
          <Radio selected={checked} disabled={disabled} />
        ) : (
          <Checkbox checked={checked} disabled={disabled} />
        )}
      </View>
      {helperText ? <SettingsHelperText text={helperText} /> : null}
      {showSeparator && <View style={styles.separator} />}
    </Touchable>
  );
}
