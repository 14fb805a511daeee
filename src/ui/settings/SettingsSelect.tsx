/*
 * Joins a settings row to a `PopupSelect` that lists the options. A press on the row presents the
 * popup through the ref, and a pick comes back through `onSelect` to `onValueChange`. The
 * component stores neither the choice nor whether the list is open: the owner holds the first, the
 * popup the second.
 */
import { useRef } from 'react';
import { View } from 'react-native';

import { Icon, VelmarinIcon } from '../Icon';
import type { PopupHandle } from '../popup/PopupModal';
import { PopupSelect, type SelectOption } from '../popup/PopupSelect';
import { createSettingsRowStyles } from './settingsRowStyles';
import { SettingsRowTexts } from './SettingsRowTexts';
import { useThemeColors, useThemedStyles } from '../theme/themeStore';
import { Touchable } from '../Touchable';

interface SettingsSelectProps<Value extends string | number> {
  label: string;
  value: Value;
  options: readonly SelectOption<Value>[];
  /**
   * Without it the list still opens and closes, but a pick changes nothing.
   */
  onValueChange?: (value: Value) => void;
  showSeparator?: boolean;
  testID?: string;
}

/** A settings row that shows the current choice and opens the list of the others. */
export function SettingsSelect<Value extends string | number>({
  label,
  value,
  options,
  onValueChange,
  showSeparator = true,
  testID,
}: SettingsSelectProps<Value>) {
  // `PopupSelect` fills this with its handle; until then a press on the row does nothing.
  const popup = useRef<PopupHandle>(null);
  const { iconMuted } = useThemeColors();
  const styles = useThemedStyles(createSettingsRowStyles);
  // With the option { value: 'mm', label: 'Millimetres' }, the value 'mm' shows as "Millimetres".
  // A value that is not among the options shows as itself, which may be a number and is therefore
  // turned into a string for the row's text.
  const shownValue = options.find((option) => option.value === value)?.label ?? value;

  return (
    <>
      <Touchable
        accessibilityLabel={`${label}, ${shownValue}`}
        aria-haspopup="dialog"
        effect="acts"
        onPress={() => popup.current?.present()}
        style={[styles.row, styles.filled, styles.tallPadding]}
        testID={testID}
      >
        <View style={styles.line}>
          <SettingsRowTexts label={label} value={String(shownValue)} />
          <VelmarinIcon name={Icon.ChevronRight} size={20} color={iconMuted} />
        </View>
        {showSeparator && <View style={styles.separator} />}
      </Touchable>
      <PopupSelect
        modalRef={popup}
        title={label}
        value={value}
        options={options}
        onSelect={(chosen) => onValueChange?.(chosen)}
      />
    </>
  );
}
