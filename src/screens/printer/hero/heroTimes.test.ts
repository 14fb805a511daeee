/*
 * Checks the expected end of a print against a fixed clock, and the minute in which a wavering
 * time is shown.
 */
import { expectedTimes, steadyMinute } from './heroTimes';

const MINUTE_MS = 60_000;
const HEARD_AT = new Date(2026, 4, 12, 14, 30);
const AFTER_TEN_MINUTES = HEARD_AT.getTime() + 10 * MINUTE_MS;

// Minutes left when last heard, then minutes left ten minutes later: 60 becomes 50, and 5 becomes
// -5 because the end does not move.
it.each([
  ['a silent print goes on', 'printing', 60, 50],
  ['also one whose printer is out of reach', 'offline', 60, 50],
  ['its end stays when it has passed', 'printing', 5, -5],
  ['a paused one has none', 'paused', 60, null],
  ['an unknown time has no end', 'printing', null, null],
] as const)('%s', (_case, state, reportedMinutes, minutes) => {
  // `&&` lets null through, so an unknown time is not turned into 0.
  const remainingMs = reportedMinutes && reportedMinutes * MINUTE_MS;
  const { end } = expectedTimes(
    { mode: 'printing', state, isHalted: state === 'paused', remainingMs },
    HEARD_AT,
    AFTER_TEN_MINUTES,
  );
  expect(end && end - AFTER_TEN_MINUTES).toBe(minutes && minutes * MINUTE_MS);
});

// The shown minute holds from 5 s before its start until just under 5 s after its end.
it.each([
  [10 * MINUTE_MS + 1, null, 10],
  [11 * MINUTE_MS + 2_000, 10, 10],
  [10 * MINUTE_MS - 2_000, 10, 10],
  [11 * MINUTE_MS + 5_000, 10, 11],
  [10 * MINUTE_MS - 5_001, 10, 9],
])('shows the time %p after %p in minute %p', (time, shownMinute, minute) => {
  expect(steadyMinute(time, shownMinute && shownMinute * MINUTE_MS)).toBe(minute * MINUTE_MS);
});
