import { View, type StyleProp, type TextStyle } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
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
  showSeparator?: boolean;
  /** By default a row that leads somewhere has one, and a dangerous row has none. */
  showChevron?: boolean;
  /** Does not dim while pressed. */
  silent?: boolean;
  testID?: string;
}

export function SettingsRow({
  label,
  value,
  valueStyle,
  onPress,
  dangerous = false,
  muted = false,
  showSeparator = true,
  showChevron = Boolean(onPress) && !dangerous,
  silent = false,
  testID,
}: SettingsRowProps) {
  const { textSecondary } = useThemeColors();
  const styles = useThemedStyles(createSettingsRowStyles);
  const rowStyle = [styles.row, styles.filled, styles.tallPadding];

  const content = (
    <>
      <View style={styles.line}>
        <SettingsRowTexts
          label={label}
          value={value}
          labelStyle={[dangerous && styles.dangerousLabel, muted && styles.mutedLabel]}
          valueStyle={valueStyle}
        />
        {showChevron && <VelmarinIcon name={Icon.ChevronRight} size={24} color={textSecondary} />}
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
  return (
    <Touchable
      accessibilityLabel={value ? `${label}, ${value}` : label}
      onPress={onPress}
      pressedOpacity={silent ? 1 : undefined}
      style={rowStyle}
      testID={testID}
    >
      {content}
    </Touchable>
  );
}
