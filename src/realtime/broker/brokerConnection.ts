import type { NatsConnection } from '@nats-io/nats-core';

import { AbortedError } from '../../lib/aborted';
import { natsLog } from '../../telemetry/appLog';
import { timeRequest } from '../../telemetry/requestLog';
import { answersInTime, drainBounded, openWithDeadline } from './brokerDeadlines';
import { deviceEnvironment, type BrokerEnvironment } from './brokerEnvironment';
import { BrokerHealth, type NatsBrokerHealth, type NatsConnectionState } from './brokerHealth';
import { classifyConnectFailure } from './connectFailure';
import { ConnectionFaults } from './connectionFaults';
import { CONNECT_DEADLINE_MS, connectOptions } from './connectOptions';
import { Reconnects } from './reconnects';

/**
 * The one connection of the signed-in user to the broker: opens it, watches it and ends it. The client's own reconnect
 * is off: when to connect again, `Reconnects` decides.
 *
 * Every attempt and every close raises `generation`; work that waited compares it and drops out when it moved.
 */
export class NatsBrokerConnection {
  isClosing = false;
  /** When something has come over it last. */
  heardAt = 0;
  private connection: NatsConnection | null = null;
  private generation = 0;
  private disposed = false;
  private readonly health = new BrokerHealth();
  readonly onStateChange = this.health.onStateChange;
  readonly onHealthChange = this.health.onChange;
  private readonly reconnects: Reconnects;
  private readonly faults = new ConnectionFaults();
  private readonly checks = new WeakMap<NatsConnection, Promise<void>>();
  private readonly monitors = new Set<Promise<void>>();
  private readonly waiters = new Set<() => void>();

  constructor(
    readonly brokerUrl: string,
    readonly username: string,
    private readonly environment: BrokerEnvironment = deviceEnvironment,
  ) {
    this.reconnects = new Reconnects(environment, this.health, this);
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
    return { ...this.health.describe(), retry_count: this.reconnects.count, app_state: this.environment.appState() };
  }

  /** Makes one attempt and schedules the next one when it fails. Never rejects. */
  async connect(): Promise<void> {
    if (this.disposed || !this.health.isDown) return;
    this.health.enter('connecting');
    // Not before: the network may answer at once, which would begin another attempt.
    this.reconnects.watchPhone();
    const generation = ++this.generation;
    const isAbandoned = () => this.disposed || generation !== this.generation;
    try {
      const options = await connectOptions(
        this.brokerUrl,
        () => this.environment.authenticate(this.username),
        () => {
          this.heardAt = Date.now();
          this.reconnects.noteArrival();
        },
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
      const monitor = this.followStatus(connection).finally(() => this.monitors.delete(monitor));
      this.monitors.add(monitor);
      this.health.enterConnected();
    } catch (error) {
      if (isAbandoned()) return;
      natsLog.warn('Connection failed:', error);
      this.recordFailure(error);
      this.reconnects.schedule();
    }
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
        this.waiters.delete(giveUp);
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
      this.waiters.add(giveUp);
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
    const check = this.checks.get(connection) ?? this.dropIfDead(connection);
    this.checks.set(connection, check);
    await check;
  }

  /** Also gets a new authorisation from the broker, which then covers printers that were added meanwhile. */
  async forceReconnect(): Promise<void> {
    if (this.disposed) return;
    await this.close();
    // In the pocket the link stays closed: the user's return connects.
    if (this.disposed || this.environment.appState() === 'background') return;
    await this.reconnects.now();
  }

  /** A dead link is dropped: nobody is there to end it with, and waiting for that would only delay the next one. */
  async close(link: 'alive' | 'dead' = 'alive'): Promise<void> {
    const { connection } = this;
    this.generation += 1;
    this.connection = null;
    if (!connection || link === 'dead') {
      connection?.close().catch(() => {}); // its errors tell nothing new
      this.health.enter('disconnected');
      return;
    }
    this.isClosing = true;
    this.health.enter('disconnected');
    await drainBounded(connection);
    this.isClosing = false;
  }

  async dispose(): Promise<void> {
    this.disposed = true;
    for (const giveUp of [...this.waiters]) giveUp();
    this.reconnects.stop();
    this.health.stop();
    await this.close();
    await Promise.allSettled(this.monitors);
  }

  private usableConnection(): NatsConnection | null {
    const { connection } = this;
    const isUsable =
      this.getConnectionState() === 'connected' && connection && !connection.isClosed() && !connection.isDraining();
    return isUsable ? connection : null;
  }

  private recordFailure(error: unknown): void {
    const kind = classifyConnectFailure(error, this.reconnects.hasNetwork);
    if (kind === 'authRejected') this.environment.forgetCredentials();
    // Failures in the background count for nothing: nobody is looking.
    if (this.environment.appState() === 'background') this.health.enter('disconnected');
    else this.health.enterFailed(kind);
  }

  private async dropIfDead(connection: NatsConnection): Promise<void> {
    if (!(await answersInTime(connection))) await this.reconnectFrom(connection, 'dead');
    this.checks.delete(connection);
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
    this.reconnects.scheduleIfSeen();
  }

  private async reconnectFrom(connection: NatsConnection, link: 'alive' | 'dead'): Promise<void> {
    if (this.connection !== connection) return;
    const generation = this.generation + 1;
    await this.close(link);
    if (this.disposed || this.connection || this.generation !== generation) return;
    this.reconnects.schedule();
  }
}
