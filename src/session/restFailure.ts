import { HttpError } from '../lib/http';
import { type FailureReport, reportUserFacingFailure } from '../telemetry/failureReport';
import { UnansweredError } from './askAnew';

type RestFailureCause = 'cancelled' | 'network' | 'unauthorised' | 'server' | 'client' | 'unknown';

interface RestFailureContext {
  status?: number;
  method?: string;
  /** Without the query, which can hold what no report may. */
  path?: string;
  error_code?: string;
}

interface RestFailureDetails {
  cause: Exclude<RestFailureCause, 'cancelled' | 'unauthorised'>;
  error?: unknown;
  level: 'warning' | 'error';
  tags: { 'http.status_code': number | undefined };
  context: RestFailureContext;
}

export function classifyRestFailure(error: unknown): RestFailureCause {
  if (error instanceof Error && error.name === 'SessionChangedError') {
    return 'cancelled';
  }
  if (!(error instanceof HttpError)) {
    return 'unknown';
  }
  const { status, cancelled } = error;
  if (cancelled) {
    return 'cancelled';
  }
  if (status === undefined) {
    return 'network';
  }
  if (status === 401) {
    return 'unauthorised';
  }
  if (status >= 500) {
    return 'server';
  }
  return status >= 400 ? 'client' : 'unknown';
}

/** The service has judged: there is no such thing, or it is not for this user. */
export function isRefused(error: unknown): boolean {
  return error instanceof HttpError && (error.status === 403 || error.status === 404);
}

export function restFailureDetail(error: unknown): RestFailureContext {
  if (!(error instanceof HttpError)) {
    return {};
  }
  const { status, method, url, code } = error;
  return {
    ...(status !== undefined && { status }),
    method,
    path: url.split('?')[0],
    ...(code !== undefined && { error_code: code }),
  };
}

/** `null` for failures that are no news: the caller gave up, or the session is over. */
export function restFailureDetails(error: unknown): RestFailureDetails | null {
  const cause = classifyRestFailure(error);
  if (cause === 'cancelled' || cause === 'unauthorised') {
    return null;
  }
  const context = restFailureDetail(error);
  return {
    cause,
    ...(!(error instanceof HttpError) && { error }),
    level: cause === 'network' ? 'warning' : 'error',
    tags: { 'http.status_code': context.status },
    context,
  };
}

/** A failed refetch behind data on show, or one that the app's way to the background cut off, is seen by nobody. */
export function isQueryFailureShown(hasData: boolean, interrupted: boolean): boolean {
  return !hasData && !interrupted;
}

export function reportRestFailure(op: string, error: unknown, surface: NonNullable<FailureReport['surface']>): void {
  const details = restFailureDetails(error instanceof UnansweredError ? error.cause : error);
  if (details) {
    reportUserFacingFailure({ area: 'rest', op, surface, ...details, context: { ...details.context } });
  }
}
