import { remainingNow, steadyMinute } from './heroTimes';

const MINUTE_MS = 60_000;
const HEARD_AT = new Date(2026, 4, 12, 14, 30);
const AFTER_TEN_MINUTES = HEARD_AT.getTime() + 10 * MINUTE_MS;

it.each([
  ['a silent print goes on', 'printing', 'nats', 60, 50],
  ['also one whose printer is out of reach', 'offline', 'nats', 60, 50],
  ['and is not over before its time', 'printing', 'nats', 5, 0],
  ['a paused one stands still', 'paused', 'nats', 60, 60],
  ['the cloud tells the time as it is now', 'printing', 'skyhub', 60, 60],
  ['an unknown time stays unknown', 'printing', 'nats', null, null],
] as const)('%s', (_case, state, source, reportedMinutes, minutes) => {
  const remainingMs = reportedMinutes && reportedMinutes * MINUTE_MS;
  const print = { mode: 'printing', state, remainingMs } as const;
  expect(remainingNow(print, { source, lastUpdatedAt: HEARD_AT }, AFTER_TEN_MINUTES)).toBe(
    minutes && minutes * MINUTE_MS,
  );
});

it.each([
  [10 * MINUTE_MS + 1, null, 10],
  [11 * MINUTE_MS + 2_000, 10, 10],
  [10 * MINUTE_MS - 2_000, 10, 10],
  [11 * MINUTE_MS + 5_000, 10, 11],
  [10 * MINUTE_MS - 5_001, 10, 9],
])('shows the time %p after %p in minute %p', (time, shownMinute, minute) => {
  expect(steadyMinute(time, shownMinute && shownMinute * MINUTE_MS)).toBe(minute * MINUTE_MS);
});
