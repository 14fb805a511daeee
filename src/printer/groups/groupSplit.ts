import { compareNames } from '../../lib/compareNames';
import type { PrinterGroup } from '../../skyhub/groups';

/** A printer with the switch that the user sets for it. */
interface PrinterEntry {
  readonly serial: string;
  readonly enabled: boolean;
}

export interface GroupEntry {
  readonly id: string;
  readonly name: string;
  readonly members: readonly PrinterEntry[];
  readonly enabledCount: number;
}

export interface GroupSplit {
  readonly groups: readonly GroupEntry[];
  /** The printers that are in none of the groups. */
  readonly ungrouped: readonly PrinterEntry[];
}

/** Arranges the printers of a list of switches. One that is in several groups stands in each of them. */
export function splitByGroup(
  { printers }: { printers: Readonly<Record<string, boolean>> },
  groups: readonly PrinterGroup[],
  label: (serial: string) => string = (serial) => serial,
): GroupSplit {
  const known = new Map(Object.entries(printers));
  const inOrder = (serials: Iterable<string>): PrinterEntry[] =>
    [...serials]
      .flatMap((serial) => {
        const enabled = known.get(serial);
        return enabled === undefined ? [] : [{ serial, enabled, label: label(serial) }];
      })
      .sort((a, b) => compareNames(a.label, b.label) || compareNames(a.serial, b.serial))
      .map(({ serial, enabled }) => ({ serial, enabled }));

  const grouped = new Set(groups.flatMap((group) => group.printers ?? []));
  return {
    groups: groups
      .map(({ id, name = '', printers: serials }) => {
        const members = inOrder(new Set(serials));
        return { id, name, members, enabledCount: members.filter(({ enabled }) => enabled).length };
      })
      .filter(({ members }) => members.length > 0)
      .sort((a, b) => compareNames(a.name, b.name) || compareNames(a.id, b.id)),
    ungrouped: inOrder([...known.keys()].filter((serial) => !grouped.has(serial))),
  };
}

/** The checkbox of a whole group: a tick for all, a dash for some. */
export function groupCheckState({ members, enabledCount }: GroupEntry): { checked: boolean; indeterminate: boolean } {
  return { checked: enabledCount > 0, indeterminate: enabledCount > 0 && enabledCount < members.length };
}
