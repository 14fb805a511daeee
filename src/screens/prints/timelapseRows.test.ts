/*
 * Checks how prints become film rows, how the rows are filtered, and how they are put into periods
 * and sorted. The dates are built in local time with a fixed `now`, as the periods are cut at
 * local midnight, so the results depend on neither the time zone's offset nor the day of the run.
 */
import { timestampFromMs } from '@bufbuild/protobuf/wkt';

import { makeJob, makePrint } from '../../printer/model/makers';
import { PrintStatusType } from '../../protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { buildSections, filterRows, fromNatsHistory, getBucket, type TimelapseRow } from './timelapseRows';

/**
 * An empty bucket makes a reference that cannot be opened, which the first test uses.
 */
const film = (bucket = 'media') => ({
  reference: { bucket, name: 'film.mp4' },
  kind: { case: 'kindVideo' as const, value: {} },
});
/**
 * A set of `never` fits wherever a set of outcomes is asked for, and being empty it filters
 * nothing.
 */
const NONE = new Set<never>();
const DAY_MS = 86_400_000;

/**
 * Goes through the real conversion, so that a row has all its fields, and then lays the wanted
 * ones over it. The print needs its guid and its film here, or the conversion would give null.
 */
function makeRow(row: Partial<TimelapseRow>): TimelapseRow {
  const item = makePrint({ guid: 'run', assets: [film()], status: PrintStatusType.FINISHED });
  return { ...fromNatsHistory({ item, job: makeJob() })!, ...row };
}

it('takes prints with a film that can be opened', () => {
  const job = makeJob({ guid: 'job' });
  const from = (print: Parameters<typeof makePrint>[0]) => fromNatsHistory({ item: makePrint(print), job });
  expect(from({ guid: 'run', assets: [film()] })).toMatchObject({ guid: 'run', jobGuid: 'job' });
  expect(from({ guid: 'run', assets: [] })).toBeNull();
  expect(from({ guid: 'run', assets: [film('')] })).toBeNull();
  expect(from({ guid: '', assets: [film()] })).toBeNull();
});

it('takes the next best where something is unknown, also for a date of zero', () => {
  const zero = timestampFromMs(0);
  // Zeros stand for unknown in the estimate as in the date: the job's 90 is taken over 0, and the
  // start at 5000 over an end at 0.
  const item = makePrint({
    assets: [film()],
    printTimeElapsedMs: 0,
    totalPrintTimeEstimatedMs: 0,
    printFinishedDate: zero,
    printStartDate: timestampFromMs(5000),
  });
  const job = makeJob({ name: '', userCustomLabel: 'Try 2', totalPrintTimeEstimatedMs: 90 });
  expect(fromNatsHistory({ item, job })).toMatchObject({ name: 'Try 2', estimatedMs: 90, dateMs: 5000 });
  // Now both dates are zero, and the row falls through to 0, the mark of an undated film.
  item.printStartDate = zero;
  expect(fromNatsHistory({ item, job })?.dateMs).toBe(0);
});

it('finds a part of the name in any case, among the wanted outcomes and the own prints', () => {
  const rows = [
    makeRow({ name: 'Garden OWL', outcome: 'successful', ownerUsername: 'dana' }),
    makeRow({ name: 'owl', outcome: 'aborted', ownerUsername: 'Dana' }),
    makeRow({ name: '', outcome: null, ownerUsername: null }),
  ];
  // `toBe` asks for the very same array: blanks alone are no query, so nothing is copied.
  expect(filterRows(rows, '  ', NONE, null)).toBe(rows);
  expect(filterRows(rows, ' Owl ', NONE, null)).toEqual(rows.slice(0, 2));
  expect(filterRows(rows, '', new Set(['aborted', 'failed']), null)).toEqual([rows[1]]);
  // The owner is compared with regard to case, unlike the name: "Dana" is somebody other than
  // "dana".
  expect(filterRows(rows, '', NONE, 'dana')).toEqual([rows[0]]);
});

// Months count from 0, so 11 is December. Seen from Wednesday the 16th, the week began on Sunday
// the 13th and the last one on the 6th, and 30 days back is 16 November. A date in the future
// falls under today.
test.each([
  [new Date(2026, 11, 17), 'TODAY'],
  [new Date(2026, 11, 16), 'TODAY'],
  [new Date(2026, 11, 13), 'THIS_WEEK'],
  [new Date(2026, 11, 12, 23, 59), 'LAST_WEEK'],
  [new Date(2026, 11, 6), 'LAST_WEEK'],
  [new Date(2026, 10, 16), 'LAST_30_DAYS'],
  [new Date(2026, 10, 15, 23), 'OLDER'],
  [0, 'OLDER'],
])('%s belongs to %s on a Wednesday', (date, bucket) => {
  expect(getBucket(Number(date), new Date(2026, 11, 16, 15))).toBe(bucket);
});

it('turns the whole list round, and keeps the order of equal dates', () => {
  const now = new Date(2026, 11, 16, 15);
  const daysAgo = (days: number, name: string) => makeRow({ name, dateMs: now.getTime() - days * DAY_MS });
  // "a" and "b" have the same date, and must stay in this order in both directions, which a plain
  // reversal of the finished list would break.
  const rows = [daysAgo(40, 'old'), daysAgo(0, 'a'), daysAgo(0, 'b'), makeRow({ name: 'undated', dateMs: 0 })];
  const names = (sort: 'dateNewest' | 'dateOldest') =>
    buildSections(rows, sort, now).map(({ bucket, data }) => [bucket, ...data.map(({ name }) => name)]);
  expect(names('dateNewest')).toEqual([
    ['TODAY', 'a', 'b'],
    ['OLDER', 'old', 'undated'],
  ]);
  expect(names('dateOldest')).toEqual([
    ['OLDER', 'undated', 'old'],
    ['TODAY', 'a', 'b'],
  ]);
});
