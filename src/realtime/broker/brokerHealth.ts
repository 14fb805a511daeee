import { Timer } from '../../lib/timer';
import { natsLog } from '../../telemetry/appLog';
import { NO_OUTAGE, REALTIME_OUTAGE_GRACE_MS, withFailure, type BrokerOutage } from './brokerOutage';
import type { ConnectFailureKind } from './connectFailure';

/** "unavailable" is not connected while a realtime outage is declared. */
export type NatsConnectionState = 'disconnected' | 'connecting' | 'connected' | 'unavailable';

export interface NatsBrokerHealth extends BrokerOutage {
  readonly state: NatsConnectionState;
  readonly everConnected: boolean;
}

export const INITIAL_BROKER_HEALTH: NatsBrokerHealth = Object.freeze({
  state: 'disconnected',
  ...NO_OUTAGE,
  everConnected: false,
});

/** The one record of how the connection stands, for all who ask or listen. */
export class BrokerHealth {
  /** The same object until one of its fields changes. */
  current = INITIAL_BROKER_HEALTH;
  private stateChangedAt = Date.now();
  private readonly outageGrace = new Timer();
  private readonly stateListeners = new Set<(state: NatsConnectionState) => void>();
  private readonly listeners = new Set<() => void>();

  readonly onStateChange = (listener: (state: NatsConnectionState) => void): (() => void) => {
    this.stateListeners.add(listener);
    listener(this.current.state);
    return () => this.stateListeners.delete(listener);
  };

  readonly onChange = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };

  /** There is no connection, and none on its way. */
  get isDown(): boolean {
    return this.current.state === 'disconnected' || this.current.state === 'unavailable';
  }

  enter(state: NatsConnectionState): void {
    this.change({ state });
  }

  enterConnected(): void {
    if (this.current.isRealtimeUnavailable) natsLog.log('realtime outage over');
    this.stop();
    this.change({ ...NO_OUTAGE, state: 'connected', everConnected: true });
  }

  enterFailed(kind: ConnectFailureKind): void {
    const outage = withFailure(this.current, kind);
    if (!outage.isRealtimeUnavailable && !this.outageGrace.isRunning) {
      this.outageGrace.start(REALTIME_OUTAGE_GRACE_MS, () => {
        this.change({ isRealtimeUnavailable: true });
        if (this.current.state !== 'connecting') this.enter('unavailable');
      });
    }
    this.change(outage);
    this.enter(this.current.isRealtimeUnavailable ? 'unavailable' : 'disconnected');
  }

  /** The network has gone, which explains failures that had another reason until now. */
  blameNetwork(): void {
    if (this.current.outageStartedAt !== null) this.change({ failureKind: 'offline' });
  }

  forgetFailures(): void {
    const { state } = this.current;
    this.stop();
    this.change({ ...NO_OUTAGE, state: state === 'unavailable' ? 'disconnected' : state });
  }

  stop(): void {
    this.outageGrace.stop();
  }

  /** The health at this moment, in the form that failure reports carry. */
  describe() {
    const now = Date.now();
    const { current } = this;
    return {
      state: current.state,
      state_ms: now - this.stateChangedAt,
      outage_declared: current.isRealtimeUnavailable,
      outage_ms: current.outageStartedAt === null ? null : now - current.outageStartedAt,
      consecutive_failures: current.consecutiveFailures,
      failure_kind: current.failureKind,
      ever_connected: current.everConnected,
    };
  }

  private change(change: Partial<NatsBrokerHealth>): void {
    const before = this.current;
    if (Object.entries(change).every(([field, value]) => before[field as keyof NatsBrokerHealth] === value)) return;
    const next = Object.freeze({ ...before, ...change });
    if (next.isRealtimeUnavailable && !before.isRealtimeUnavailable) {
      natsLog.warn(`realtime outage declared after ${next.consecutiveFailures} failures (${next.failureKind})`);
      this.stop();
    }
    const hasMoved = next.state !== before.state;
    if (hasMoved) {
      const now = Date.now();
      natsLog.log(`state: ${before.state} -> ${next.state} (after ${now - this.stateChangedAt}ms)`);
      this.stateChangedAt = now;
    }
    this.current = next;
    for (const listener of [...this.listeners]) listener();
    if (!hasMoved) return;
    for (const listener of [...this.stateListeners]) listener(next.state);
  }
}
