import { errorChainHasName } from '../../lib/errorChain';
import { AUTH_ERROR_NAMES } from './brokerErrors';

export type ConnectFailureKind =
  'offline' | 'authUnavailable' | 'authRejected' | 'timeout' | 'serviceUnavailable' | 'unreachable' | 'unknown';

/** Raised when the broker credentials or the access token could not be had, before the broker was asked at all. */
export class NatsAuthStageError extends Error {
  override name = 'NatsAuthStageError';

  constructor(cause: unknown) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
  }
}

const AUTH_STAGE_ERROR_NAMES: ReadonlySet<string> = new Set(['NatsAuthStageError']);
const DEADLINE_MESSAGE = /did not complete within \d+ms$/;

export function classifyConnectFailure(error: unknown, networkConnected: boolean | null): ConnectFailureKind {
  if (networkConnected === false) return 'offline';
  if (errorChainHasName(error, AUTH_STAGE_ERROR_NAMES)) return 'authUnavailable';
  if (errorChainHasName(error, AUTH_ERROR_NAMES)) return 'authRejected';
  if (!(error instanceof Error)) return 'unknown';
  // The client and our own deadlines tell these two apart by their message alone.
  if (DEADLINE_MESSAGE.test(error.message)) return 'timeout';
  if (error.message === 'connection refused') return 'serviceUnavailable';
  return 'unreachable';
}
