/*
 * Draws a settings row with a label and an optional value, either as plain text or as a button.
 * Both forms share the same content and row style, and `onPress` alone decides between them. A row
 * that leads somewhere carries a chevron, while a dangerous one goes without.
 */
import { View, type StyleProp, type TextStyle } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
import type { PressEffect } from '../taps';
import { createSettingsRowStyles } from './settingsRowStyles';
import { SettingsRowTexts } from './SettingsRowTexts';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { Touchable } from '../Touchable';

interface SettingsRowProps {
  label: string;
  value?: string;
  valueStyle?: StyleProp<TextStyle>;
  /** Without it the row is plain text that takes no touches. */
  onPress?: () => void;
  dangerous?: boolean;
  muted?: boolean;
  effect?: PressEffect;
  showSeparator?: boolean;
  testID?: string;
}

/**
 * The default of `effect` reads `dangerous`, so `dangerous` has to stand before it in the list:
 * defaults are worked out from left to right. A dangerous row gets 'acts', others 'leads', unless
 * the caller says otherwise.
 */
export function SettingsRow({
  label,
  value,
  valueStyle,
  onPress,
  dangerous = false,
  muted = false,
  effect = dangerous ? 'acts' : 'leads',
  showSeparator = true,
  testID,
}: SettingsRowProps) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createSettingsRowStyles);
  const rowStyle = [styles.row, styles.filled, styles.tallPadding];

  // When a row is both dangerous and muted, the muted style comes later and wins wherever the two
  // set the same property.
  const content = (
    <>
      <View style={styles.line}>
        <SettingsRowTexts
          label={label}
          value={value}
          labelStyle={[dangerous && styles.dangerousLabel, muted && styles.mutedLabel]}
          valueStyle={valueStyle}
        />
        {onPress && !dangerous && <VelmarinIcon name={Icon.ChevronRight} size={24} color={textSecondary} />}
      </View>
      {showSeparator && <View style={styles.separator} />}
    </>
  );

  if (!onPress) {
    return (
      <View style={rowStyle} testID={testID}>
        {content}
      </View>
    );
  }
  // The label given here joins both texts, such as "Units, Millimetres", so that a screen reader
  // reads the value with the name.
  return (
    <Touchable
      accessibilityLabel={value ? `${label}, ${value}` : label}
      effect={effect}
      onPress={onPress}
      style={rowStyle}
      testID={testID}
    >
      {content}
    </Touchable>
  );
}
