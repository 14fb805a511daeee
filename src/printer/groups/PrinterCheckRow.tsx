/*
 * Draws one printer of a checklist as a checkbox with its label, followed by the button for
 * removal and, if wanted, a separator. The row holds no state of its own: a press reports the
 * serial with the opposite of `enabled`, and the tick changes only when the parent passes the new
 * value. With a `groupId` it takes the look of a member, and the same id goes on to the remove
 * button.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { Checkbox } from '../../ui/Checkbox';
import { lineLimit } from '../../ui/largeFont';
import { createSettingsRowStyles } from '../../ui/settings/settingsRowStyles';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { type PrinterRemoveAction, PrinterRemoveButton } from './PrinterRemoveButton';

interface Props {
  serial: string;
  enabled: boolean;
  label: string;
  /**
   * Gets the serial as an argument, so a parent can hand the same function to all rows and `memo`
   * can skip those whose props did not change.
   */
  onToggle: (serial: string, enabled: boolean) => void;
  /** The group in whose list the row stands. */
  groupId?: string;
  remove?: PrinterRemoveAction;
  /**
   * Left to the parent, since a row cannot know what follows it.
   */
  showSeparator: boolean;
  /**
   * With the prefix `push` and the serial `A1`, the checkbox is found as `push-printer-A1` and the
   * button as `push-remove-A1`.
   */
  testIDPrefix: string;
}

/** A printer's switch in a checklist. Beside it, not in it, stands the button that takes the printer out of its group. */
export const PrinterCheckRow = memo(function PrinterCheckRow({
  serial,
  enabled,
  label,
  onToggle,
  groupId,
  remove,
  showSeparator,
  testIDPrefix,
}: Props) {
  const rowStyles = useThemedStyles(createSettingsRowStyles);
  const styles = useThemedStyles(createStyles);
  return (
    <View style={[styles.row, groupId !== undefined && styles.member]}>
      <Touchable
        accessibilityRole="checkbox"
        accessibilityLabel={label}
        aria-checked={enabled}
        onPress={() => onToggle(serial, !enabled)}
        pressedOpacity={1}
        style={[styles.check, groupId !== undefined && styles.memberCheck]}
        testID={`${testIDPrefix}-printer-${serial}`}
      >
        <Checkbox checked={enabled} />
        <Text numberOfLines={lineLimit(1)} style={[rowStyles.label, styles.label]}>
          {label}
        </Text>
      </Touchable>
      <PrinterRemoveButton
        serial={serial}
        groupId={groupId}
        remove={remove}
        testID={`${testIDPrefix}-remove-${serial}`}
      />
      {showSeparator && <View style={rowStyles.separator} />}
    </View>
  );
});

/**
 * `memberCheck` comes after `check` in the style array, so its left padding of 32 replaces the 16
 * and indents members. `flex: 1` with `minWidth: 0` lets a long label shrink instead of pushing
 * the remove button out of the row.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', paddingRight: 4 },
    member: { backgroundColor: colors.s4 },
    check: {
      flex: 1,
      minWidth: 0,
      minHeight: 50,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingLeft: 16,
      paddingRight: 8,
      // the card clips what lies outside it, a focus ring too
      outlineOffset: -3,
    },
    memberCheck: { paddingLeft: 32 },
    label: { fontFamily: fontFamily.bold },
  });
