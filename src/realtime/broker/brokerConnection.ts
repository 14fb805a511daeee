import type { NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { hasPassed } from '../../lib/hasPassed';
import type { NetworkState } from '../../platform/network';
import { timeRequest } from '../../telemetry/requestLog';
import { natsLog } from '../../telemetry/appLog';
import { answersInTime, drainBounded, openWithDeadline } from './brokerDeadlines';
import { deviceEnvironment, type BrokerEnvironment } from './brokerEnvironment';
import { BrokerHealth, type NatsBrokerHealth, type NatsConnectionState } from './brokerHealth';
import { classifyConnectFailure } from './connectFailure';
import { ConnectionFaults } from './connectionFaults';
import { CONNECT_DEADLINE_MS, connectOptions } from './connectOptions';

const BACKGROUND_GRACE_MS = 15_000;
const NETWORK_CHANGE_DEBOUNCE_MS = 1000;

type Timer = ReturnType<typeof setTimeout>;

/**
 * The one connection of the signed-in user to the broker. The client's own reconnect is off: this object decides when
 * to connect again, when failures count as an outage, and that a phone in the pocket holds no connection open.
 *
 * Every attempt and every close raises `connectGeneration`; work that waited compares it and drops out when it moved.
 */
export class NatsBrokerConnection {
  private connection: NatsConnection | null = null;
  private isClosingConnection = false;
  private connectGeneration = 0;
  private retryTimer: Timer | null = null;
  private retryCount = 0;

  private readonly health = new BrokerHealth();
  readonly onStateChange = this.health.onStateChange;
  readonly onHealthChange = this.health.onChange;

  private lastNetworkConnected: boolean | null = null;
  private lastConnectedType: string | null = null;
  private networkChangeTimer: Timer | null = null;
  private backgroundGraceTimer: Timer | null = null;
  private backgroundSince = 0;
  private check: { connection: NatsConnection; ended: Promise<void> } | null = null;
  private stopWatchingDevice: (() => void) | null = null;

  private readonly faults = new ConnectionFaults();
  private readonly monitors = new Set<Promise<void>>();
  private readonly connectionWaiters = new Set<() => void>();
  private disposed = false;

  constructor(
    readonly brokerUrl: string,
    readonly username: string,
    private readonly environment: BrokerEnvironment = deviceEnvironment,
  ) {}

  /** Makes one attempt and schedules the next one when it fails. Never rejects. */
  async connect(): Promise<void> {
    if (this.disposed || !this.health.isDown) return;
    this.health.enter('connecting');
    this.startMonitoring();
    const generation = ++this.connectGeneration;
    const isAbandoned = () => this.disposed || generation !== this.connectGeneration;
    try {
      const options = await connectOptions(
        this.brokerUrl,
        () => this.environment.authenticate(this.username),
        () => this.handleArrival(),
      );
      if (isAbandoned()) return;
      const connection = await timeRequest('broker_connect', 'websocket', null, () =>
        openWithDeadline(() => this.environment.open(options), CONNECT_DEADLINE_MS),
      );
      natsLog.log('connect: websocket open (nats handshake complete)');
      if (isAbandoned()) {
        await drainBounded(connection);
        return;
      }
      this.connection = connection;
      this.monitorConnectionStatus(connection);
      this.health.enterConnected();
    } catch (error) {
      if (isAbandoned()) return;
      natsLog.warn('Connection failed:', error);
      this.recordFailure(error);
      this.scheduleReconnect();
    }
  }

  getConnection(): NatsConnection | null {
    return this.connection;
  }

  getConnectionState(): NatsConnectionState {
    return this.health.current.state;
  }

  getHealth(): NatsBrokerHealth {
    return this.health.current;
  }

  describeHealth() {
    return { ...this.health.describe(), retry_count: this.retryCount, app_state: this.environment.appState() };
  }

  /** Resolves with a usable connection, or with null when the time is up or the object is disposed. */
  waitForConnection(timeoutMs: number, signal?: AbortSignal): Promise<NatsConnection | null> {
    if (signal?.aborted) return Promise.reject(new AbortedError());
    const usable = this.usableConnection();
    if (usable || this.disposed) return Promise.resolve(usable);
    return new Promise((resolve, reject) => {
      const finish = (settle: () => void) => {
        clearTimeout(timer);
        stopListening();
        this.connectionWaiters.delete(giveUp);
        signal?.removeEventListener('abort', onAbort);
        settle();
      };
      const giveUp = () => finish(() => resolve(null));
      const onAbort = () => finish(() => reject(new AbortedError()));
      const timer = setTimeout(giveUp, timeoutMs);
      const stopListening = this.onStateChange(() => {
        const connection = this.usableConnection();
        if (connection) finish(() => resolve(connection));
      });
      this.connectionWaiters.add(giveUp);
      signal?.addEventListener('abort', onAbort, { once: true });
    });
  }

  /**
   * Asks the broker for a sign of life, and connects anew when none comes. The regular pings would notice a dead link
   * only after minutes, in which an old state looks live and no command arrives.
   */
  async checkConnection(): Promise<void> {
    const { connection } = this;
    if (!connection) return;
    if (this.check?.connection !== connection) {
      const check = { connection, ended: this.dropIfDead(connection) };
      this.check = check;
      void check.ended.then(() => {
        if (this.check === check) this.check = null;
      });
    }
    await this.check.ended;
  }

  /** Also gets a new authorisation from the broker, which then covers printers that were added meanwhile. */
  async forceReconnect(): Promise<void> {
    if (this.disposed) return;
    await this.closeConnection();
    // In the pocket the link stays closed: the user's return connects.
    if (this.disposed || this.environment.appState() === 'background') return;
    this.clearRetry();
    this.retryCount = 0;
    await this.connect();
  }

  async dispose(): Promise<void> {
    this.disposed = true;
    for (const giveUp of [...this.connectionWaiters]) giveUp();
    this.stopWatchingDevice?.();
    this.stopWatchingDevice = null;
    this.clearRetry();
    this.health.stop();
    this.clearBackgroundGrace();
    this.clearNetChangeDebounce();
    await this.closeConnection();
    await Promise.allSettled(this.monitors);
  }

  private async dropIfDead(connection: NatsConnection): Promise<void> {
    if (!(await answersInTime(connection))) await this.reconnectFrom(connection, 'dead');
  }

  private usableConnection(): NatsConnection | null {
    const { connection } = this;
    const isUsable =
      this.health.current.state === 'connected' && connection && !connection.isClosed() && !connection.isDraining();
    return isUsable ? connection : null;
  }

  private recordFailure(error: unknown): void {
    const kind = classifyConnectFailure(error, this.lastNetworkConnected);
    if (kind === 'authRejected') this.environment.forgetCredentials();
    // Failures in the background count for nothing: nobody is looking.
    if (this.environment.appState() === 'background') this.health.enter('disconnected');
    else this.health.enterFailed(kind);
  }

  private scheduleReconnect(): void {
    if (this.disposed || this.brokerUrl === '') return;
    this.clearRetry();
    const delayMs = this.environment.reconnectBackoff.delay(this.retryCount + 1);
    this.retryCount += 1;
    natsLog.log(`Retry #${this.retryCount} in ${Math.round(delayMs / 1000)}s`);
    this.retryTimer = setTimeout(() => {
      this.retryTimer = null;
      void this.connect().then(() => {
        if (this.health.current.state === 'connected') this.retryCount = 0;
      });
    }, delayMs);
  }

  /** A dead link is dropped: nobody is there to end it with, and waiting for that would only delay the next one. */
  private async closeConnection(link: 'alive' | 'dead' = 'alive'): Promise<void> {
    this.connectGeneration += 1;
    const { connection } = this;
    this.connection = null;
    if (!connection) {
      this.health.enter('disconnected');
      return;
    }
    if (link === 'dead') {
      connection.close().catch(() => {}); // its errors tell nothing new
      this.health.enter('disconnected');
      return;
    }
    this.isClosingConnection = true;
    this.health.enter('disconnected');
    await drainBounded(connection);
    this.isClosingConnection = false;
  }

  private monitorConnectionStatus(connection: NatsConnection): void {
    const monitor = this.followStatus(connection).finally(() => this.monitors.delete(monitor));
    this.monitors.add(monitor);
  }

  private async followStatus(connection: NatsConnection): Promise<void> {
    try {
      for await (const status of connection.status()) {
        if (this.disposed) return;
        const link = this.faults.judge(status);
        if (link) await this.reconnectFrom(connection, link);
      }
    } catch (error) {
      natsLog.warn('error', error);
    }
    if (this.disposed || this.connection !== connection) return;
    this.connection = null;
    this.health.enter('disconnected');
    if (this.isActive() && !this.retryTimer) this.scheduleReconnect();
  }

  private async reconnectFrom(connection: NatsConnection, link: 'alive' | 'dead'): Promise<void> {
    if (this.connection !== connection) return;
    const generation = this.connectGeneration + 1;
    await this.closeConnection(link);
    if (this.disposed || this.connection || this.connectGeneration !== generation) return;
    this.health.enter('disconnected');
    this.scheduleReconnect();
  }

  private startMonitoring(): void {
    if (this.stopWatchingDevice) return;
    const stopAppState = this.environment.onAppStateChange((state) => this.handleAppStateChange(state));
    const stopNetwork = this.environment.onNetworkChange((change) => this.handleNetworkChange(change));
    this.stopWatchingDevice = () => {
      stopAppState();
      stopNetwork();
    };
  }

  private isActive(): boolean {
    return this.environment.appState() === 'active';
  }

  private handleAppStateChange(appState: string): void {
    if (this.disposed) return;
    if (appState === 'background') this.enterBackground();
    if (appState === 'active') this.enterForeground();
  }

  private enterBackground(): void {
    this.clearRetry();
    this.health.forgetFailures();
    this.clearBackgroundGrace();
    this.backgroundSince = Date.now();
    this.backgroundGraceTimer = setTimeout(() => void this.endBackgroundGrace(), BACKGROUND_GRACE_MS);
  }

  /** Phones run no timers in the background. What arrives there comes all the same, and ends the grace in their place. */
  private handleArrival(): void {
    if (this.backgroundGraceTimer && hasPassed(BACKGROUND_GRACE_MS, this.backgroundSince)) {
      void this.endBackgroundGrace();
    }
  }

  private async endBackgroundGrace(): Promise<void> {
    this.clearBackgroundGrace();
    this.clearRetry();
    await this.closeConnection();
    this.recoverIfReconnectWasSwallowed();
  }

  private enterForeground(): void {
    const isGraceRunning = this.backgroundGraceTimer !== null;
    this.clearBackgroundGrace();
    if (isGraceRunning && this.connection) {
      if (!hasPassed(BACKGROUND_GRACE_MS, this.backgroundSince)) {
        void this.checkConnection();
        return;
      }
      // Nothing has arrived, and the grace can have ended hours ago.
      void this.closeConnection('dead');
    }
    if (this.connection || this.isClosingConnection || this.brokerUrl === '') return;
    this.clearRetry();
    this.retryCount = 0;
    void this.connect();
  }

  /** The app can come back while the old connection still drains; the foreground handler then left the connect to us. */
  private recoverIfReconnectWasSwallowed(): void {
    if (this.disposed || !this.health.isDown || this.retryTimer || !this.isActive()) return;
    natsLog.log('Foreground return landed mid-drain — scheduling the lost reconnect');
    this.scheduleReconnect();
  }

  private handleNetworkChange({ connected, type }: Pick<NetworkState, 'connected' | 'type'>): void {
    if (this.disposed) return;
    const wasConnected = this.lastNetworkConnected;
    const previousType = this.lastConnectedType;
    this.lastNetworkConnected = connected;
    if (connected === false) this.health.blameNetwork();
    // The socket tells nothing of a lost network, and may or may not have outlived it.
    const isGap = connected === false || wasConnected === false;
    if (isGap && this.isActive()) void this.checkConnection();
    if (!connected) return;
    this.lastConnectedType = type;
    if (!wasConnected && this.health.isDown) {
      if (!this.isActive()) return;
      this.retryCount = 0;
      this.scheduleReconnect();
    } else if (previousType !== null && type !== previousType) {
      this.clearNetChangeDebounce();
      this.networkChangeTimer = setTimeout(() => void this.replaceAfterNetworkChange(), NETWORK_CHANGE_DEBOUNCE_MS);
    }
  }

  /** The socket of the old network is dead even where it still looks open. In the background nothing replaces it. */
  private async replaceAfterNetworkChange(): Promise<void> {
    this.networkChangeTimer = null;
    if (this.disposed) return;
    await this.closeConnection('dead');
    if (this.disposed || !this.isActive()) return;
    this.retryCount = 0;
    this.scheduleReconnect();
  }

  private clearRetry(): void {
    if (this.retryTimer) clearTimeout(this.retryTimer);
    this.retryTimer = null;
  }

  private clearBackgroundGrace(): void {
    if (this.backgroundGraceTimer) clearTimeout(this.backgroundGraceTimer);
    this.backgroundGraceTimer = null;
  }

  private clearNetChangeDebounce(): void {
    if (this.networkChangeTimer) clearTimeout(this.networkChangeTimer);
    this.networkChangeTimer = null;
  }
}
