import { timeBuckets } from './eventSections';

const at = (day: number, hours = 0, minutes = 0, seconds = 0) =>
  new Date(2026, 4, day, hours, minutes, seconds).toISOString();

// a Wednesday
const NOW = new Date(2026, 4, 13, 9, 0);

it.each([
  [at(14), 'today'],
  [at(13), 'today'],
  [at(12, 23, 59, 59), 'yesterday'],
  [at(10), 'thisWeek'],
  [at(9, 23, 59, 59), 'lastWeek'],
  [at(2, 23, 59, 59), 'last30Days'],
  ['2026-01-01T00:00:00Z', 'older'],
  ['soon', 'older'],
])('%s belongs to %s', (createdAt, bucket) => {
  expect(timeBuckets(NOW)(createdAt)).toBe(bucket);
});

it('has no days of this week beside yesterday on a Monday', () => {
  expect(timeBuckets(new Date(2026, 4, 11, 9, 0))(at(9, 23, 0))).toBe('lastWeek');
});
