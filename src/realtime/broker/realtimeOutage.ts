/*
 * Turns the broker's health into a flat description of an outage. It keeps no state, so the caller
 * passes in the start of the outage that was dismissed.
 */
import type { NatsBrokerHealth } from './brokerHealth';
import type { ConnectFailureKind } from './connectFailure';

export interface RealtimeOutage {
  isUnavailable: boolean;
  /** the user should hear of it: not his own phone's doing, and not dismissed */
  shouldNotify: boolean;
  kind: ConnectFailureKind | null;
  startedAt: number | null;
  attempts: number;
  everConnected: boolean;
  isConnected: boolean;
}

export function computeOutage(health: NatsBrokerHealth, dismissedStart: number | null): RealtimeOutage {
  const { isRealtimeUnavailable, failureKind, outageStartedAt } = health;
  // An outage is known by its start: dismissed at 1000 it stays quiet, but one begun at 5000
  // notifies again. Two nulls are no match.
  const isDismissed = outageStartedAt !== null && outageStartedAt === dismissedStart;
  return {
    isUnavailable: isRealtimeUnavailable,
    shouldNotify: isRealtimeUnavailable && failureKind !== 'offline' && !isDismissed,
    kind: failureKind,
    startedAt: outageStartedAt,
    attempts: health.consecutiveFailures,
    everConnected: health.everConnected,
    isConnected: health.state === 'connected',
  };
}
