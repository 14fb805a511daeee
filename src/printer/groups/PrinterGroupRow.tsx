/*
 * Draws a group as a header row with two separate touch areas: the checkbox switches all members,
 * the rest folds the list open or shut. Whether it is unfolded is the row's own state, while the
 * ticks come from the parent through `group` and change only by way of the callbacks. Unfolded, it
 * hands the members to PrinterCheckRow with the group's id, which makes them look like members and
 * tells the remove button which group is meant.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { formatInt } from '../../i18n/format';
import { Checkbox } from '../../ui/Checkbox';
import { Icon, VelmarinIcon } from '../../ui/Icon';
import { lineLimit } from '../../ui/largeFont';
import { createSettingsRowStyles } from '../../ui/settings/settingsRowStyles';
import type { ThemeColors } from '../../ui/theme/colors';
import { useThemeColors, useThemedStyles } from '../../ui/theme/themeStore';
import { fontFamily } from '../../ui/theme/tokens';
import { Touchable } from '../../ui/Touchable';
import { groupCheckState, type GroupEntry } from './groupSplit';
import { PrinterCheckRow } from './PrinterCheckRow';
import type { PrinterRemoveAction } from './PrinterRemoveButton';
import { useGrowingList } from './useGrowingList';

interface Props {
  group: GroupEntry;
  label: (serial: string) => string;
  /**
   * Gets only the wanted state; the caller adds the serials of the members.
   */
  onToggleGroup: (enabled: boolean) => void;
  onToggleMember: (serial: string, enabled: boolean) => void;
  remove?: PrinterRemoveAction;
  testIDPrefix: string;
  /**
   * True when nothing follows the group, so that no separator is drawn at the very end.
   */
  isLast?: boolean;
}

/** A group with a switch for all of its printers, which unfolds to show them. */
export function PrinterGroupRow({
  group,
  label,
  onToggleGroup,
  onToggleMember,
  remove,
  testIDPrefix,
  isLast = false,
}: Props) {
  const { iconMuted } = useThemeColors();
  const rowStyles = useThemedStyles(createSettingsRowStyles);
  const styles = useThemedStyles(createStyles);
  // Starts folded, and is forgotten when the row unmounts. The parent keys rows by group id, so
  // the state stays with its group when the order changes.
  const [isExpanded, setExpanded] = useState(false);
  // Both the tick and the next press follow from this pair. A mixed or unchecked group is switched
  // on as a whole; only a fully checked one is switched off.
  const { checked, indeterminate } = groupCheckState(group);
  // Counts all members, whether enabled or not, and is also read out as part of the header's
  // accessibility label.
  const count = formatInt(group.members.length);
  // The header's separator is also needed in the last group while it is unfolded, because its
  // members then follow.
  return (
    <>
      <View style={styles.row}>
        <Touchable
          accessibilityRole="checkbox"
          accessibilityLabel={group.name}
          aria-checked={indeterminate ? 'mixed' : checked}
          onPress={() => onToggleGroup(!checked || indeterminate)}
          pressedOpacity={1}
          style={styles.check}
          testID={`${testIDPrefix}-group-check-${group.id}`}
        >
          <Checkbox checked={checked} indeterminate={indeterminate} />
        </Touchable>
        <Touchable
          accessibilityLabel={`${group.name}, ${count}`}
          aria-expanded={isExpanded}
          onPress={() => setExpanded(!isExpanded)}
          style={styles.header}
          testID={`${testIDPrefix}-group-${group.id}`}
        >
          <Text numberOfLines={lineLimit(1)} style={[rowStyles.label, styles.name]}>
            {group.name}
          </Text>
          <VelmarinIcon name={Icon.Printer} size={16} color={iconMuted} />
          <Text style={styles.count}>{count}</Text>
          <VelmarinIcon name={isExpanded ? Icon.ChevronDown : Icon.ChevronRight} size={20} color={iconMuted} />
        </Touchable>
        {(isExpanded || !isLast) && <View style={rowStyles.separator} />}
      </View>
      {isExpanded && (
        <Members
          group={group}
          label={label}
          onToggle={onToggleMember}
          remove={remove}
          testIDPrefix={testIDPrefix}
          isLast={isLast}
        />
      )}
    </>
  );
}

interface MembersProps extends Pick<Props, 'label' | 'remove' | 'testIDPrefix' | 'isLast'> {
  group: GroupEntry;
  onToggle: Props['onToggleMember'];
}

/**
 * A component of its own, so that the growing list runs only while the group is unfolded and
 * starts anew each time it is opened.
 */
function Members({ group: { id, members }, label, onToggle, remove, testIDPrefix, isLast }: MembersProps) {
  const shown = useGrowingList(members);
  // In the last group the final member goes without a line: of 3 members, 0 and 1 have one and 2
  // does not. In any other group each member has one, as another group follows. The comparison
  // uses `members`, not `shown`, so the end of a partly shown list is not taken for the end of the
  // group.
  return shown.map(({ serial, enabled }, index) => (
    <PrinterCheckRow
      key={serial}
      serial={serial}
      enabled={enabled}
      label={label(serial)}
      onToggle={onToggle}
      groupId={id}
      remove={remove}
      showSeparator={!isLast || index < members.length - 1}
      testIDPrefix={testIDPrefix}
    />
  ));
}

/**
 * `stretch` makes both touch areas as high as the row, so a press above or below the checkbox
 * still hits it. The negative outline offset draws the focus ring inside the area, where the card
 * does not clip it.
 */
const createStyles = (colors: ThemeColors) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'stretch' },
    check: { minHeight: 50, justifyContent: 'center', paddingLeft: 16, paddingRight: 12, outlineOffset: -3 },
    header: {
      flex: 1,
      minWidth: 0,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingRight: 12,
      outlineOffset: -3,
    },
    name: { fontFamily: fontFamily.bold },
    count: { fontFamily: fontFamily.regular, fontSize: 14, color: colors.textSecondary },
  });
