import { once } from 'node:events';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { jetstreamManager } from '@nats-io/jetstream';
import type { NatsConnection } from '@nats-io/nats-core';

import { createBrokerGate, type BrokerGate } from '../../../localcloud/brokerGate';
import { BroadcastFavoritesUpdatedSchema } from '../../protocol/velmarin/devlane/shared/v1/broadcast_favorites_updated_pb';
import { BroadcastStatusUpdatedSchema } from '../../protocol/velmarin/devlane/tavocielo/v1/broadcast_status_updated_pb';
import { Status_UserFacingState as State } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { clearNatsBroadcastCache } from './broadcastCache';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import type { NatsConnectionState } from '../broker/brokerHealth';
import type { NatsDataState, NatsDataStore } from './dataStore';
import { broadcastsFor, type BroadcastKey } from '../services/modelServices';
import { ListRestError, listReadsOf } from './listReads';
import { NatsPrinterSubscriptions, OPTIONAL_SUBJECTS } from './printerSubscriptions';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

/** The retained values are read only after this. */
let mockRetained: Promise<unknown> = Promise.resolve();
jest.mock('./jetStream', () => {
  const actual = jest.requireActual<typeof import('./jetStream')>('./jetStream');
  const { openJetStreamManager: open } = actual;
  const openLater: typeof open = (...wanted) => mockRetained.then(() => open(...wanted));
  return { ...actual, openJetStreamManager: openLater };
});

const STATUS = 'general.broadcast.status_updated';
const FAVORITES = 'jobs.broadcast.favorites_updated';
const QUEUE = 'print_queue.broadcast.updated';
/** All but the clock and the intervals, by which the subscriptions notice a silence. */
const REAL_TIMERS = ['nextTick', 'performance', 'queueMicrotask', 'setImmediate', 'setTimeout'] as const;

jest.setTimeout(30_000); // a busy machine starts brokers slowly

/** Stands for the app's broker connection: tests say when it is connected. */
function makeBroker() {
  let connection: NatsConnection | null = null;
  let listener: (state: NatsConnectionState) => void = () => {};
  const broker = {
    getConnection: () => connection,
    checkConnection: jest.fn(async () => {}),
    onStateChange(next: (state: NatsConnectionState) => void) {
      listener = next;
      next(connection ? 'connected' : 'disconnected');
      return () => {};
    },
  } as unknown as NatsBrokerConnection;
  const move = (state: NatsConnectionState, next: NatsConnection | null) => {
    connection = next;
    listener(state);
  };
  return { broker, move };
}

function until(store: NatsDataStore, holds: (state: NatsDataState) => boolean): Promise<NatsDataState> {
  if (holds(store.getState())) return Promise.resolve(store.getState());
  return new Promise((resolve) => {
    const stop = store.subscribe((state) => {
      if (!holds(state)) return;
      stop();
      resolve(state);
    });
  });
}

describe('with a broker', () => {
  let test: TestBroker;
  let printer: TestPrinter;
  let connection: NatsConnection;
  let subscriptions: NatsPrinterSubscriptions | undefined;
  const { broker, move } = makeBroker();

  beforeEach(async () => {
    clearNatsBroadcastCache();
    mockRetained = Promise.resolve();
    test = await startTestBroker();
    printer = await test.startPrinter('tavocielo', 'ab_12');
    connection = await test.connect();
  });
  afterEach(async () => {
    subscriptions?.dispose();
    move('disconnected', null);
    await test.close();
  });

  function follow(subjects?: BroadcastKey[]) {
    subscriptions = new NatsPrinterSubscriptions(broker, 'ab_12', 'tavocielo', subjects && new Set(subjects));
    subscriptions.start();
    return subscriptions.getDataStore();
  }

  const publishState = (userFacingState: State) =>
    printer.publish(STATUS, BroadcastStatusUpdatedSchema, { status: { userFacingState } });
  const stateOf = ({ status }: NatsDataState) => status?.userFacingState;

  it('shows the retained values, then every change, and counts as connected from the first word', async () => {
    await printer.retain(STATUS);
    await printer.retain(FAVORITES);
    await publishState(State.PAUSED);
    await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: [] });
    const store = follow(['statusUpdated', 'favoritesUpdated']);
    expect(store.getState().connectionState).toBe('disconnected');

    move('connected', connection);
    expect(store.getState().connectionState).toBe('connecting');
    const caughtUp = until(store, ({ isCaughtUp }) => isCaughtUp);
    const retained = await until(store, ({ status, favoriteJobGuids }) => status !== null && favoriteJobGuids !== null);
    expect(retained).toMatchObject({ connectionState: 'connected', favoriteJobGuids: [], jobs: null });
    expect(stateOf(retained)).toBe(State.PAUSED);
    expect(stateOf(await caughtUp)).toBe(State.PAUSED);

    await publishState(State.PRINTING);
    await until(store, (state) => stateOf(state) === State.PRINTING);

    move('unavailable', null);
    expect(store.getState()).toMatchObject({
      connectionState: 'unavailable',
      isCaughtUp: false,
      status: { userFacingState: State.PRINTING },
    });
  });

  it('keeps what it has heard when the retained value comes later and is older', async () => {
    await printer.retain(STATUS);
    await publishState(State.PAUSED);
    // the printer's stream lags behind
    const { streams } = await jetstreamManager(printer.connection);
    const [stream] = await streams.list().next();
    await streams.update(stream!.config.name, { subjects: ['elsewhere'] });
    let read = () => {};
    mockRetained = new Promise<void>((resolve) => (read = resolve));

    const store = follow(['statusUpdated']);
    move('connected', connection);
    await connection.flush();
    await publishState(State.PRINTING);
    await until(store, ({ status }) => status !== null);
    read();
    await until(store, ({ isCaughtUp }) => isCaughtUp);
    expect(stateOf(store.getState())).toBe(State.PRINTING);
  });

  it('has not caught up before it has read what somebody wants because of a retained value', async () => {
    await printer.retain(STATUS);
    await printer.retain(FAVORITES);
    await publishState(State.FINISHED);
    await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['job-1'] });
    const store = follow(['statusUpdated']);
    store.subscribe(({ status }) => {
      if (status) subscriptions?.setSubjects(new Set<BroadcastKey>(['statusUpdated', 'favoritesUpdated']));
    });
    move('connected', connection);
    const caughtUp = await until(store, ({ status, isCaughtUp }) => status !== null && isCaughtUp);
    expect(caughtUp.favoriteJobGuids).toEqual(['job-1']);
  });

  it('starts from what was last known of the printer, and says that this is not live', async () => {
    await printer.retain(STATUS);
    await publishState(State.PRINTING);
    const first = follow(['statusUpdated']);
    move('connected', connection);
    await until(first, ({ status }) => status !== null);
    subscriptions?.dispose();
    move('disconnected', null);

    const again = follow(['statusUpdated']).getState();
    expect(stateOf(again)).toBe(State.PRINTING);
    expect(again.connectionState).toBe('disconnected');
  });

  it('calls a printer degraded only when a stream is missing that every printer has', async () => {
    const { broadcastMeta } = broadcastsFor('tavocielo');
    const wanted: BroadcastKey[] = ['statusUpdated', ...OPTIONAL_SUBJECTS];
    expect(broadcastMeta.settingsCameraUpdated).toBeDefined();
    await printer.retain(STATUS);
    await publishState(State.PAUSED);
    const store = follow(wanted);
    move('connected', connection);
    await until(store, ({ status }) => status !== null);

    subscriptions?.setSubjects(new Set<BroadcastKey>([...wanted, 'favoritesUpdated']));
    await until(store, ({ streamsMissing }) => streamsMissing);
    expect(stateOf(store.getState())).toBe(State.PAUSED);
    expect(store.getState().favoriteJobGuids).toBeNull();
  });

  it('takes a list that was never sent for an empty one, and not one that cannot be read', async () => {
    await Promise.all([QUEUE, FAVORITES].map((tail) => printer.retain(tail)));
    await printer.publishBytes(FAVORITES, Uint8Array.of(0x12, 0xff));
    const store = follow(['printQueueUpdated', 'favoritesUpdated']);
    move('connected', connection);
    const caughtUp = await until(store, ({ isCaughtUp }) => isCaughtUp);
    expect(caughtUp).toMatchObject({ printQueue: [], favoriteJobGuids: null, streamsMissing: true });
    await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids: ['job-1'] });
    await until(store, ({ favoriteJobGuids, streamsMissing }) => favoriteJobGuids !== null && !streamsMissing);
  });

  it('reads all but a list that is left alone, says so, and reads that later', async () => {
    await Promise.all([STATUS, QUEUE, FAVORITES].map((tail) => printer.retain(tail)));
    await publishState(State.READY);
    const lists = jest.spyOn(listReadsOf(broker), 'read').mockRejectedValueOnce(new ListRestError('the queue', 100));
    const store = follow(['statusUpdated', 'printQueueUpdated', 'favoritesUpdated']);
    move('connected', connection);
    const left = await until(store, ({ readFailed }) => readFailed);
    expect(left).toMatchObject({ connectionState: 'connected', printQueue: null, favoriteJobGuids: [] });
    expect(left).toMatchObject({ isCaughtUp: false, subscriptionError: false, streamsMissing: false });
    const caughtUp = await until(store, ({ isCaughtUp }) => isCaughtUp);
    expect(caughtUp).toMatchObject({ readFailed: false, printQueue: [] });
    lists.mockRestore();
  });

  describe('over a slow link', () => {
    let gate: BrokerGate;
    let server: Server;
    const connect = () => test.connect(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);

    beforeEach(async () => {
      jest.mocked(broker.checkConnection).mockClear();
      gate = createBrokerGate({ target: test.broker.url, beforeOpen: async () => {}, allows: () => true });
      server = createServer().on('upgrade', gate.handleUpgrade).listen(0, '127.0.0.1');
      await once(server, 'listening');
      await Promise.all([STATUS, FAVORITES].map((tail) => printer.retain(tail)));
      await publishState(State.READY);
      const favoriteJobGuids = Array.from({ length: 3000 }, (_, index) => `job-${index}`.padEnd(36, '-'));
      await printer.publish(FAVORITES, BroadcastFavoritesUpdatedSchema, { favoriteJobGuids });
    });
    afterEach(() => {
      gate.close();
      server.close();
    });

    it('shows the status at once, and then a list that holds up everything else', async () => {
      const link = await connect();
      gate.setBandwidth(40_000);
      const store = follow(['favoritesUpdated', 'statusUpdated']);
      move('connected', link);
      const early = await until(store, ({ status }) => status !== null);
      expect(early.favoriteJobGuids).toBeNull();
      const caughtUp = await until(store, ({ isCaughtUp }) => isCaughtUp);
      expect(caughtUp.favoriteJobGuids).toHaveLength(3000);
      expect(link.stats().inBytes).toBeLessThan(150_000); // the list has 114,000
    });

    it('says that another printer is away without giving up the link that carries a list', async () => {
      await test.startPrinter('tavocielo', 'cd_34');
      test.broker.printers.get('cd_34')!.jetStream = false;
      await test.broker.apply();
      const link = await connect();
      gate.setBandwidth(18_000);
      move('connected', link);
      const other = new NatsPrinterSubscriptions(
        broker,
        'cd_34',
        'tavocielo',
        new Set<BroadcastKey>(['statusUpdated']),
      );
      other.start();
      await until(other.getDataStore(), ({ readFailed }) => readFailed);
      const store = follow(['statusUpdated', 'favoritesUpdated']);
      await until(other.getDataStore(), ({ subscriptionError }) => subscriptionError);
      expect(store.getState()).toMatchObject({ connectionState: 'connected', favoriteJobGuids: null });
      await until(store, ({ favoriteJobGuids }) => favoriteJobGuids !== null);
      expect(broker.checkConnection).not.toHaveBeenCalled();
      other.dispose();
    });
  });

  it('raises an error when the printer stays silent, and takes it back at its first word', async () => {
    test.broker.printers.get('ab_12')!.jetStream = false;
    await test.broker.apply();
    const store = follow(['statusUpdated']);
    move('connected', connection);
    await until(store, ({ subscriptionError }) => subscriptionError);
    expect(store.getState().connectionState).toBe('connecting');

    const heard = until(store, ({ status }) => status !== null);
    const repeat = setInterval(() => void publishState(State.PRINTING), 50);
    await heard;
    clearInterval(repeat);
    const heardAlone = { connectionState: 'connected', subscriptionError: false, readFailed: true };
    expect(store.getState()).toMatchObject(heardAlone);
  });

  it('shows a printer that is asked and gives no sign of life as out of reach at once, and one that does as it is', async () => {
    await printer.retain(STATUS);
    await publishState(State.PRINTING);
    const store = follow(['statusUpdated']);
    move('connected', connection);
    await until(store, ({ isCaughtUp }) => isCaughtUp);
    expect(await subscriptions!.isAway()).toBe(false);
    expect(store.getState().subscriptionError).toBe(false);

    test.broker.printers.get('ab_12')!.jetStream = false;
    await test.broker.apply();
    expect(await subscriptions!.isAway()).toBe(true);
    expect(store.getState().subscriptionError).toBe(true);
  });

  it('blames no printer for a link that turns out to be dead', async () => {
    test.broker.printers.get('ab_12')!.jetStream = false;
    await test.broker.apply();
    const store = follow(['statusUpdated']);
    const errors = jest.fn();
    store.subscribe(({ subscriptionError }) => subscriptionError && errors());
    const checked = new Promise<void>((resolve) =>
      jest.mocked(broker.checkConnection).mockImplementationOnce(async () => {
        move('disconnected', null);
        setImmediate(resolve);
      }),
    );
    move('connected', connection);
    await checked;
    expect(errors).not.toHaveBeenCalled();
  });

  it('notices within a minute that a printer which had nothing to say has lost its power', async () => {
    jest.useFakeTimers({ doNotFake: [...REAL_TIMERS] });
    try {
      await printer.retain(STATUS);
      await publishState(State.READY);
      const store = follow(['statusUpdated']);
      move('connected', connection);
      await until(store, ({ status }) => status !== null);
      await new Promise(setImmediate);
      jest.advanceTimersByTime(60_000);
      await connection.flush();
      expect(store.getState()).toMatchObject({ connectionState: 'connected', subscriptionError: false });

      test.broker.printers.get('ab_12')!.jetStream = false;
      await test.broker.apply();
      jest.advanceTimersByTime(40_000);
      await until(store, ({ subscriptionError }) => subscriptionError);
    } finally {
      jest.useRealTimers();
    }
  }, 30_000);

  it('learns within a minute what a printer has said while its own link was down', async () => {
    jest.useFakeTimers({ doNotFake: [...REAL_TIMERS] });
    try {
      await printer.retain(STATUS);
      await publishState(State.PRINTING);
      const store = follow(['statusUpdated']);
      move('connected', connection);
      await until(store, ({ isCaughtUp }) => isCaughtUp);

      const link = test.broker.printers.get('ab_12')!;
      link.broadcasts = false;
      await test.broker.apply();
      await publishState(State.ERROR);
      link.broadcasts = true;
      await test.broker.apply();
      expect(stateOf(store.getState())).toBe(State.PRINTING);
      jest.advanceTimersByTime(40_000);
      await until(store, (state) => stateOf(state) === State.ERROR);

      await publishState(State.PRINTING);
      await until(store, (state) => stateOf(state) === State.PRINTING);
    } finally {
      jest.useRealTimers();
    }
  });
});
