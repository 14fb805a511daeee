import { errorChain, errorChainHasName } from '../../lib/errorChain';

/** There is no usable broker connection. */
export class NatsNotConnectedError extends Error {
  constructor(
    message: string,
    /** the broker's health at that moment, for failure reports */
    readonly diagnostics?: Readonly<Record<string, unknown>>,
  ) {
    super(message);
  }
}

// The broker client's errors are told apart by name: bundlers rename its classes.
const CONNECTION_TEARDOWN_ERROR_NAMES: ReadonlySet<string> = new Set([
  'DrainingConnectionError',
  'ClosedConnectionError',
]);
const RETRIABLE_RPC_ERROR_NAMES: ReadonlySet<string> = new Set([
  'NoResponders',
  'TimeoutError',
  ...CONNECTION_TEARDOWN_ERROR_NAMES,
]);
const JETSTREAM_UNAVAILABLE_ERROR_NAMES: ReadonlySet<string> = new Set([
  'NoResponders',
  'TimeoutError',
  'JetStreamNotEnabled',
]);
export const AUTH_ERROR_NAMES: ReadonlySet<string> = new Set(['AuthorizationError', 'UserAuthenticationExpiredError']);

const NO_RESPONDERS = new Set(['NoResponders']);
const TIMEOUT = new Set(['TimeoutError']);
const STREAM_NOT_FOUND = new Set(['StreamNotFoundError']);
const PERMISSION_VIOLATION = new Set(['PermissionViolationError']);
const NEVER_SENT = new Set([...NO_RESPONDERS, ...PERMISSION_VIOLATION, ...CONNECTION_TEARDOWN_ERROR_NAMES]);

/** The link went away while a request waited for its reply. The client has no name of its own for this. */
function isConnectionLostError(error: unknown): boolean {
  return errorChain(error).some(({ name, message }) => name === 'RequestError' && message === 'connection closed');
}

/** The connection is draining, closed or lost. */
export function isConnectionTeardownError(error: unknown): boolean {
  return errorChainHasName(error, CONNECTION_TEARDOWN_ERROR_NAMES) || isConnectionLostError(error);
}

/** Another attempt may get through. The request of the failed one may have arrived all the same. */
export function isRetriableRpcError(error: unknown): boolean {
  return errorChainHasName(error, RETRIABLE_RPC_ERROR_NAMES) || isConnectionLostError(error);
}

/** The request certainly reached nobody, so that sending it again cannot double it. */
export function isUndeliveredError(error: unknown): boolean {
  return errorChainHasName(error, NEVER_SENT);
}

export function isNoRespondersError(error: unknown): boolean {
  return errorChainHasName(error, NO_RESPONDERS);
}

export function isTimeoutError(error: unknown): boolean {
  return errorChainHasName(error, TIMEOUT);
}

export function isJetStreamUnavailableError(error: unknown): boolean {
  return errorChainHasName(error, JETSTREAM_UNAVAILABLE_ERROR_NAMES);
}

export function isStreamNotFoundError(error: unknown): boolean {
  return errorChainHasName(error, STREAM_NOT_FOUND);
}

export function isPermissionViolationError(error: unknown): boolean {
  return errorChainHasName(error, PERMISSION_VIOLATION);
}

/** Looks at the error itself only. */
export function isSubscriptionLimitError(error: unknown): boolean {
  return (
    error instanceof Error &&
    error.name === 'ProtocolError' &&
    error.message.toLowerCase().includes('maximum subscriptions exceeded')
  );
}
