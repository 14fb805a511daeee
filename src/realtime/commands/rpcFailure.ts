import { isMessage, type Message } from '@bufbuild/protobuf';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyFailureSchema, type ReplyFailure } from '../../protocol/velmarin/devlane/shared/v1/reply_failure_pb';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { NatsNotConnectedError } from '../assets/assetErrors';
import {
  isConnectionTeardownError,
  isNoRespondersError,
  isPermissionViolationError,
  isTimeoutError,
} from '../broker/brokerErrors';

export type RpcFailureCause = 'rejected' | 'offline' | 'noResponders' | 'timeout' | 'denied' | 'unknown';

/** Any reply of a printer: its oneof `reply` holds the failure or the command's own success. */
export type CommandReply = Message & { reply: { case?: string; value?: unknown } };

/** The printer was busy or in the wrong state: that happens, and is no fault of ours. */
const SOFT_REPLY_ERRORS: ReadonlySet<ReplyError> = new Set([
  ReplyError.INVALID_STATE_FOR_REQUEST,
  ReplyError.STATE_TRANSITION_PENDING,
  ReplyError.TASK_REQUEST_IN_PROGRESS,
]);

/** The printer answered that it declines the command or could not carry it out. */
export class RpcFailureError extends Error {
  override readonly name = 'RpcFailureError';

  constructor(
    readonly replyError: ReplyError,
    errorMessage: string,
  ) {
    super(`${errorMessage} (${replyErrorName(replyError)})`);
  }
}

/** Newer printers know codes that this app has no name for. */
export function replyErrorName(code: number): string {
  return ReplyError[code] ?? String(code);
}

export function replyFailure({ reply }: CommandReply): ReplyFailure | null {
  return reply.case === 'failure' && isMessage(reply.value, ReplyFailureSchema) ? reply.value : null;
}

export function throwIfFailure<Reply extends CommandReply>(reply: Reply): Reply {
  const failure = replyFailure(reply);
  if (failure) throw new RpcFailureError(failure.replyError, failure.errorMessage);
  return reply;
}

export function classifyRpcFailure(error: unknown): RpcFailureCause {
  if (error instanceof RpcFailureError) return 'rejected';
  if (error instanceof NatsNotConnectedError || isConnectionTeardownError(error)) return 'offline';
  if (isNoRespondersError(error)) return 'noResponders';
  if (isTimeoutError(error)) return 'timeout';
  if (isPermissionViolationError(error)) return 'denied';
  return 'unknown';
}

/**
 * Reports a failed command once. `restFallback` is "ok" when the REST service did it instead, else the class of that
 * service's failure, and absent when it was not asked.
 */
export function reportRpcFailure(op: string, error: unknown, serial?: string, restFallback?: string): void {
  const cause = classifyRpcFailure(error);
  const isRecovered = restFallback === 'ok';
  const rejection = error instanceof RpcFailureError ? error.replyError : null;
  const replyErrorText = rejection === null ? undefined : replyErrorName(rejection);
  const diagnostics = error instanceof NatsNotConnectedError ? error.diagnostics : undefined;
  const isExpected =
    isRecovered ||
    cause === 'offline' ||
    cause === 'noResponders' ||
    (rejection !== null && SOFT_REPLY_ERRORS.has(rejection));

  reportUserFacingFailure({
    area: 'printer-command',
    op,
    cause,
    error,
    level: isExpected ? 'warning' : 'error',
    surface: isRecovered ? undefined : 'toast',
    tags: {
      'rpc.reply_error': replyErrorText,
      'rest.fallback': restFallback,
      'nats.state': diagnostics && String(diagnostics.state),
    },
    context: { serial, reply_error: replyErrorText, nats: diagnostics },
    fingerprint: isRecovered ? ['ui-failure', 'printer-command', op, cause, 'recovered'] : undefined,
  });
}
