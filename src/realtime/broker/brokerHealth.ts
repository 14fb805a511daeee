import type { ConnectFailureKind } from './connectFailure';

/** "unavailable" is not connected while a realtime outage is declared. */
export type NatsConnectionState = 'disconnected' | 'connecting' | 'connected' | 'unavailable';

export interface NatsBrokerHealth {
  readonly state: NatsConnectionState;
  readonly isRealtimeUnavailable: boolean;
  readonly failureKind: ConnectFailureKind | null;
  readonly outageStartedAt: number | null;
  readonly consecutiveFailures: number;
  readonly everConnected: boolean;
}

/** The health at one moment, in the form that failure reports carry. */
export interface NatsHealthDiagnostics {
  state: NatsConnectionState;
  state_ms: number;
  outage_declared: boolean;
  outage_ms: number | null;
  consecutive_failures: number;
  failure_kind: ConnectFailureKind | null;
  ever_connected: boolean;
  retry_count: number;
  app_state: string;
}

export const INITIAL_BROKER_HEALTH: NatsBrokerHealth = Object.freeze({
  state: 'disconnected',
  isRealtimeUnavailable: false,
  failureKind: null,
  outageStartedAt: null,
  consecutiveFailures: 0,
  everConnected: false,
});

export function sameHealth(a: NatsBrokerHealth, b: NatsBrokerHealth): boolean {
  return (
    a.state === b.state &&
    a.isRealtimeUnavailable === b.isRealtimeUnavailable &&
    a.failureKind === b.failureKind &&
    a.outageStartedAt === b.outageStartedAt &&
    a.consecutiveFailures === b.consecutiveFailures &&
    a.everConnected === b.everConnected
  );
}
