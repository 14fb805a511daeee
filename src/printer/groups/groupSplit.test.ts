/*
 * Splits one fixed set of switches and groups when the module loads, then checks the order of the
 * result and the checkbox of each group.
 */
import { groupCheckState, splitByGroup } from './groupSplit';

const LABELS: Record<string, string> = { A: 'Zebra', B: 'otter', C: 'Otter', D: 'Otter' };

/**
 * C counts once though group 2 names it twice. The serial "gone" has no switch, so it is left out,
 * and Attic, left with no members, goes too.
 */
const split = splitByGroup(
  { printers: { A: true, B: false, C: true, D: true, E: false } },
  [
    { id: '2', name: 'Lab', printers: ['A', 'C', 'gone', 'C'] },
    { id: '1', name: 'Lab', printers: ['A', 'B'] },
    { id: '3', name: 'Attic', printers: ['gone'] },
    { id: '4', name: 'Empty' },
  ],
  (serial) => LABELS[serial] ?? serial,
);

// Both groups are called Lab, so their ids decide the order.
it('lists a printer under each of its groups, by label, and the others by themselves', () => {
  expect(split.groups.map(({ id, members }) => [id, members.map(({ serial }) => serial)])).toEqual([
    ['1', ['B', 'A']],
    ['2', ['C', 'A']],
  ]);
  expect(split.ungrouped).toEqual([
    { serial: 'E', enabled: false },
    { serial: 'D', enabled: true },
  ]);
});

// Group 1 has one of its two printers switched on, hence the dash; group 2 has both.
it('ticks a group with all of its printers, and gives it a dash with some', () => {
  expect(split.groups.map(groupCheckState)).toEqual([
    { checked: true, indeterminate: true },
    { checked: true, indeterminate: false },
  ]);
});
