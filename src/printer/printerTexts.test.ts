/*
 * Checks the time texts at their rounding edges and on unusable input, with the clock frozen at
 * NOW so that start times and ages come out the same in every run.
 */
import { i18n } from '../i18n/i18n';
import { ageInMinutes } from '../platform/clock';
import { formatRemaining, formatStartedAt, formatTimeAgo } from './printerTexts';

const NOW = new Date(2026, 4, 12, 14, 30);
const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

beforeEach(() => jest.useFakeTimers({ now: NOW }));
afterEach(() => jest.useRealTimers());

// Remaining time rounds to the nearest minute: 89,999 ms gives 1 and 90,000 ms gives 2.
it.each([
  [null, '0', '0'],
  [-HOUR_MS, '0', '0'],
  [NaN, '0', '0'],
  [1.5 * MINUTE_MS - 1, '0', '1'],
  [1.5 * MINUTE_MS, '0', '2'],
  [HOUR_MS, '1', '0'],
])('tells %p ms as %s h %s min', (remainingMs, hours, mins) => {
  expect(formatRemaining(remainingMs)).toEqual({ hours, mins });
});

// With 1 of 3 hours left, 2 have passed: 14:30 less 2 hours is 12:30 PM.
it.each([
  [HOUR_MS, 3 * HOUR_MS, '12:30 PM'],
  [HOUR_MS, HOUR_MS, '02:30 PM'],
  [2 * HOUR_MS, HOUR_MS, null],
  [null, HOUR_MS, null],
  [HOUR_MS, null, null],
])('with %p ms left of %p ms the print started at %s', (remainingMs, totalMs, startedAt) => {
  expect(formatStartedAt(remainingMs, totalMs)).toBe(startedAt);
});

// Ages round down: 119 minutes are still 1 hour.
it.each([
  [-MINUTE_MS, 'just now'],
  [59_999, 'just now'],
  [MINUTE_MS, '1m ago'],
  [60 * MINUTE_MS - 1, '59m ago'],
  [119 * MINUTE_MS, '1h ago'],
  [48 * HOUR_MS, '48h ago'],
])('calls what happened %p ms ago "%s"', (ageMs, text) => {
  expect(formatTimeAgo(ageInMinutes(NOW.getTime() - ageMs), i18n.t)).toBe(text);
});
