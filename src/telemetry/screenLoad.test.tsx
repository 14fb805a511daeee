/*
 * Drives screen loads, the app start and the login against a simulated clock and checks the events
 * that come out. Most tests open a load, update it as a render would, move the clock and read the
 * last recorded event from the statistics; the final group goes through the React hook instead.
 * The log and the statistics are emptied before each test, but pending triggers and journeys live
 * in module state and carry over, so a test must not leave one behind for the next.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState } from 'react-native';

import { beginRequest, resetRequestLog } from './requestLog';
import {
  cancelLoginJourney,
  finishJourneys,
  finishScreenLoad,
  openScreenLoad,
  type ScreenLoadOptions,
  setNextScreenLoadTrigger,
  startLoginJourney,
  updateScreenLoad,
  useScreenLoad,
} from './screenLoad';
import { clearStats, getAnalyticsStats } from './stats';

/**
 * The key is a prefix, so requests to '/events/' belong to this phase too.
 */
const EVENTS = { events: { kind: 'rest', key: '/events' } } as const;

function makeOptions(options: Partial<ScreenLoadOptions> = {}): ScreenLoadOptions {
  return { active: true, ready: false, cachedContent: false, phases: EVENTS, ...options };
}

/** How often the event was sent, and what it said last. */
function tracked(name: string) {
  // An event that was not sent since the statistics were cleared has no record, and is reported as
  // a count of zero.
  const stat = getAnalyticsStats().find((candidate) => candidate.name === name);
  return { count: stat?.count ?? 0, properties: stat?.lastProperties };
}

const lastLoad = () => tracked('screen_loaded').properties;

beforeEach(() => {
  // The simulated timers also replace Date.now, so advancing them moves the measured durations and
  // the settle and timeout timers together.
  jest.useFakeTimers({ now: 1_000_000 });
  resetRequestLog();
  clearStats();
});

afterEach(() => jest.useRealTimers());

// The order of these matters: the process starts once.
describe('the start of the app', () => {
  it('keeps a link for its screen however long the start takes, and ends with the first loaded screen', () => {
    setNextScreenLoadTrigger('link', ['notifications']);
    // This is far beyond the ten seconds a link normally lasts, but the cold start is still
    // pending, which keeps the link from expiring.
    jest.advanceTimersByTime(30_000);
    const printer = openScreenLoad('printer', 'navigation');
    const notifications = openScreenLoad('notifications', 'navigation');
    // The first load uses up the cold start even though the link is not meant for it; the link
    // stays for its own screen.
    expect([printer.trigger, notifications.trigger]).toEqual(['cold_start', 'link']);

    finishScreenLoad(printer, 'ready');
    // The first finished load has already closed the journey, so this one sends its own event but
    // no second app start.
    finishScreenLoad(notifications, 'ready');
    expect(tracked('app_started')).toMatchObject({ count: 1, properties: { landing: 'printer', outcome: 'ready' } });
  });

  it('is over only once', () => {
    // The previous test ended the only journey, so there is none left to report, whatever the
    // landing.
    finishJourneys('login', 'ready');
    expect(tracked('app_started').count).toBe(0);
  });
});

describe('a screen load', () => {
  it('ends with the last request of its phases, once the request log has been quiet', () => {
    const load = openScreenLoad('notifications', 'navigation');
    updateScreenLoad(load, makeOptions({ cachedContent: true }));
    jest.advanceTimersByTime(5);
    // The request begins at 5 ms and ends at 1420 ms, which gives the 1415 ms of its phase.
    const end = beginRequest('rest', '/events/');
    jest.advanceTimersByTime(415);
    // The screen is ready at 420 ms, but a request of its phase is still running, so the quiet
    // period cannot begin yet.
    updateScreenLoad(load, makeOptions({ ready: true, cachedContent: true }));
    jest.advanceTimersByTime(1000);
    end({ ok: true, bytes: 900 });
    jest.advanceTimersByTime(299);
    expect(load.ended).toBe(false);
    // The quiet period is over at 1720 ms, yet the duration is 1420: the load is dated back to the
    // later of readiness and the last matching end.
    jest.advanceTimersByTime(1);

    expect(lastLoad()).toEqual({
      screen: 'notifications',
      trigger: 'navigation',
      outcome: 'ready',
      fail_reason: null,
      duration_ms: 1420,
      cached_content_ms: 0,
      serial: null,
      printer_type: null,
      firmware_version: null,
      events_ms: 1415,
      events_requests: 1,
      events_failed: 0,
      events_slowest_ms: 1415,
      events_bytes: 900,
      events_cached: false,
    });
  });

  it('starts over when the screen takes its readiness back', () => {
    const load = openScreenLoad('printer', 'navigation');
    updateScreenLoad(load, makeOptions({ ready: true }));
    jest.advanceTimersByTime(200);
    // Losing readiness at 200 ms stops the quiet period that was running and forgets when the
    // screen became ready.
    updateScreenLoad(load, makeOptions());
    jest.advanceTimersByTime(800);
    expect(load.ended).toBe(false);
    updateScreenLoad(load, makeOptions({ ready: true, empty: true }));
    // Readiness returned at 1000 ms, so that is the duration, although the event goes out 300 ms
    // later.
    jest.advanceTimersByTime(300);
    expect(lastLoad()).toMatchObject({ outcome: 'empty', duration_ms: 1000 });
  });

  it('waits for phases that the screen names only after it was ready', () => {
    const end = beginRequest('media', 'download');
    const load = openScreenLoad('printer', 'navigation');
    updateScreenLoad(load, makeOptions({ ready: true }));
    // Changing the phases does not notify the log. The timer already set fires at 300 ms, finds
    // the media request running and goes back to waiting.
    updateScreenLoad(load, makeOptions({ ready: true, phases: { hero_media: { kind: 'media' } } }));
    jest.advanceTimersByTime(500);
    expect(load.ended).toBe(false);
    // The end at 500 ms starts a new quiet period; the load then closes at 800 ms with a duration
    // of 500.
    end({ ok: true });
    jest.advanceTimersByTime(300);
    expect(lastLoad()).toMatchObject({ outcome: 'ready', duration_ms: 500, hero_media_requests: 1 });
  });

  it('ends at once with the first failure, and only once', () => {
    const load = openScreenLoad('print_detail', 'navigation');
    const context = { serial: 'TC-1', printerType: 'CIEL-1', firmwareVersion: '1.2.3' };
    // A failure takes precedence over readiness, so the load ends here without any quiet period.
    updateScreenLoad(load, makeOptions({ failReason: 'not_found', ready: true, cachedContent: true, context }));
    updateScreenLoad(load, makeOptions({ ready: true }));
    finishScreenLoad(load, 'abandoned');
    // This passes the one-minute timeout as well, to show that ending a load leaves no timer that
    // could send a second event.
    jest.advanceTimersByTime(100_000);
    expect(tracked('screen_loaded')).toMatchObject({
      count: 1,
      properties: { outcome: 'failed', fail_reason: 'not_found', serial: 'TC-1', firmware_version: '1.2.3' },
    });
  });

  it('gives up after a minute', () => {
    updateScreenLoad(openScreenLoad('timelapses', 'navigation'), makeOptions());
    jest.advanceTimersByTime(60_000);
    // No request was made at all, so the phase counts as cached even though the load timed out.
    expect(lastLoad()).toMatchObject({ outcome: 'timeout', duration_ms: 60_000, events_cached: true });
  });
});

describe('what led to a screen', () => {
  it('is a link for ten seconds, and only for its own screens', () => {
    setNextScreenLoadTrigger('link', ['notifications']);
    // Exactly ten seconds is still in time, as a link expires only when it is older than that.
    jest.advanceTimersByTime(10_000);
    // A screen the link was not set for leaves it in place and falls back to its own trigger.
    expect(openScreenLoad('printer', 'navigation').trigger).toBe('navigation');
    expect(openScreenLoad('notifications', 'revisit').trigger).toBe('link');
    expect(openScreenLoad('notifications', 'revisit').trigger).toBe('revisit');

    setNextScreenLoadTrigger('printer_switch');
    // With no screens named, any screen would take this trigger, so it is the extra millisecond
    // alone that rules it out.
    jest.advanceTimersByTime(10_001);
    expect(openScreenLoad('printer', 'revisit').trigger).toBe('revisit');
  });
});

describe('a login', () => {
  it('lasts until the first loaded screen, counted from the last attempt', () => {
    startLoginJourney();
    jest.advanceTimersByTime(5000);
    // The second attempt replaces the first, so one event is sent and its 2000 ms leave out the
    // 5000 before.
    startLoginJourney();
    jest.advanceTimersByTime(2000);
    const load = openScreenLoad('printer', 'navigation');
    expect(load.trigger).toBe('login');
    finishScreenLoad(load, 'ready');
    expect(tracked('login_completed')).toMatchObject({
      count: 1,
      properties: { landing: 'printer', duration_ms: 2000 },
    });
  });

  it('that failed leaves nothing behind', () => {
    startLoginJourney();
    // Cancelling has to remove both the journey and the pending trigger; otherwise the next screen
    // would claim to follow a login.
    cancelLoginJourney();
    finishJourneys('login', 'ready');
    expect(openScreenLoad('printer', 'navigation').trigger).toBe('navigation');
    expect(tracked('login_completed').count).toBe(0);
  });
});

describe('a screen that measures itself', () => {
  async function mount(name: string, options: ScreenLoadOptions) {
    // The name and the options travel in one props object, so a rerender can change either of
    // them.
    const useMeasured = (props: { name: string; options: ScreenLoadOptions }) =>
      useScreenLoad(props.name, props.options);
    return renderHook(useMeasured, { initialProps: { name, options } });
  }

  it('is measured again only after it was left, or under another name', async () => {
    const { rerender, unmount } = await mount('jobs_queue', makeOptions({ ready: true }));
    jest.advanceTimersByTime(300);
    // The finished load is still held by the hook, which is why rendering again does not open
    // another one.
    await rerender({ name: 'jobs_queue', options: makeOptions({ ready: true }) });
    jest.advanceTimersByTime(1000);
    expect(tracked('screen_loaded').count).toBe(1);

    // The load of the queue has already ended, so leaving it sends nothing; a new load opens for
    // the history.
    await rerender({ name: 'jobs_history', options: makeOptions() });
    // The hook remembers the names it has opened, so coming back to the queue is a revisit.
    await rerender({ name: 'jobs_queue', options: makeOptions() });
    expect(lastLoad()).toMatchObject({ screen: 'jobs_history', outcome: 'abandoned', trigger: 'navigation' });

    await rerender({ name: 'jobs_queue', options: makeOptions({ active: false }) });
    expect(lastLoad()).toMatchObject({ screen: 'jobs_queue', outcome: 'abandoned', trigger: 'revisit' });
    await unmount();
    // The three events are the finished queue, the abandoned history and the abandoned second
    // queue; unmounting finds no load to end.
    expect(tracked('screen_loaded').count).toBe(3);
  });

  it('says when the app went to the background meanwhile', async () => {
    const listen = jest.spyOn(AppState, 'addEventListener');
    await mount('printer', makeOptions());
    // The spy was set before mounting, and the latest listener for this event is taken as the
    // hook's own.
    const [, changeAppState] = listen.mock.calls.filter(([event]) => event === 'change').at(-1) ?? [];
    await act(async () => changeAppState?.('background'));
    expect(lastLoad()).toMatchObject({ screen: 'printer', outcome: 'backgrounded' });
  });
});
