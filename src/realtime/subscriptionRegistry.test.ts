/*
 * Tests which printers the registry keeps subscribed and how several holders share one
 * subscription. The registry gets a fake factory that opens no connection and only notes in a map
 * what is asked of it. The tests acquire and release handles, then read that map to see which
 * serials are live and which subjects each one wants.
 */
import type { NatsBrokerConnection } from './brokerConnection';
import { createNatsDataStore } from './dataStore';
import type { BroadcastKey } from './modelServices';
import type { NatsPrinterSubscriptions } from './printerSubscriptions';
import { PrinterSubscriptionRegistry, type WantedSubjects } from './subscriptionRegistry';

/**
 * A key in `wanted` means that the printer is live: the factory adds it and dispose removes it.
 * The value is the set of subjects last asked for, where undefined stands for no restriction. Each
 * fake subscription keeps one store for its whole life, so comparing stores tells whether two
 * handles share a subscription.
 */
function makeRegistry(cap: number) {
  const wanted = new Map<string, WantedSubjects | undefined>();
  const registry = new PrinterSubscriptionRegistry(cap, (_connection, serial, _model, subjects) => {
    const store = createNatsDataStore();
    wanted.set(serial, subjects);
    return {
      start() {},
      dispose: () => wanted.delete(serial),
      setSubjects: (next: WantedSubjects | undefined) => wanted.set(serial, next),
      getDataStore: () => store,
    } as unknown as NatsPrinterSubscriptions;
  });
  // Sorted, so that the expectations do not depend on the order in which subscriptions were
  // opened.
  return { registry, wanted, live: () => [...wanted.keys()].sort() };
}

/**
 * The fake factory ignores the connection, so an empty object will do. All calls pass the same
 * one.
 */
const connection = {} as NatsBrokerConnection;
const subjects = (...keys: BroadcastKey[]) => new Set(keys);

it('keeps the printers live that were wanted last, and the current one always', () => {
  const { registry, live } = makeRegistry(2);
  const acquire = (serial: string, pinned = false) => registry.acquire(connection, serial, 'tavocielo', { pinned });
  // The pinned printer does not count against the cap of 2: after a, b and c are acquired too, b
  // and c hold the two places and only a has to go.
  acquire('current', true);
  const a = acquire('a');
  acquire('b');
  const c = acquire('c');
  expect(live()).toEqual(['b', 'c', 'current']);
  expect(a.getStore()).toBeNull();

  acquire('current'); // wanted by a list row too, it takes one of the two places
  // The unpinned wish is now the newest, followed by c, so b loses its place although its handle
  // is still held.
  expect(live()).toEqual(['c', 'current']);
  c.release();
  // Releasing a handle twice has to count once. The place that c leaves goes back to b, which was
  // never released.
  c.release();
  expect(live()).toEqual(['b', 'current']);
});

it('shares one subscription between all holders and wants what any of them wants', () => {
  const { registry, wanted } = makeRegistry(5);
  const seen: unknown[] = [];
  const status = registry.acquire(connection, 'AB-12', 'tavocielo', {
    subjects: subjects('statusUpdated'),
    onStoreChange: (store) => seen.push(store),
  });
  // Both spellings normalise to `ab_12`, so this joins the subscription opened for `AB-12`, and
  // the wish becomes the union of both sets.
  registry.acquire(connection, 'ab_12', 'tavocielo', { subjects: subjects('jobsUpdated') });
  expect(wanted.get('ab_12')).toEqual(subjects('statusUpdated', 'jobsUpdated'));
  const everything = registry.acquire(connection, 'ab_12', 'tavocielo');
  expect(wanted.get('ab_12')).toBeUndefined();
  expect(everything.getStore()).toBe(status.getStore());
  // The first holder is told of its store once. Later holders joining the same subscription cause
  // no further call.
  expect(seen).toEqual([status.getStore()]);

  // With the unrestricted holder gone, the wish narrows again to what the two remaining holders
  // named.
  everything.release();
  expect(wanted.get('ab_12')).toEqual(subjects('statusUpdated', 'jobsUpdated'));
});

// The refusal has to be thrown by acquire itself, synchronously, before a handle is returned.
it.each(['*', 'a.b', 'a>', 'a b'])('refuses the serial "%s", which would reach other printers', (serial) => {
  expect(() => makeRegistry(5).registry.acquire(connection, serial, 'tavocielo')).toThrow();
});
