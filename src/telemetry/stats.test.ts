/*
 * Checks the counters for calls, broadcasts and analytics events together with the functions that
 * format them. The counters live at module level and are shared by the tests, so they are cleared
 * before each one. Fake time starts at 0 and is moved by hand, which makes timestamps and
 * intervals exact numbers.
 */
import { getDebugLogs } from './appLog';
import { setDebugUser } from './debugUser';
import {
  clearStats,
  getAnalyticsStats,
  getHttpStats,
  getNatsStats,
  recordAnalyticsEvent,
  recordHttpCall,
  recordNatsMessage,
  subscribeStats,
} from './stats';
import { formatAnalyticsProperties, formatDuration, groupHttpStats, relativeTime } from './statsFormat';

const CALL = { method: 'GET', url: '/a', status: 200, durationMs: 100, ok: true };

beforeEach(() => {
  jest.useFakeTimers({ now: 0 });
  clearStats();
});

afterEach(() => jest.useRealTimers());

it('keeps the last hundred calls, newest first, and goes on numbering after a clear', () => {
  // Runs 101 times, one more than the ring holds, so the first call has to drop out.
  for (let call = 0; call <= 100; call += 1) {
    recordHttpCall(CALL);
  }
  const calls = getHttpStats();
  // Ids are compared with the newest one because clearing does not set the numbering back.
  const newest = calls[0]?.id ?? 0;
  expect(calls).toHaveLength(100);
  expect(calls.at(-1)?.id).toBe(newest - 99);
  // Without a new recording, a second read must return the very same array.
  expect(getHttpStats()).toBe(calls);

  const listener = jest.fn();
  const leave = subscribeStats(listener);
  clearStats();
  leave();
  // One clear empties three stores but notifies once.
  expect(listener).toHaveBeenCalledTimes(1);
  recordHttpCall(CALL);
  expect(getHttpStats().map(({ id }) => id)).toEqual([newest + 1]);
});

it('smooths the interval between broadcasts of a kind', () => {
  // The first message has no interval and gives 0, the second gives the plain 1000. The third
  // comes 2000 ms later: 0.7 * 1000 + 0.3 * 2000 = 1300.
  const intervals = [0, 1000, 3000].map((time) => {
    jest.setSystemTime(time);
    recordNatsMessage('status', 4);
    return getNatsStats()[0]?.avgIntervalMs;
  });
  // Recorded last, yet listed first, since the order is by name.
  recordNatsMessage('jobs', 1);
  expect(intervals).toEqual([0, 1000, 1300]);
  expect(getNatsStats().map(({ subject, count }) => [subject, count])).toEqual([
    ['jobs', 1],
    ['status', 3],
  ]);
});

it('shows the properties of the last event only', () => {
  recordAnalyticsEvent('a', { x: 1 });
  jest.setSystemTime(1);
  recordAnalyticsEvent('b');
  jest.setSystemTime(2);
  // This second `a` has no properties, so `x` from the first one must be gone.
  recordAnalyticsEvent('a');
  expect(getAnalyticsStats()).toEqual([
    { name: 'a', count: 2, lastTs: 2 },
    { name: 'b', count: 1, lastTs: 1 },
  ]);
});

it('groups calls by method, status and address', () => {
  recordHttpCall(CALL);
  jest.setSystemTime(5);
  // The mean of 100 and 301 is 200.5, which is rounded to 201. Both groups end at time 5, so the
  // 500 comes first because its call is the newer one in the list.
  recordHttpCall({ ...CALL, durationMs: 301 });
  recordHttpCall({ ...CALL, status: 500, ok: false });
  expect(groupHttpStats(getHttpStats())).toEqual([
    { method: 'GET', url: '/a', status: 500, count: 1, avgDurationMs: 100, lastTs: 5, ok: false },
    { method: 'GET', url: '/a', status: 200, count: 2, avgDurationMs: 201, lastTs: 5, ok: true },
  ]);
});

it.each([
  [59_900, '59s ago'],
  [60_000, '1m ago'],
  [3_599_000, '59m ago'],
  [3_600_000, '1h ago'],
])('calls %d ms %s', (now, text) => {
  jest.setSystemTime(now);
  expect(relativeTime(0)).toBe(text);
});

it('writes durations and properties short', () => {
  expect([999, 1000, 1500].map(formatDuration)).toEqual(['999ms', '1.0s', '1.5s']);
  // A list of plain values stays on one row, but a single object in it, as in `items`, gives every
  // item its own row.
  const properties = { ports: [7422, 443], bulk: true, comment: '', pair: { a: 1 }, items: [{ a: 1 }, 2], none: [] };
  expect(formatAnalyticsProperties(properties).map(({ key, value }) => `${key}=${value}`)).toEqual([
    'ports=7422, 443',
    'bulk=true',
    'comment=""',
    'pair.a=1',
    'items[0].a=1',
    'items[1]=2',
    'none=[]',
  ]);
  expect(formatAnalyticsProperties({})).toEqual([{ key: '', value: '{}' }]);
});

// Signing out and in again as 1 keeps the count, so the comparison must outlast the null in
// between.
it('forgets log and counters when another account signs in, not when one signs out', () => {
  setDebugUser({ id: 1 });
  recordAnalyticsEvent('a');
  setDebugUser(null);
  setDebugUser({ id: 1 });
  expect(getAnalyticsStats()).toHaveLength(1);
  setDebugUser({ id: 2 });
  expect([getAnalyticsStats(), getDebugLogs()]).toEqual([[], []]);
});
