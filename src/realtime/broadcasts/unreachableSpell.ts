import { Sentry } from '../../telemetry/crashReporting';
import { natsLog } from '../../telemetry/appLog';
import { titledError } from '../../telemetry/titledError';

const REPORT_AFTER_MS = 60_000;

/** Follows how long a printer that was once heard from stays silent, and reports a long silence once. */
export class UnreachableSpell {
  private everDelivered = false;
  private since: number | null = null;
  private rounds = 0;
  private isReported = false;

  constructor(private readonly natsSerial: string) {}

  noteUnreachable(error: unknown): void {
    if (!this.everDelivered) return;
    const now = Date.now();
    this.since ??= now;
    this.rounds += 1;
    const unreachableMs = now - this.since;
    if (this.isReported || unreachableMs < REPORT_AFTER_MS) return;
    this.isReported = true;
    Sentry.captureException(titledError('PrinterUnreachable', 'Printer unreachable over NATS'), {
      level: 'warning',
      fingerprint: ['nats', 'printer-unreachable'],
      tags: { 'nats.error': error instanceof Error ? error.name : typeof error },
      extra: { serial: this.natsSerial, unreachable_ms: unreachableMs, rounds: this.rounds, error: String(error) },
    });
  }

  noteReachable(): void {
    this.everDelivered = true;
    if (this.since === null) return;
    if (this.isReported) {
      const unreachableMs = Date.now() - this.since;
      natsLog.log(`${this.natsSerial} reachable again after ${unreachableMs}ms`);
      Sentry.logInfo('Printer reachable over NATS', {
        serial: this.natsSerial,
        unreachable_ms: unreachableMs,
        rounds: this.rounds,
      });
    }
    this.since = null;
    this.rounds = 0;
    this.isReported = false;
  }
}
