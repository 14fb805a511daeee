/*
 * Tests the app's shared query client together with its persistence: how failures are classed and
 * reported, when cached data counts as old, and what is written to and read from storage. The
 * tests work on the real client and the storage module, and only the failure report is mocked. As
 * the client outlives each test, it is cleared in between. Tests of writing also depend on whether
 * persistence is stopped or resumed, so they set that themselves first.
 */
import { dehydrate, onlineManager } from '@tanstack/react-query';

import { HttpError } from '../lib/http';
import { storage } from '../platform/storage';
import { reportUserFacingFailure } from '../telemetry/failureReport';
import { onAppStateChange, queryClient } from './queryClient';
import {
  clearPersistedQueryCache,
  queryPersister,
  restoreQueryCache,
  resumeQueryPersistence,
  shouldPersist,
} from './queryPersistence';
import { classifyRestFailure } from './restFailure';
import { SessionInactiveError } from './restClient';
import { SessionChangedError } from './sessionGate';

jest.mock('../telemetry/failureReport', () => ({ reportUserFacingFailure: jest.fn() }));

const report = jest.mocked(reportUserFacingFailure);
const REQUEST = { url: '/skyhub/v1/my/printers/?detailed=True' };
const notFound = new HttpError(REQUEST, { status: 404 });

/**
 * A failure resolves to null, so that a test can go on and look at the report. `meta.failure`
 * supplies the `op` which the report is expected to carry.
 */
function load(queryFn: () => Promise<unknown>, queryKey = ['/skyhub/v1/my/printers/']) {
  const options = { queryKey, queryFn, meta: { failure: { op: 'load-printers' } } };
  return queryClient.fetchQuery(options).catch(() => null);
}

beforeEach(() => {
  queryClient.clear();
  report.mockClear();
  // A test may have moved the app to the background, and the client takes note of that.
  onAppStateChange('active');
});

afterAll(() => queryClient.clear());

// A 401 is kept apart from other client errors, and a 304 fits neither the client nor the server
// range.
it.each([
  ['a 404', notFound, 'client'],
  ['a 503', new HttpError(REQUEST, { status: 503 }), 'server'],
  ['a 401', new HttpError(REQUEST, { status: 401 }), 'unauthorised'],
  ['a 304', new HttpError(REQUEST, { status: 304 }), 'unknown'],
  ['a timeout', new HttpError(REQUEST, { code: 'timeout' }), 'network'],
  ['a request given up', new HttpError(REQUEST, { code: 'cancelled' }), 'cancelled'],
  ['a changed session', new SessionChangedError(), 'cancelled'],
  ['a request refused without a session', new SessionInactiveError(REQUEST.url), 'unknown'],
])('classes %s', (_name, error, cause) => {
  expect(classifyRestFailure(error)).toBe(cause);
});

it('reports a first load that failed, without the query of its address', async () => {
  await load(() => Promise.reject(notFound));
  expect(report.mock.calls).toEqual([
    [
      {
        area: 'rest',
        op: 'load-printers',
        surface: 'inline',
        cause: 'client',
        level: 'error',
        tags: { 'http.status_code': 404 },
        context: { status: 404, method: 'GET', path: '/skyhub/v1/my/printers/' },
      },
    ],
  ]);
});

it('reports neither a failed refetch behind data nor a query that the background cut off', async () => {
  // This leaves data under the key, so the next failure is one of a refetch, with something still
  // there to show.
  await load(async () => ['printer']);
  await load(() => Promise.reject(notFound));

  let fail = () => {};
  const cutOff = load(
    () =>
      new Promise((_resolve, reject) => {
        // Keeps the request open until the test ends it, so that the app can go away and return in
        // between.
        fail = () => reject(notFound);
      }),
    ['other'],
  );
  onAppStateChange('background');
  onAppStateChange('active');
  // The app is active again by now. That it was away during the load is enough to keep the failure
  // quiet.
  fail();
  await cutOff;
  expect(report).not.toHaveBeenCalled();

  // The same key failing with the app in front throughout is reported, so the silence before was
  // not due to the key.
  await load(() => Promise.reject(notFound), ['other']);
  expect(report).toHaveBeenCalledTimes(1);
});

it('loads anew what it has from before the clock was set back', async () => {
  await load(async () => 'old');
  // One hour back. The data now seems to come from the future: with a staleTime of 30 seconds it
  // would pass as fresh for about another 3,630,000 ms.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() - 3_600_000);
  onAppStateChange('background');
  onAppStateChange('active');
  const queryFn = async () => 'new';
  const known = queryClient.fetchQuery({ queryKey: ['/skyhub/v1/my/printers/'], queryFn, staleTime: 30_000 });
  await expect(known).resolves.toBe('new');
  clock.mockRestore();
});

it('lets a change without a network fail at once, and never sends it later', async () => {
  const mutationFn = jest.fn().mockRejectedValue(new HttpError(REQUEST, { code: 'network' }));
  // By default TanStack Query pauses a mutation while offline and runs it on return. Here it must
  // run at once and fail.
  onlineManager.setOnline(false);
  const mutation = queryClient.getMutationCache().build(queryClient, { mutationFn });
  await expect(mutation.execute(undefined)).rejects.toMatchObject({ code: 'network' });
  onlineManager.setOnline(true);
  // Would send a paused mutation now; the count of one shows that none was held back.
  await queryClient.resumePausedMutations();
  expect(mutationFn).toHaveBeenCalledTimes(1);
});

// The first two keys begin with the same path and differ in the outcome, so the first part alone
// does not decide.
it.each([
  [['/skyhub/v1/my/printers/'], true],
  [['/skyhub/v1/my/printers/', 'S1', 'photoondemand'], false],
  [['/skyhub/v1/photoondemand/'], true],
  [['nats', '/skyhub/'], false],
])('stores a query of the key %j: %s', (queryKey, stored) => {
  // The cast allows a stub with nothing but the key and some data.
  expect(shouldPersist({ queryKey, state: { data: [] } } as never)).toBe(stored);
});

it('writes nothing between sign-out and sign-in', async () => {
  const snapshot = { timestamp: 1, buster: 'v2', clientState: { queries: [], mutations: [] } };
  await clearPersistedQueryCache();
  // Resolves as usual although persistence is stopped, so the empty storage is the only sign that
  // nothing was written.
  await queryPersister.persistClient(snapshot);
  await expect(storage.getItemAsync('queryCache')).resolves.toBeNull();
  resumeQueryPersistence();
  // Has to precede the call, so that the delay of the write runs on the fake clock. The call is
  // not awaited, since that clock moves only in the next step.
  jest.useFakeTimers();
  void queryPersister.persistClient(snapshot);
  await jest.advanceTimersByTimeAsync(2000);
  jest.useRealTimers();
  await expect(storage.getItemAsync('queryCache')).resolves.toContain('v2');
});

it('keeps of a user nothing that was about to be written when he signed out', async () => {
  resumeQueryPersistence();
  jest.useFakeTimers();
  const clientState = { queries: [], mutations: [] };
  void queryPersister.persistClient({ timestamp: 1, buster: 'v2', clientState });
  // Comes while the write is still waiting. Letting 2000 ms pass afterwards shows that the write
  // was dropped and not just late.
  await clearPersistedQueryCache();
  await jest.advanceTimersByTimeAsync(2000);
  jest.useRealTimers();
  await expect(storage.getItemAsync('queryCache')).resolves.toBeNull();
});

describe('at the next start', () => {
  const KEY = ['/skyhub/v1/my/printers/'];
  // Hands stored data back unchanged, so these cases depend only on what is kept.
  const read = (_key: unknown, data: unknown) => data;

  /** What a new start of the app finds, so much later. */
  async function restart(laterMs = 0) {
    // Puts the snapshot together by hand with the app's own filter, which here also has to decide
    // on queries that ended in an error.
    const clientState = dehydrate(queryClient, { shouldDehydrateQuery: shouldPersist });
    await storage.setItemAsync('queryCache', JSON.stringify({ timestamp: Date.now(), buster: 'v2', clientState }));
    // With the memory empty, whatever is found afterwards has come from storage.
    queryClient.clear();
    // The argument is worked out before the mock takes effect, so the clock stands still at the
    // real time plus `laterMs`.
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + laterMs);
    await restoreQueryCache(queryClient, read);
    jest.restoreAllMocks();
    return queryClient.getQueryState(KEY);
  }

  it.each([
    ['a service that fails', true, new HttpError(REQUEST, { status: 503 })],
    ['a lost network', true, new HttpError(REQUEST, { code: 'network' })],
    ['a missing record', false, notFound],
    ['a refusal', false, new HttpError(REQUEST, { status: 403 })],
  ])('after %s what was known is there: %s', async (_name, isThere, error) => {
    await load(async () => ['printer'], KEY);
    const knownSince = queryClient.getQueryState(KEY)?.dataUpdatedAt;
    // A failed refetch sets the status to 'error' but leaves the earlier data in the cache. It is
    // this mixed state that gets stored.
    await queryClient.fetchQuery({ queryKey: KEY, queryFn: () => Promise.reject(error), retry: false }).catch(() => {});
    expect(queryClient.getQueryState(KEY)?.status).toBe('error');
    // The data comes back as a success without the error and keeps its original time, so a restart
    // does not make it younger. Being invalidated, it counts as stale.
    const known = { data: ['printer'], dataUpdatedAt: knownSince, status: 'success', error: null, isInvalidated: true };
    const state = await restart();
    if (isThere) expect(state).toMatchObject(known);
    else expect(state).toBeUndefined();
  });

  it('what is a day old is gone, however lately the rest was stored', async () => {
    // 82,800,000 ms are 23 hours, so the first restart still keeps the data. The second comes 2
    // hours later: at 25 hours the data is gone, although its snapshot is only 2 hours old.
    queryClient.setQueryData(KEY, ['printer'], { updatedAt: Date.now() - 82_800_000 });
    await expect(restart()).resolves.toMatchObject({ data: ['printer'] });
    await expect(restart(7_200_000)).resolves.toBeUndefined();
  });
});
