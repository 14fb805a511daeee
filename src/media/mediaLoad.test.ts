/*
 * Feeds useMediaLoadTracking a series of signals under a fake clock and reads the collected
 * statistics for what it sent. The first render opens a load at START, and each later step is a
 * new render one second on. Counts show how many loads have ended, and the last properties how the
 * latest one did.
 */
import { renderHook } from '@testing-library/react-native';

import { AnalyticsEvent } from '../telemetry/analyticsEvents';
import { clearStats, getAnalyticsStats } from '../telemetry/stats';
import { type MediaLoadSignals, useMediaLoadTracking } from './mediaLoad';

const START = 1_000_000;
const WAITING: MediaLoadSignals = { active: true, sourceReady: false, shown: false, progress: null };
const context = { serial: 'CIEL-Heron', printerType: null, transport: 'nats' } as const;

const told = () => getAnalyticsStats().find(({ name }) => name === AnalyticsEvent.TimelapseLoad);

/** A film that is waited for; each step comes a second after the one before. */
async function follow(...steps: Partial<MediaLoadSignals>[]) {
  const { rerender, unmount } = await renderHook(
    (signals: MediaLoadSignals) => useMediaLoadTracking(AnalyticsEvent.TimelapseLoad, context, signals),
    { initialProps: WAITING },
  );
  for (const step of steps) {
    jest.advanceTimersByTime(1000);
    // Each step is laid over WAITING and not over the step before, so a signal lasts only if it is
    // repeated.
    await rerender({ ...WAITING, ...step });
  }
  return unmount;
}

beforeEach(() => {
  clearStats();
  jest.useFakeTimers({ now: START });
  jest.spyOn(console, 'log').mockImplementation(() => {});
});
afterEach(() => jest.useRealTimers());

it('tells once how a film came to the screen', async () => {
  // Begun before the load but not complete, so it counts as the load's own download. Its start is
  // moved up to the load's, which gives 0 for download_started_ms.
  const progress = { received: 5, total: 10, startedAt: START - 500, lastProgressAt: START };
  // The steps fall at 1000, 2000 and 3000 ms: ready at 2000, shown at 3000, so 1000 for the
  // display. The last step has no progress, yet the 10 bytes noted earlier remain.
  const leave = await follow({ progress }, { progress, sourceReady: true }, { sourceReady: true, shown: true });
  // The load has ended already, so leaving must not add a second event.
  await leave();
  expect(told()).toMatchObject({
    count: 1,
    lastProperties: {
      outcome: 'shown',
      duration_ms: 3000,
      cache_hit: false,
      bytes: 10,
      download_started_ms: 0,
      source_ready_ms: 2000,
      display_ms: 1000,
    },
  });
});

it('a download that had ended before is a film that was there', async () => {
  const progress = { received: 10, total: 10, startedAt: START - 500, lastProgressAt: START - 100 };
  await follow({ progress, sourceReady: true, shown: true });
  expect(told()?.lastProperties).toMatchObject({ cache_hit: true, bytes: null });
});

it('counts each time that somebody waits, and gives up, or sees it fail', async () => {
  // The first load is given up at once, the second fails, and failure wins over shown. Going
  // inactive then sends nothing more but clears the ended load, so the last step opens a third.
  const leave = await follow({ active: false }, {}, { failReason: 'fetch_failed', shown: true }, { active: false }, {});
  expect(told()).toMatchObject({ count: 2, lastProperties: { outcome: 'failed', fail_reason: 'fetch_failed' } });
  await leave();
  expect(told()).toMatchObject({ count: 3, lastProperties: { outcome: 'abandoned', end_reason: 'left_screen' } });
});
