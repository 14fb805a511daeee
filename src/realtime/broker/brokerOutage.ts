import { hasPassed } from '../../lib/hasPassed';
import type { ConnectFailureKind } from './connectFailure';

export const REALTIME_OUTAGE_GRACE_MS = 10_000;

/** Failures to connect, and whether they have lasted long enough to count as an outage. */
export interface BrokerOutage {
  readonly isRealtimeUnavailable: boolean;
  readonly failureKind: ConnectFailureKind | null;
  readonly outageStartedAt: number | null;
  readonly consecutiveFailures: number;
}

export const NO_OUTAGE: BrokerOutage = {
  isRealtimeUnavailable: false,
  failureKind: null,
  outageStartedAt: null,
  consecutiveFailures: 0,
};

export function withFailure(before: BrokerOutage, failureKind: ConnectFailureKind): BrokerOutage {
  const outageStartedAt = before.outageStartedAt ?? Date.now();
  return {
    isRealtimeUnavailable: before.isRealtimeUnavailable || hasPassed(REALTIME_OUTAGE_GRACE_MS, outageStartedAt),
    failureKind,
    outageStartedAt,
    consecutiveFailures: before.consecutiveFailures + 1,
  };
}
