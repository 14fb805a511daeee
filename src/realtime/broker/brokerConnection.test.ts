import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import {
  credsAuthenticator,
  errors,
  wsconnect,
  type ConnectionOptions,
  type NatsConnection,
  type Status,
} from '@nats-io/nats-core';
import { WebSocketServer } from 'ws';

import { AbortedError } from '../../lib/aborted';
import type { NetworkState } from '../../platform/network';
import { NatsBrokerConnection } from './brokerConnection';
import { deviceEnvironment, type BrokerEnvironment } from './brokerEnvironment';
import type { NatsConnectionState } from './brokerHealth';
import { REALTIME_OUTAGE_GRACE_MS } from './brokerOutage';
import { startTestBroker, type TestBroker } from '../testBroker';

jest.setTimeout(30_000); // a busy machine starts brokers slowly

/** The device around the connection: tests move the app, change the network and decide how the broker answers. */
function makeEnvironment(
  open = jest.fn<Promise<NatsConnection>, Parameters<BrokerEnvironment['open']>>(),
  authenticate: BrokerEnvironment['authenticate'] = async () => ({}),
) {
  let appState = 'active';
  const appStateListeners = new Set<(state: string) => void>();
  const networkListeners = new Set<Parameters<BrokerEnvironment['onNetworkChange']>[0]>();
  const environment = {
    authenticate,
    forgetCredentials: jest.fn(),
    reconnectBackoff: deviceEnvironment.reconnectBackoff,
    open,
    appState: () => appState,
    onAppStateChange(listener: (state: string) => void) {
      appStateListeners.add(listener);
      return () => appStateListeners.delete(listener);
    },
    onNetworkChange(listener: Parameters<BrokerEnvironment['onNetworkChange']>[0]) {
      networkListeners.add(listener);
      return () => networkListeners.delete(listener);
    },
  };
  return Object.assign(environment, {
    moveApp(state: string) {
      appState = state;
      appStateListeners.forEach((listener) => listener(state));
    },
    changeNetwork(change: Pick<NetworkState, 'connected' | 'type'>) {
      networkListeners.forEach((listener) => listener(change));
    },
  });
}

function makeLink(isAnswering: () => boolean = () => true, says: Status[] = []) {
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  return {
    isClosed: () => false,
    isDraining: () => false,
    flush: () => (isAnswering() ? Promise.resolve() : new Promise(() => {})),
    drain: jest.fn(async () => end()),
    close: jest.fn(async () => end()),
    async *status() {
      yield* says;
      await ended;
    },
  } as unknown as NatsConnection & { drain: jest.Mock };
}

const refused = () => Object.assign(new Error('Authorization Violation'), { name: 'AuthorizationError' });

describe('with a clock that the test holds', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

  it('retries with a growing delay and declares an outage after ten seconds of failures', async () => {
    const environment = makeEnvironment();
    environment.open.mockRejectedValue(new Error('connection refused'));
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    await broker.connect();
    expect(broker.getHealth()).toMatchObject({ state: 'disconnected', failureKind: 'serviceUnavailable' });

    await pass(REALTIME_OUTAGE_GRACE_MS - 1);
    expect(broker.getHealth().isRealtimeUnavailable).toBe(false);
    const attempts = environment.open.mock.calls.length;
    expect(attempts).toBeGreaterThan(2);
    await pass(1);
    expect(broker.getHealth()).toMatchObject({ state: 'unavailable', isRealtimeUnavailable: true });

    environment.open.mockResolvedValue(makeLink());
    await pass(60_000);
    expect(broker.getHealth()).toMatchObject({ state: 'connected', isRealtimeUnavailable: false, failureKind: null });
    await broker.dispose();
  });

  it('forgets credentials that the broker refused, so that the next attempt fetches new ones', async () => {
    const environment = makeEnvironment();
    environment.open.mockRejectedValue(refused());
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    await broker.connect();
    expect(environment.forgetCredentials).toHaveBeenCalledTimes(1);
    expect(broker.getHealth().failureKind).toBe('authRejected');
    await broker.dispose();
  });

  it('is back a second after the login has expired, though the broker ends nothing properly then', async () => {
    const environment = makeEnvironment();
    const expired = makeLink(undefined, [{ type: 'error', error: new errors.UserAuthenticationExpiredError('') }]);
    expired.drain.mockReturnValue(new Promise(() => {}));
    environment.open.mockResolvedValueOnce(expired).mockImplementation(async () => makeLink());
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    await broker.connect();
    await pass(1250);
    expect(environment.open).toHaveBeenCalledTimes(2);
    expect(broker.getConnectionState()).toBe('connected');
    await broker.dispose();
  });

  it('cuts an attempt that hangs and never uses the connection that opens later', async () => {
    const environment = makeEnvironment();
    const late = makeLink();
    environment.open.mockImplementationOnce(() => new Promise((resolve) => setTimeout(() => resolve(late), 25_000)));
    environment.open.mockRejectedValue(new Error('connection refused'));
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    const attempt = broker.connect();
    await pass(20_000);
    await attempt;
    expect(broker.getHealth().failureKind).toBe('timeout');
    await pass(6000);
    expect(late.drain).toHaveBeenCalled();
    expect(broker.getConnection()).toBeNull();
    await broker.dispose();
  });

  it('keeps the link for a short look away, and lets go of it in the pocket', async () => {
    const environment = makeEnvironment();
    environment.open.mockImplementation(async () => makeLink());
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    await broker.connect();
    const first = broker.getConnection();

    environment.moveApp('background');
    await pass(14_000);
    environment.moveApp('active');
    await pass(0);
    expect(broker.getConnection()).toBe(first);

    environment.moveApp('background');
    await pass(15_000);
    environment.changeNetwork({ connected: false, type: 'none' });
    environment.changeNetwork({ connected: true, type: 'cellular' });
    await pass(600_000);
    await broker.forceReconnect();
    expect(broker.getConnection()).toBeNull();
    expect(environment.open).toHaveBeenCalledTimes(1);

    environment.moveApp('active');
    await pass(0);
    expect(broker.getConnectionState()).toBe('connected');
    await broker.dispose();
  });

  it.each([
    ['from one network to another', [{ connected: true, type: 'cellular' }]],
    [
      'through a gap to another',
      [
        { connected: false, type: 'none' },
        { connected: true, type: 'cellular' },
      ],
    ],
  ] as const)('replaces a link when the phone moves %s', async (_way, changes) => {
    const environment = makeEnvironment();
    environment.open.mockImplementation(async () => makeLink());
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    await broker.connect();
    environment.changeNetwork({ connected: true, type: 'wifi' });
    await pass(5000);
    const first = broker.getConnection();

    changes.forEach((change) => environment.changeNetwork(change));
    await pass(5000);
    expect(broker.getConnection()).not.toBe(first);
    expect(broker.getConnectionState()).toBe('connected');
    await broker.dispose();
  });

  describe('with a link that can die without a word', () => {
    const environment = makeEnvironment();
    let isAlive = true;
    let broker: NatsBrokerConnection;
    let first: NatsConnection | null;

    beforeEach(async () => {
      isAlive = true;
      environment.open.mockImplementation(async () => makeLink());
      environment.open.mockImplementationOnce(async () => makeLink(() => isAlive));
      broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
      await broker.connect();
      environment.changeNetwork({ connected: true, type: 'wifi' });
      first = broker.getConnection();
    });
    afterEach(() => broker.dispose());

    const lookAway = async () => {
      environment.moveApp('background');
      await pass(10_000);
      environment.moveApp('active');
    };
    const loseNetwork = async () => environment.changeNetwork({ connected: false, type: 'none' });
    const sendCommand = () => broker.checkConnection();

    it.each([
      ['the app comes back', lookAway],
      ['the network is lost', loseNetwork],
      ['a command is sent', sendCommand],
    ])('asks for a sign of life when %s, and only a dead link goes', async (_case, happens) => {
      void happens();
      await pass(20_000);
      expect(broker.getConnection()).toBe(first);

      environment.changeNetwork({ connected: true, type: 'wifi' });
      await pass(20_000);
      isAlive = false;
      void happens();
      await pass(20_000);
      expect(broker.getConnectionState()).toBe('connected');
      expect(broker.getConnection()).not.toBe(first);
    });

    it.each([
      ['after a sleep in which no timer ran', 3_600_000],
      ['when the clock was set back meanwhile', -3_600_000],
    ])('connects anew at once %s', async (_case, passedMs) => {
      environment.moveApp('background');
      jest.setSystemTime(Date.now() + passedMs);
      environment.moveApp('active');
      expect(broker.getConnectionState()).toBe('connecting');
      await pass(0);
      expect(broker.getConnection()).not.toBe(first);
    });
  });

  it('ends a wait with the connection, with null at its time, and with the reason of an abort', async () => {
    const environment = makeEnvironment();
    environment.open.mockImplementation(async () => makeLink());
    const broker = new NatsBrokerConnection('ws://broker', 'ada', environment);
    const short = broker.waitForConnection(100);
    const abort = new AbortController();
    const aborted = broker.waitForConnection(1000, abort.signal);
    abort.abort();
    await expect(aborted).rejects.toThrow(AbortedError);
    await pass(100);
    await expect(short).resolves.toBeNull();

    const long = broker.waitForConnection(1000);
    await broker.connect();
    await expect(long).resolves.toBe(broker.getConnection());
    await broker.dispose();
    await expect(broker.waitForConnection(1000)).resolves.toBeNull();
  });
});

describe('with a broker', () => {
  let test: TestBroker;
  let broker: NatsBrokerConnection;
  let environment: ReturnType<typeof makeEnvironment>;

  beforeEach(async () => {
    test = await startTestBroker();
    const login = async () => ({
      authenticator: credsAuthenticator(new TextEncoder().encode(await test.broker.credentials('ada'))),
      inboxPrefix: '_INBOX.ada',
    });
    environment = makeEnvironment(
      jest.fn((options) => wsconnect(options)),
      login,
    );
    broker = new NatsBrokerConnection(test.broker.url(), 'ada', environment);
  });
  afterEach(async () => {
    await broker.dispose();
    await test.close();
  });

  function reached(state: NatsConnectionState) {
    return new Promise<void>((resolve) => {
      const stop = broker.onStateChange((next) => {
        if (next !== state) return;
        setImmediate(() => stop());
        resolve();
      });
    });
  }

  it('comes back by itself after the broker was killed', async () => {
    await broker.connect();
    expect(broker.getConnectionState()).toBe('connected');
    await Promise.all([reached('disconnected'), test.broker.stop('SIGKILL')]);
    await test.broker.start();
    await reached('connected');
    expect(broker.getConnection()?.isClosed()).toBe(false);
  });

  it('lets go of the link in the background, where no timer runs, when something arrives after that time', async () => {
    await broker.connect();
    const connection = broker.getConnection()!;
    environment.moveApp('background');
    await connection.flush();
    expect(broker.getConnectionState()).toBe('connected');
    const now = Date.now();
    jest.spyOn(Date, 'now').mockReturnValue(now + 15_000);
    await Promise.all([reached('disconnected'), connection.flush()]);
    await connection.closed();
    jest.restoreAllMocks();
  });

  it('notices at once that somebody hangs up before he greets', async () => {
    const server = new WebSocketServer({ port: 0, host: '127.0.0.1' }).on('connection', (socket) => socket.close());
    await once(server, 'listening');
    const { port } = server.address() as AddressInfo;
    const open = jest.fn((options: ConnectionOptions) => wsconnect(options));
    const hungUpOn = new NatsBrokerConnection(`ws://127.0.0.1:${port}`, 'ada', makeEnvironment(open));
    await hungUpOn.connect();
    expect(hungUpOn.getHealth().failureKind).toBe('serviceUnavailable');
    await hungUpOn.dispose();
    server.close();
  });
});
