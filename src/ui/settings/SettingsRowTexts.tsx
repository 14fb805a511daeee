import { Text, View, type StyleProp, type TextStyle } from 'react-native';

import { isFontLarge, lineLimit } from '../largeFont';
import { createSettingsRowStyles } from './settingsRowStyles';
import { useThemedStyles } from '../theme/themeStore';

interface Props {
  label: string;
  value?: string;
  labelStyle?: StyleProp<TextStyle>;
  valueStyle?: StyleProp<TextStyle>;
}

/** A row's label with its value at the right end, or below it in a large font. */
export function SettingsRowTexts({ label, value, labelStyle, valueStyle }: Props) {
  const styles = useThemedStyles(createSettingsRowStyles);
  const isStacked = isFontLarge();
  return (
    <View style={isStacked ? styles.stackedTexts : styles.texts}>
      <Text numberOfLines={lineLimit(1)} style={[styles.label, isStacked && styles.stackedText, labelStyle]}>
        {label}
      </Text>
      {value === undefined ? null : (
        <Text numberOfLines={lineLimit(1)} style={[styles.value, isStacked && styles.stackedText, valueStyle]}>
          {value}
        </Text>
      )}
    </View>
  );
}
