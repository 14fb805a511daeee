import { Text, View, type StyleProp, type TextStyle } from 'react-native';

import { useThemedStyles } from '../theme/themeStore';
import { createSettingsRowStyles } from './settingsRowStyles';

interface Props {
  label: string;
  value?: string;
  labelStyle?: StyleProp<TextStyle>;
  valueStyle?: StyleProp<TextStyle>;
}

/** A row's label with its value at the right end, or below it when one line is too short for both. */
export function SettingsRowTexts({ label, value, labelStyle, valueStyle }: Props) {
  const styles = useThemedStyles(createSettingsRowStyles);
  return (
    <View style={styles.texts}>
      <Text style={[styles.label, styles.naturalWidth, labelStyle]}>{label}</Text>
      {value === undefined ? null : <Text style={[styles.value, valueStyle]}>{value}</Text>}
    </View>
  );
}
