import { isPastSpeaking } from '../session/sessionGate';
import { type CrashLevel, Sentry } from './crashReporting';
import { titledError } from './titledError';

export interface FailureReport {
  /** The part of the app, such as `printer-command`. */
  area: string;
  /** The operation that failed, such as `pause`. */
  op: string;
  /** The short cause word of the area's own classification. */
  cause: string;
  error?: unknown;
  /** `error` unless the failure was expected or recovered. */
  level?: CrashLevel;
  /** Where the user saw it; absent when a fallback succeeded and he saw nothing. */
  surface?: 'toast' | 'inline';
  tags?: Record<string, string | number | boolean | undefined>;
  context?: Record<string, unknown>;
  /** Replaces the grouping by area, operation and cause. */
  fingerprint?: string[];
}

/** Reports a failure that the user met, once, from where it is handled. */
export function reportUserFacingFailure(report: FailureReport): void {
  if (isPastSpeaking()) return;
  const { area, op, cause, surface } = report;
  const message = `${area} ${op} failed: ${cause}`;

  Sentry.addBreadcrumb({ category: 'ui-failure', message, level: 'error' });
  Sentry.captureException(report.error instanceof Error ? report.error : titledError('UserFacingFailure', message), {
    level: report.level ?? 'error',
    tags: {
      'failure.area': area,
      'failure.op': op,
      'failure.cause': cause,
      'failure.surface': surface,
      ...report.tags,
    },
    contexts: { failure: { area, op, cause, surface, ...report.context } },
    fingerprint: report.fingerprint ?? ['ui-failure', area, op, cause],
  });
}
