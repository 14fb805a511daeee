/*
 * Checks the helpers behind the drawer's list: how a printer is filed by status, whose print it
 * holds, when it was last used, and how the list is searched, sorted and filtered. Status entries
 * and printers are made by hand. Lists are boiled down to their serials, so "CBA" states at once
 * which printers came through and in what order.
 */
import { makePrinter, makePrintingStatus, makeRestPrinter, makeStatus } from '../../printer/model/makers';
import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import {
  buildPrinterFilterOptions,
  drawerIsPrintingMine,
  drawerLastUsedAt,
  drawerStatusCategory,
  EMPTY_PRINTER_FILTERS,
  pruneFilters,
  selectDrawerPrinters,
  statusHiddenPrinters,
} from './drawerList';
import { type DrawerStatusEntry, natsShownStatus, UNKNOWN_ENTRY } from './status/drawerStatusEntry';

// Only the broker's address is set here. The actual module supplies the other settings, which the
// imported code may read as well.
jest.mock('../../config', () => ({
  ...jest.requireActual<object>('../../config'),
  NATS_BROKER_URL: 'wss://broker',
}));

/**
 * The shown status is derived from the case's own status, so the two agree by default. The change
 * is spread last and can still override it.
 */
const entryOf = (change: Partial<DrawerStatusEntry>): DrawerStatusEntry => ({
  ...UNKNOWN_ENTRY,
  shown: natsShownStatus(change.status ?? null, null),
  ...change,
});
const printing = entryOf({ phase: 'live', status: makePrintingStatus() });
const finished = entryOf({ phase: 'live', status: makeStatus({ userFacingState: UserFacingState.FINISHED }) });
const cielo = makePrinter();
const oldNook = makePrinter({ machine_type_id: 'WREN-1-1', firmware_version: '0.1.0' });

// Null means not known yet, 'unknown' that there is nothing to wait for. The first and the last
// case both come without an entry, and only the printer makes the difference.
it.each([
  ['a printer that was not heard yet', cielo, undefined, null],
  ['one whose turn has not come', cielo, UNKNOWN_ENTRY, null],
  ['one that does not answer', cielo, entryOf({ phase: 'offline' }), 'offline'],
  ['one at work', cielo, printing, 'printing'],
  ['one that only REST knows', makeRestPrinter(), undefined, 'printing'],
  ['one that nobody knows', oldNook, undefined, 'unknown'],
])('files %s', (_case, printer, entry, category) => {
  expect(drawerStatusCategory(printer, entry)).toBe(category);
});

const owner = (jobGuid: string, username: string | null) => ({ jobOwner: { jobGuid, username } });

// Null leaves the question open, while false settles it. An owner counts only for the job that is
// being printed: one found for 'job-0' says nothing about 'job-1'. Names are compared with their
// case, so 'Dana' is not 'dana'. An empty job id from the history is an answer, a missing one is
// still awaited.
it.each([
  ['nothing is known', undefined, null],
  ['it is offline', entryOf({ phase: 'offline' }), false],
  ['it holds no print', entryOf({ phase: 'live', status: makeStatus() }), false],
  ['it prints for somebody', printing, null],
  ['it prints for the user', { ...printing, ...owner('job-1', 'dana') }, true],
  ['it prints for somebody else', { ...printing, ...owner('job-1', 'Dana') }, false],
  ['it printed for the user before', { ...printing, ...owner('job-0', 'dana') }, null],
  ['nobody is found', { ...printing, ownerMiss: 'job-1' }, false],
  ['its history is empty', { ...finished, finishedJobGuid: '' }, false],
  ['its history is awaited', finished, null],
])('tells whether a print is the own one when %s', (_case, entry, isMine) => {
  expect(drawerIsPrintingMine(cielo, entry, 'dana')).toBe(isMine);
});

const PRINTERS = [
  makePrinter({ serial: 'A', alias: 'Zebra', location: 'Attic' }),
  makePrinter({ serial: 'B', alias: 'otter', group: { id: '7', name: 'Lab' } }),
  makePrinter({ serial: 'C', alias: 'Heron', group: undefined, machine_type_id: 'CIMX-1-0' }),
];
const serials = (printers: readonly { serial: string }[]) => printers.map(({ serial }) => serial).join('');

// A blank query keeps all three by name: Heron, Otter remembered, Zebra. The other queries show
// that spaces around the text and its case are ignored, and that the location, the group, the
// model and a remembered alias are searched.
it.each([
  ['  ', 'CBA'],
  [' ATTIC', 'A'],
  ['lab', 'B'],
  ['cielo max', 'C'],
  ['remembered', 'B'],
  ['nothing', ''],
])('finds for "%s" the printers %s', (query, found) => {
  const aliases = { B: 'Otter remembered' };
  expect(serials(selectDrawerPrinters(PRINTERS, { query, aliases }))).toBe(found);
});

it('sorts by the last print, and by name where that is the same', () => {
  // A was used last and comes first. B and C tie at 2, so Heron goes before otter, which gives
  // "ACB".
  const lastUsedOf = ({ serial }: { serial: string }) => (serial === 'A' ? 5 : 2);
  expect(serials(selectDrawerPrinters(PRINTERS, { sort: 'lastUsed', lastUsedOf }))).toBe('ACB');
  // The unreadable creation time is passed over for the start of the print. Of the record's time
  // and the entry's, the later one counts, so a 7, just after the epoch, changes nothing.
  const run = { created_at: 'nonsense', print_started_at: '2026-05-01T10:00:00Z' };
  const used = makePrinter({ printer_status: { current_print_run: run } });
  expect(drawerLastUsedAt(used, UNKNOWN_ENTRY)).toBe(Date.parse(run.print_started_at));
  expect(drawerLastUsedAt(used, entryOf({ lastPrintAt: 7 }))).toBe(Date.parse(run.print_started_at));
  const now = Date.now();
  expect(drawerLastUsedAt(used, entryOf({ lastPrintAt: now }))).toBe(now);
});

it('keeps apart what a status filter hides for good and what it may still show', () => {
  // A is not ready but passes as the user's own, since one matching choice is enough. B has no
  // category yet and may still turn out to match, so it is reported as hidden. C is settled as
  // unknown and is left out of both lists.
  const categories = { A: 'printing', B: null, C: 'unknown' } as const;
  const criteria = {
    filters: { ...EMPTY_PRINTER_FILTERS, statuses: new Set(['ready', 'mine'] as const) },
    statusOf: ({ serial }: { serial: string }) => categories[serial as 'A' | 'B' | 'C'],
    mineOf: ({ serial }: { serial: string }) => serial === 'A',
  };
  expect(serials(selectDrawerPrinters(PRINTERS, criteria))).toBe('A');
  expect(serials(statusHiddenPrinters(PRINTERS, criteria))).toBe('B');
});

it('offers the groups by name, and forgets a chosen one that is gone', () => {
  // A's group comes from makePrinter, and C has none, which is offered last under the value
  // 'none'.
  const options = buildPrinterFilterOptions(PRINTERS);
  expect(options.groups).toEqual([
    { value: '7', label: 'Lab' },
    { value: 'group-1', label: 'Workshop' },
    { value: 'none', label: '' },
  ]);
  const kept = { ...EMPTY_PRINTER_FILTERS, groups: new Set(['7', 'none']) };
  // The very same object comes back when nothing has to go, so a caller can tell by identity that
  // the filters are unchanged.
  expect(pruneFilters(kept, options)).toBe(kept);
  const gone = { ...kept, groups: new Set(['7', 'gone']) };
  expect([...pruneFilters(gone, options).groups]).toEqual(['7']);
});
