/*
 * Lists the ungrouped printers first and the groups after them, or a text when there are neither.
 * Toggles go up to the parent, which owns the state and passes it back down in `split`.
 */
import { SettingsEmptyText } from '../../ui/settings/SettingsEmptyText';
import type { GroupSplit } from './groupSplit';
import { PrinterCheckRow } from './PrinterCheckRow';
import { PrinterGroupRow } from './PrinterGroupRow';
import type { PrinterRemoveAction } from './PrinterRemoveButton';
import { useGrowingList } from './useGrowingList';

interface PrinterGroupChecklistProps {
  split: GroupSplit;
  label: (serial: string) => string;
  onTogglePrinter: (serial: string, enabled: boolean) => void;
  /**
   * Gets the serials of all the group's members, also of those that already have the wanted state.
   */
  onToggleGroup: (serials: string[], enabled: boolean) => void;
  remove?: PrinterRemoveAction;
  emptyText: string;
  testIDPrefix: string;
}

/** Switches for printers one by one and for whole groups. It fills a `SettingsGroup`. */
export function PrinterGroupChecklist({
  split: { groups, ungrouped },
  label,
  onTogglePrinter,
  onToggleGroup,
  remove,
  emptyText,
  testIDPrefix,
}: PrinterGroupChecklistProps) {
  // Must stay above the early return, as hooks have to run in the same order at each render.
  const shown = useGrowingList(ungrouped);
  if (groups.length === 0 && ungrouped.length === 0) return <SettingsEmptyText text={emptyText} />;
  // Separators go by the length of the whole list, not of `shown`. With 3 ungrouped printers and
  // no group, rows 0 and 1 get a line and row 2 none; as soon as a group follows, row 2 gets one
  // too.
  return (
    <>
      {shown.map(({ serial, enabled }, index) => (
        <PrinterCheckRow
          key={serial}
          serial={serial}
          enabled={enabled}
          label={label(serial)}
          onToggle={onTogglePrinter}
          showSeparator={index < ungrouped.length - 1 || groups.length > 0}
          testIDPrefix={testIDPrefix}
        />
      ))}
      {groups.map((group, index) => (
        <PrinterGroupRow
          key={group.id}
          group={group}
          label={label}
          onToggleGroup={(enabled) =>
            onToggleGroup(
              group.members.map(({ serial }) => serial),
              enabled,
            )
          }
          onToggleMember={onTogglePrinter}
          remove={remove}
          testIDPrefix={testIDPrefix}
          isLast={index === groups.length - 1}
        />
      ))}
    </>
  );
}
