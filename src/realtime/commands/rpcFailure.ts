import { isMessage } from '@bufbuild/protobuf';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyFailureSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_failure_pb';
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import {
  isConnectionTeardownError,
  isNoRespondersError,
  isPermissionViolationError,
  isTimeoutError,
  NatsNotConnectedError,
} from '../broker/brokerErrors';
import type { PrinterReply } from '../services/sendRequest';

type RpcFailureCause = 'rejected' | 'offline' | 'noResponders' | 'timeout' | 'denied' | 'unknown';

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

/** The printer may have carried out the command: its reply got lost, and its broadcasts have not shown the effect. */
export class NoAnswerError extends Error {
  override readonly name = 'NoAnswerError';

  constructor(cause: unknown) {
    super('The printer did not answer', { cause });
  }
}

/** Nobody took the command, and the printer gives no other sign of life. Old firmware leaves single requests without a taker. */
export class PrinterAwayError extends Error {
  override readonly name = 'PrinterAwayError';

  constructor(cause: unknown) {
    super('The printer is offline', { cause });
  }
}

/** Newer printers know codes that this app has no name for. */
export function replyErrorName(code: number): string {
  return ReplyError[code] ?? String(code);
}

/** Null when the printer took the command. */
export function refusalOf({ reply }: PrinterReply): RpcFailureError | null {
  if (reply.case !== 'failure' || !isMessage(reply.value, ReplyFailureSchema)) return null;
  return new RpcFailureError(reply.value.replyError, reply.value.errorMessage);
}

/** The printer was busy or in the wrong state: that happens, and is no fault of ours. */
export function isStateRefusal({ replyError }: RpcFailureError): boolean {
  return [
    ReplyError.INVALID_STATE_FOR_REQUEST,
    ReplyError.STATE_TRANSITION_PENDING,
    ReplyError.TASK_REQUEST_IN_PROGRESS,
  ].includes(replyError);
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
  const refusal = error instanceof RpcFailureError ? error : null;
  const replyErrorText = refusal ? replyErrorName(refusal.replyError) : undefined;
  const diagnostics = error instanceof NatsNotConnectedError ? error.diagnostics : undefined;
  const isExpected =
    isRecovered || cause === 'offline' || cause === 'noResponders' || (refusal !== null && isStateRefusal(refusal));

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
