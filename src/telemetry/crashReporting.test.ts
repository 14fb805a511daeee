/*
 * Runs the real crash client with its transport replaced, and checks the envelopes it would send:
 * what is cut from them, whose data they carry and how reports are grouped. Each envelope is
 * copied into one list, which is emptied before each test, and sentItems picks items out of it by
 * type. Scopes and breadcrumbs of the client live on from test to test, so an event can carry
 * traces of earlier ones, and what a test sets may have to be taken back.
 */
import type { CrashClient, LoadCrashClient } from '../platform/crashClientTypes';
import { AnalyticsEvent } from './analyticsEvents';
import { natsLog, pushDebugLog } from './appLog';
import {
  clearSentryUser,
  mirrorAnalyticsEvent,
  Sentry,
  sentryLogAttributes,
  setSentryAnalyticsSessionId,
  setSentryPrinterScope,
  setSentryUser,
} from './crashReporting';
import { reportUserFacingFailure } from './failureReport';

jest.mock('../config', () => ({
  ...jest.requireActual('../config'),
  SENTRY_DSN: 'https://0123456789abcdef0123456789abcdef@crash.test/1',
}));

type Json = Record<string, unknown>;
/**
 * An envelope is a header and a list of items. Each item has a header of its own, whose type tells
 * what its payload is.
 */
type Envelope = readonly [Json, readonly (readonly [Json, unknown])[]];

/** What the client would have put on the wire. */
const mockPosted: Envelope[] = [];
/**
 * The transport reads this at each send, so a test can cut the network long after the client has
 * started.
 */
const mockNetwork = { isUp: true };

jest.mock('../platform/crashClient', () => {
  // The client starts timers that would keep the test process alive.
  jest.useFakeTimers({ advanceTimers: true, doNotFake: ['Date', 'performance'] });
  // The library itself stays real, so its own processing of events, spans and logs runs as in the
  // app, and just the last step is replaced.
  const library = jest.requireActual<CrashClient>('@sentry/react-native');
  const transport = () => ({
    send: (envelope: Envelope) => {
      if (!mockNetwork.isUp) return Promise.reject(new Error('Network request failed'));
      // The copy through JSON keeps what would be serialised, without undefined fields, and later
      // changes to the objects do not reach it.
      mockPosted.push(JSON.parse(JSON.stringify(envelope)) as Envelope);
      return Promise.resolve({});
    },
    flush: () => Promise.resolve(true),
  });
  // The transport is spread in last, so the options that the app passes stay in force except for
  // this one.
  const init: CrashClient['init'] = (options) => library.init({ ...options, transport });
  const loadCrashClient: LoadCrashClient = (onLoaded) => onLoaded({ ...library, init });
  return { ...jest.requireActual('../platform/crashClient'), loadCrashClient };
});

/**
 * The same module instance that the mock above wraps, so flush and the spans below act on the
 * client that the app's code started.
 */
const library = jest.requireActual<CrashClient>('@sentry/react-native');

async function sentItems(type: string): Promise<Json[]> {
  // The client holds some items back, log lines among them, to send them together. Without the
  // flush they could still be missing from the list.
  await library.flush();
  return mockPosted.flatMap(([, items]) => items.filter(([head]) => head.type === type).map((item) => item[1] as Json));
}

afterAll(() => jest.useRealTimers());

beforeEach(() => {
  mockPosted.length = 0;
});

describe('what leaves the phone', () => {
  // Each secret in this test is the word 'planted' with its own number, so one that gets through
  // also tells by which way it did.
  const SIGNED = 'https://media.test/print.jpg?X-Amz-Credential=K&X-Amz-Signature=planted1&x=1';

  it('holds no signed address, token, password or mail address, wherever they stood', async () => {
    const request = Object.assign(new Error(`GET ${SIGNED} failed for jo.doe+x@mail.test`), {
      config: { headers: { Authorization: 'Bearer planted2' } },
    });
    natsLog.warn('Connection failed:', request);
    jest.spyOn(console, 'warn').mockImplementation();
    console.warn('request failed', request);
    // Breadcrumbs travel with a later event, so they have to be there before the exception is
    // captured.
    Sentry.addBreadcrumb({ category: 'http', message: 'GET /stream?token=planted3', data: { status_code: 500 } });
    Sentry.addBreadcrumb({ category: 'http', data: { url: SIGNED, 'http.query': 'token=planted4' } });
    Sentry.captureException(request, {
      extra: { reply: '{"access_token":"planted5","kind":"x"}', password: 'planted6', deep: [{ at: SIGNED }] },
      contexts: { failure: { url: SIGNED, headers: { authorization: 'planted7' } } },
      tags: { link: 'velmarin-mobile://open?access_token=planted8' },
    });
    mirrorAnalyticsEvent(AnalyticsEvent.LiveCamVisit, { source: SIGNED, detail: { refresh_token: 'planted9' } });

    // With no active span the outer startSpan begins a trace part of its own and is sent as a
    // transaction, with the inner span inside it.
    library.withActiveSpan(null, () =>
      library.startSpan({ name: `load ${SIGNED}`, attributes: { 'http.url': SIGNED } }, () =>
        library.startSpan({ name: SIGNED, attributes: { 'http.query': 'policy=planted10' } }, () => undefined),
      ),
    );
    Sentry.captureFeedback({ message: `See ${SIGNED}. Write to jo@mail.test`, email: 'jo@mail.test' });

    // These counts keep the checks for absent text meaningful, as those would pass just as well if
    // nothing had been sent.
    expect(await sentItems('event')).toHaveLength(1);
    expect(await sentItems('transaction')).toHaveLength(1);
    expect(await sentItems('log')).toHaveLength(1);
    const text = JSON.stringify(mockPosted);
    expect(text).not.toContain('planted');
    expect(text).not.toContain('jo.doe');
    expect(text).toContain('https://media.test/print.jpg?[redacted]');
    // In feedback the mail address stays, in the message as well as in the contact field, while
    // the one in the error's text is cut. The signed address in the same message is still cut.
    expect(await sentItems('feedback')).toMatchObject([
      { contexts: { feedback: { message: expect.stringContaining('jo@mail.test'), contact_email: 'jo@mail.test' } } },
    ]);
  });

  it('tells whether the words of the user got away', async () => {
    await expect(Sentry.captureFeedback({ message: 'It hangs.' })).resolves.toBe(true);
    mockNetwork.isUp = false;
    await expect(Sentry.captureFeedback({ message: 'It hangs.' })).resolves.toBe(false);
    // Put back by hand, because beforeEach empties the list and leaves the network as it is.
    mockNetwork.isUp = true;
  });

  it('names the account and the printer on screen until they are gone', async () => {
    // Id 0 counts as an account and is sent as '0'. First and last name go into a context of their
    // own, beside the user.
    setSentryUser({ id: 0, username: 'jo', email: 'jo@mail.test', first_name: 'Jo', last_name: 'Doe' });
    setSentryPrinterScope({ serial: 'TC-1', type: 'CIEL-1', firmware: null, state: 'printing', source: 'nats' });
    Sentry.captureException(new Error('first'));
    clearSentryUser();
    setSentryPrinterScope(null);
    Sentry.captureException(new Error('second'));

    const [first, second] = await sentItems('event');
    expect(first).toMatchObject({
      user: { id: '0', username: 'jo', email: 'jo@mail.test' },
      contexts: { user_profile: { first_name: 'Jo', last_name: 'Doe' } },
      tags: { 'printer.serial': 'TC-1', 'printer.state': 'printing', 'printer.source': 'nats' },
    });
    expect(second?.contexts).not.toHaveProperty('user_profile');
    // The whole event is searched as text, so a serial or address left in a breadcrumb would be
    // found as well.
    expect(JSON.stringify(second)).not.toMatch(/TC-1|jo@mail/);
  });

  it("leaves the last account's trail out of the next one's reports", async () => {
    setSentryUser({ id: 1 });
    natsLog.log('seen by the first account');
    // Setting the same account again keeps its trail; the change to id 2 further down is what
    // drops it.
    setSentryUser({ id: 1 });
    Sentry.captureException(new Error('first'));
    setSentryUser({ id: 2 });
    Sentry.captureException(new Error('second'));

    const [first, second] = await sentItems('event');
    expect(JSON.stringify(first)).toContain('seen by the first account');
    expect(JSON.stringify(second)).not.toContain('seen by the first account');
  });
});

it('turns the lines of the realtime link into breadcrumbs, and no others', async () => {
  natsLog.warn('broker gone');
  // This tag merely begins with NATS, which is not enough to make a breadcrumb.
  pushDebugLog('warn', 'NATS-GATE', 'gate line');
  jest.spyOn(console, 'log').mockImplementation();
  console.log('a line for developers');
  Sentry.captureException(new Error('now'));

  const [event] = await sentItems('event');
  expect(event?.breadcrumbs).toContainEqual(
    expect.objectContaining({ category: 'nats', level: 'warning', message: 'broker gone' }),
  );
  expect(JSON.stringify(event)).not.toContain('gate line');
  // None of the three lines is sent as a log item. Mirrored analytics events are, as a later test
  // shows.
  expect(await sentItems('log')).toEqual([]);
});

it('notes with every navigation how much memory the app holds', async () => {
  // 50 * 2 ** 20 bytes come out as 50 MB. The allocated size is missing from these figures and is
  // reported as 0.
  const engine = { getInstrumentedStats: () => ({ js_heapSize: 50 * 2 ** 20, js_numGCs: 3 }) };
  const runtime = globalThis as { HermesInternal?: typeof engine };
  runtime.HermesInternal = engine;
  Sentry.addBreadcrumb({ category: 'navigation', data: { to: 'Home' } });
  // The figures are read when the breadcrumb is added, so the event has them although the engine
  // is gone before the capture.
  delete runtime.HermesInternal;
  Sentry.captureException(new Error('now'));

  const [event] = await sentItems('event');
  expect(event?.breadcrumbs).toContainEqual(
    expect.objectContaining({ data: { to: 'Home', js_heap_mb: 50, js_allocated_mb: 0, js_gcs: 3 } }),
  );
});

it('mirrors a lost connection as a log line and a warning of its own group', async () => {
  setSentryAnalyticsSessionId(77);
  mirrorAnalyticsEvent(AnalyticsEvent.RealtimeConnectionLost, { kind: 'timeout', attempts: 3, broker_host: null });
  // The vote is there as a contrast: the lists below hold one log line and one warning, both for
  // the lost connection.
  mirrorAnalyticsEvent(AnalyticsEvent.PrintVote, { vote: 'SUCCESS' });

  // Log lines share one item, whose payload holds them under items, whereas the payload of an
  // event item is the event itself.
  const [logs] = (await sentItems('log')) as { items: Json[] }[];
  expect(logs?.items).toMatchObject([
    {
      level: 'info',
      body: 'Realtime Connection Lost',
      attributes: { kind: { value: 'timeout' }, attempts: { value: 3 }, amplitude_session_id: { value: '77' } },
    },
  ]);
  expect(await sentItems('event')).toMatchObject([
    {
      level: 'warning',
      fingerprint: ['Realtime Connection Lost'],
      exception: { values: [{ type: 'AnalyticsEvent', value: 'Realtime Connection Lost' }] },
      extra: { kind: 'timeout', attempts: 3 },
      tags: { amplitude_session_id: '77' },
    },
  ]);
});

it('keeps of event properties what a log line can hold', () => {
  // What counts is whether a log line can hold the value, not whether it is truthy: null and NaN
  // go, while false, 0 and the empty string stay. Objects and arrays become JSON text.
  const properties = { a: null, b: NaN, c: { d: 1 }, e: false, f: 0, g: undefined, h: '', i: [1] };
  expect(sentryLogAttributes(properties)).toEqual({ c: '{"d":1}', e: false, f: 0, h: '', i: '[1]' });
});

describe('a failure that the user met', () => {
  it('is grouped by area, operation and cause', async () => {
    // No error is passed, so the report gets one of type UserFacingFailure, with a message built
    // from area, operation and cause.
    reportUserFacingFailure({
      area: 'rest',
      op: 'load-printers',
      cause: 'network',
      level: 'warning',
      surface: 'inline',
    });

    // The event takes the level that the caller gave, while the breadcrumb beside it has level
    // 'error'.
    expect(await sentItems('event')).toMatchObject([
      {
        level: 'warning',
        fingerprint: ['ui-failure', 'rest', 'load-printers', 'network'],
        exception: { values: [{ type: 'UserFacingFailure', value: 'rest load-printers failed: network' }] },
        tags: { 'failure.area': 'rest', 'failure.surface': 'inline' },
        contexts: { failure: { area: 'rest', op: 'load-printers', cause: 'network', surface: 'inline' } },
        breadcrumbs: expect.arrayContaining([expect.objectContaining({ category: 'ui-failure', level: 'error' })]),
      },
    ]);
  });

  it('reports the error that was caught, and lets its sender decide over tags and grouping', async () => {
    // Without a level the event is an 'error'. The given tag and fingerprint take precedence, so
    // the tag says 'disk' while the context, to which phase is added, still has 'writeFailed' as
    // its cause.
    reportUserFacingFailure({
      area: 'media',
      op: 'save',
      cause: 'writeFailed',
      error: new RangeError('disk full'),
      tags: { 'failure.cause': 'disk' },
      context: { phase: 'write' },
      fingerprint: ['media', 'save'],
    });

    expect(await sentItems('event')).toMatchObject([
      {
        level: 'error',
        fingerprint: ['media', 'save'],
        exception: { values: [{ type: 'RangeError', value: 'disk full' }] },
        tags: { 'failure.cause': 'disk' },
        contexts: { failure: { phase: 'write', cause: 'writeFailed' } },
      },
    ]);
  });
});
