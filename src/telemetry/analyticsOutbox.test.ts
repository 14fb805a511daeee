/*
 * Drives the outbox against a storage held in a map and a faked service, under fake time, so that
 * hours of retries pass at once. The tests judge it by which event names the service took, in
 * which order, and by what was written to storage.
 */
import type { PlainStorage } from '../platform/storage';
import { createAnalyticsOutbox } from './analyticsOutbox';

const ADDRESS = 'https://analytics.test/2/httpapi';
const MINUTE_MS = 60_000;

/** What the service has taken. It can be silent, and refuses every batch with a broken event in it. */
const taken: string[] = [];
let isSilent = false;
const stored = new Map<string, string>();
let writes = 0;

const storage: PlainStorage = {
  getItemAsync: async (key) => stored.get(key) ?? null,
  async setItemAsync(key, value) {
    writes += 1;
    stored.set(key, value);
  },
  async deleteItemAsync(key) {
    stored.delete(key);
  },
};

beforeEach(() => {
  jest.useFakeTimers();
  taken.length = 0;
  writes = 0;
  isSilent = false;
  stored.clear();
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (_url, init) => {
    // A 503 counts as no answer: the batch stays and is tried again. The 400 below is a refusal,
    // which has the batch split.
    if (isSilent) return new Response('', { status: 503 });
    const { events } = JSON.parse(String(init?.body)) as { events: { event_type: string }[] };
    const names = events.map(({ event_type }) => event_type);
    if (names.includes('broken')) return new Response('', { status: 400 });
    taken.push(...names);
    return new Response('{}');
  });
});

afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

const names = (count: number) => Array.from({ length: count }, (_, index) => `event ${index}`);

function track({ transport }: ReturnType<typeof createAnalyticsOutbox>, ...types: string[]) {
  const events = types.map((event_type) => ({ event_type }));
  return transport.send(ADDRESS, { api_key: 'key', events } as never);
}

it('delivers after an hour without an answer, in order and once', async () => {
  const outbox = createAnalyticsOutbox(storage);
  isSilent = true;
  for (const name of names(5)) {
    await track(outbox, name);
    await jest.advanceTimersByTimeAsync(12 * MINUTE_MS);
  }
  isSilent = false;
  // By now the pause between tries can be as long as five minutes, so without this call the two
  // seconds below might pass with no try.
  outbox.wake();
  await jest.advanceTimersByTimeAsync(2000);
  expect(taken).toEqual(names(5));
  expect(stored.size).toBe(0);
});

it('hands the newest thousand to the next start of the app, with a few writes', async () => {
  isSilent = true;
  const before = createAnalyticsOutbox(storage);
  await Promise.all(names(1500).map((name) => track(before, name)));
  await jest.advanceTimersByTimeAsync(2000);
  jest.clearAllTimers(); // with the app, all that it was about to do ends

  isSilent = false;
  const next = createAnalyticsOutbox(storage);
  await track(next, 'app started');
  await jest.advanceTimersByTimeAsync(2000);
  // Of 1500 events the newest thousand, 500 to 1499, were stored. 'app started' makes it 1001, so
  // event 500 drops out too and the list begins at 501.
  expect(taken).toEqual([...names(1500).slice(501), 'app started']);
  expect(writes).toBeLessThan(6);
});

it('loses one broken event, not those around it', async () => {
  const outbox = createAnalyticsOutbox(storage);
  // These 42 events are refused together, and the first 21 then go through. The remaining 21
  // shrink the same way, to 10, 5 and 2, until 'broken' is refused alone and dropped.
  await track(outbox, ...names(40), 'broken', 'last');
  await jest.advanceTimersByTimeAsync(2000);
  expect(taken).toEqual([...names(40), 'last']);
});
