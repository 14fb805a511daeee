import { hasPassed } from '../../lib/hasPassed';
import { natsLog } from '../../telemetry/appLog';
import type { NatsBrokerHealth } from './brokerHealth';
import type { ConnectFailureKind } from './connectFailure';

export const REALTIME_OUTAGE_GRACE_MS = 10_000;

type OutageHealth = Pick<
  NatsBrokerHealth,
  'isRealtimeUnavailable' | 'failureKind' | 'outageStartedAt' | 'consecutiveFailures'
>;

/** Failures to connect, and whether they have lasted long enough to count as an outage. */
export class BrokerOutage {
  private startedAt: number | null = null;
  private failures = 0;
  private kind: ConnectFailureKind | null = null;
  private declared = false;
  private graceTimer: ReturnType<typeof setTimeout> | null = null;

  /** `onGraceEnd` hears when the first failure is so old that an outage has to be declared. */
  constructor(private readonly onGraceEnd: () => void) {}

  get isDeclared(): boolean {
    return this.declared;
  }

  get health(): OutageHealth {
    return {
      isRealtimeUnavailable: this.declared,
      failureKind: this.kind,
      outageStartedAt: this.startedAt,
      consecutiveFailures: this.failures,
    };
  }

  addFailure(kind: ConnectFailureKind): void {
    this.failures += 1;
    this.kind = kind;
    this.startedAt ??= Date.now();
    if (this.declared) return;
    if (hasPassed(REALTIME_OUTAGE_GRACE_MS, this.startedAt)) this.declare();
    else this.graceTimer ??= setTimeout(() => this.endGrace(), REALTIME_OUTAGE_GRACE_MS);
  }

  /** The network has gone, which explains failures that had another reason until now. */
  blameNetwork(): boolean {
    if (this.startedAt === null) return false;
    this.kind = 'offline';
    return true;
  }

  declare(): void {
    if (this.declared) return;
    natsLog.warn(`realtime outage declared after ${this.failures} failures (${this.kind})`);
    this.stopGrace();
    this.declared = true;
  }

  reset(): void {
    this.stopGrace();
    this.declared = false;
    this.failures = 0;
    this.startedAt = null;
    this.kind = null;
  }

  stopGrace(): void {
    if (this.graceTimer) clearTimeout(this.graceTimer);
    this.graceTimer = null;
  }

  private endGrace(): void {
    this.graceTimer = null;
    this.onGraceEnd();
  }
}
