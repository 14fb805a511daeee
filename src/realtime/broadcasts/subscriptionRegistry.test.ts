import { BroadcastStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_status_updated_pb';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { createNatsDataStore } from './dataStore';
import type { BroadcastKey } from '../services/modelServices';
import type { NatsPrinterSubscriptions, WantedSubjects } from './printerSubscriptions';
import { PrinterSubscriptionRegistry } from './subscriptionRegistry';
import { startTestBroker } from '../testBroker';

jest.setTimeout(30_000); // a busy machine starts brokers slowly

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
  return { registry, wanted, live: () => [...wanted.keys()].sort() };
}

const connection = {} as NatsBrokerConnection;
const subjects = (...keys: BroadcastKey[]) => new Set(keys);

it('keeps the printers live that were wanted last, and the current one always', () => {
  const { registry, live } = makeRegistry(2);
  const acquire = (serial: string, pinned = false) => registry.acquire(connection, serial, 'tavocielo', { pinned });
  acquire('current', true);
  const a = acquire('a');
  acquire('b');
  const c = acquire('c');
  expect(live()).toEqual(['b', 'c', 'current']);
  expect(a.getStore()).toBeNull();

  acquire('current'); // wanted by a list row too, it takes one of the two places
  expect(live()).toEqual(['c', 'current']);
  c.release();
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
  registry.acquire(connection, 'ab_12', 'tavocielo', { subjects: subjects('jobsUpdated') });
  expect(wanted.get('ab_12')).toEqual(subjects('statusUpdated', 'jobsUpdated'));
  const everything = registry.acquire(connection, 'ab_12', 'tavocielo');
  expect(wanted.get('ab_12')).toBeUndefined();
  expect(everything.getStore()).toBe(status.getStore());
  expect(seen).toEqual([status.getStore()]);

  everything.release();
  expect(wanted.get('ab_12')).toEqual(subjects('statusUpdated', 'jobsUpdated'));
});

it.each(['*', 'a.b', 'a>', 'a b'])('refuses the serial "%s", which would reach other printers', (serial) => {
  expect(() => makeRegistry(5).registry.acquire(connection, serial, 'tavocielo')).toThrow();
});

it('shows each of six printers its own state, five of them at a time', async () => {
  const test = await startTestBroker();
  const serials = ['p1', 'p2', 'p3', 'p4', 'p5', 'p6'];
  const subject = 'general.broadcast.status_updated';
  for (const [state, serial] of serials.entries()) {
    const printer = await test.startPrinter('tavocielo', serial);
    await printer.retain(subject);
    await printer.publish(subject, BroadcastStatusUpdatedSchema, { status: { userFacingState: state + 1 } });
  }
  const link = await test.connect();
  const broker = {
    getConnection: () => link,
    onStateChange(listener: (state: 'connected') => void) {
      listener('connected');
      return () => {};
    },
  } as unknown as NatsBrokerConnection;

  const registry = new PrinterSubscriptionRegistry(5);
  const seen = new Map<string, number>();
  let onSeen = () => {};
  const seenBy = (count: number) =>
    new Promise<void>((resolve) => {
      onSeen = () => seen.size === count && resolve();
      onSeen();
    });
  const handles = serials.map((serial) =>
    registry.acquire(broker, serial, 'tavocielo', {
      subjects: subjects('statusUpdated'),
      onStoreChange: (store) =>
        store?.subscribe(({ status }) => {
          if (status) seen.set(serial, status.userFacingState);
          onSeen();
        }),
    }),
  );
  await seenBy(5);
  expect(registry.liveCount()).toBe(5);
  expect(seen.has('p1')).toBe(false);

  handles[5]!.release();
  await seenBy(6);
  expect([...seen].sort()).toEqual(serials.map((serial, state) => [serial, state + 1]));
  registry.disposeAll();
  await test.close();
});
