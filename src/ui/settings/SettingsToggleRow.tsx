import { Text, View } from 'react-native';

import { SettingsHelperText } from './SettingsHelperText';
import { createSettingsRowStyles } from './settingsRowStyles';
import { useThemedStyles } from '../theme/themeStore';
import { Toggle } from '../Toggle';

interface SettingsToggleRowProps {
  label: string;
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
  helperText?: string;
  showSeparator?: boolean;
  /** Carried by the toggle, which alone takes touches. */
  testID?: string;
}

export function SettingsToggleRow({
  label,
  value,
  onValueChange,
  disabled = false,
  helperText,
  showSeparator = true,
  testID,
}: SettingsToggleRowProps) {
  const styles = useThemedStyles(createSettingsRowStyles);
  return (
    <View style={[styles.row, styles.filled, styles.shortPadding, helperText ? styles.withHelper : null]}>
      <View style={styles.line}>
        <Text style={[styles.label, disabled && styles.mutedLabel]}>{label}</Text>
        <Toggle
          accessibilityLabel={label}
          value={value}
          onValueChange={onValueChange}
          disabled={disabled}
          testID={testID}
        />
      </View>
      {helperText ? <SettingsHelperText text={helperText} /> : null}
      {showSeparator && <View style={styles.separator} />}
    </View>
  );
}
