import { trackEvent } from '../../telemetry/analytics';
import { AnalyticsEvent } from '../../telemetry/analyticsEvents';
import type { PairingErrorCode } from './pairingErrors';

export type PairingStage = 'scan' | 'code' | 'success';
export type PairingMethod = 'qr' | 'code' | 'link';

interface PairingSession {
  /** Typing a code and scanning one can lie above each other; together they are one attempt of the user. */
  flows: number;
  startedAt: number;
  paired: boolean;
}

let session: PairingSession | null = null;

interface LastSeen {
  stage: PairingStage;
  hasError: boolean;
}

/** Counts a pairing screen in. Call what it gives when the screen goes, with what it showed last. */
export function enterPairing(initialStage: PairingStage, camera: string): (lastSeen: LastSeen) => void {
  if (session) {
    session.flows += 1;
  } else {
    session = { flows: 1, startedAt: Date.now(), paired: false };
    trackEvent(AnalyticsEvent.PrinterPairingStarted, { initial_stage: initialStage, camera });
  }
  const entered = session;

  return ({ stage, hasError }) => {
    entered.flows -= 1;
    if (entered.flows > 0) return;
    if (session === entered) session = null;
    if (entered.paired || stage === 'success') return;
    trackEvent(AnalyticsEvent.PrinterPairingCancelled, {
      stage,
      had_error: hasError,
      duration_ms: Date.now() - entered.startedAt,
    });
  };
}

export function trackPaired(method: PairingMethod, serial: string, registrationMs: number): void {
  if (session) session.paired = true;
  trackEvent(AnalyticsEvent.PrinterPaired, {
    method,
    serial,
    duration_ms: session && Date.now() - session.startedAt,
    registration_ms: registrationMs,
  });
}

export function trackPairingFailed(method: PairingMethod, cause: PairingErrorCode): void {
  trackEvent(AnalyticsEvent.PrinterPairingFailed, { method, cause });
}
