import { HttpError, isServiceFault, sendHttp } from '../lib/http';
import { RetryOptions } from '../lib/retry';
import { sleep } from '../lib/sleep';
import type { AnalyticsTransport } from '../platform/analyticsClientTypes';
import { INSTALL_KEYS, type PlainStorage, storage as deviceStorage } from '../platform/storage';

type Payload = Parameters<AnalyticsTransport['send']>[1];
type Event = Payload['events'][number];

const MAX_WAITING = 1000;
const BATCH_SIZE = 100;
const WRITE_INTERVAL_MS = 1000;
const TIMEOUT_MS = 20_000;
const RETRIES = new RetryOptions({ delayFactorMs: 500, maxDelayMs: 300_000 });

/**
 * Takes over each event as soon as the analytics client wants to send it, and delivers it, if need be after the next
 * start. The client by itself gives an event up after ten seconds, and writes all that wait anew for every single one.
 */
export function createAnalyticsOutbox(storage: PlainStorage = deviceStorage) {
  let waiting: Event[] = [];
  let address: { url: string; envelope: Omit<Payload, 'events'> } | null = null;
  let loading: Promise<void> | null = null;
  let isDelivering = false;
  let isStoring = false;
  let isStored = true;
  let wake = () => {};

  async function load(): Promise<void> {
    try {
      const stored: unknown = JSON.parse((await storage.getItemAsync(INSTALL_KEYS.waitingAnalytics)) ?? '[]');
      if (Array.isArray(stored)) waiting = [...(stored as Event[]), ...waiting];
    } catch {
      // what cannot be read is lost
    }
  }

  function change(events: Event[]): void {
    waiting = events.slice(-MAX_WAITING);
    isStored = false;
    void store();
  }

  async function store(): Promise<void> {
    if (isStoring) return;
    isStoring = true;
    while (!isStored) {
      isStored = true;
      try {
        await (waiting.length > 0
          ? storage.setItemAsync(INSTALL_KEYS.waitingAnalytics, JSON.stringify(waiting))
          : storage.deleteItemAsync(INSTALL_KEYS.waitingAnalytics));
      } catch {
        // They wait in memory.
      }
      await sleep(WRITE_INTERVAL_MS);
    }
    isStoring = false;
  }

  async function deliver(): Promise<void> {
    if (isDelivering) return;
    isDelivering = true;
    let failures = 0;
    let size = BATCH_SIZE;
    while (waiting.length > 0) {
      const batch = waiting.slice(0, size);
      const answer = await post(batch);
      if (answer === 'none') {
        failures += 1;
        await pause(RETRIES.delay(failures));
        continue;
      }
      failures = 0;
      // One broken event has its whole batch refused: it is looked for, and goes alone.
      if (answer === 'refused' && batch.length > 1) {
        size = Math.ceil(batch.length / 2);
        continue;
      }
      size = answer === 'taken' ? BATCH_SIZE : size;
      change(waiting.filter((event) => !batch.includes(event)));
    }
    isDelivering = false;
  }

  async function post(events: Event[]): Promise<'taken' | 'refused' | 'none'> {
    const { url, envelope } = address!;
    try {
      await sendHttp({ url, method: 'POST', data: { ...envelope, events }, timeoutMs: TIMEOUT_MS });
      return 'taken';
    } catch (error) {
      const isRefusal = error instanceof HttpError && error.status !== undefined && !isServiceFault(error);
      return isRefusal ? 'refused' : 'none';
    }
  }

  async function pause(ms: number): Promise<void> {
    const end = new AbortController();
    wake = () => end.abort();
    await sleep(ms, end.signal).catch(() => {}); // woken
  }

  return {
    /** Tries again now: the network is back. */
    wake: () => wake(),

    transport: {
      async send(url, { events, ...envelope }) {
        loading ??= load();
        await loading;
        address = { url, envelope };
        change([...waiting, ...events]);
        void deliver();
        return { status: 'success', statusCode: 200, body: { eventsIngested: events.length } };
      },
    } as AnalyticsTransport,
  };
}
