import { NatsNotConnectedError } from '../../realtime/broker/brokerErrors';
import {
  classifyRpcFailure,
  replyErrorName,
  reportRpcFailure,
  RpcFailureError,
} from '../../realtime/commands/rpcFailure';
import { AnalyticsEvent, trackEvent, type EventProperties } from '../../telemetry/analytics';

function trackCommandFailed(
  operation: string,
  error: unknown,
  natsSerial: string | null,
  properties?: EventProperties,
): void {
  trackEvent(AnalyticsEvent.PrinterCommandFailed, {
    ...properties,
    command: operation,
    cause: classifyRpcFailure(error),
    reply_error: error instanceof RpcFailureError ? replyErrorName(error.replyError) : null,
    serial: natsSerial,
  });
}

/** Tells the developers of a command that did not work. The screen tells the user. */
export function reportCommandFailure(
  operation: string,
  error: unknown,
  natsSerial: string | null,
  properties?: EventProperties,
): void {
  reportRpcFailure(operation, error, natsSerial ?? undefined);
  trackCommandFailed(operation, error, natsSerial, properties);
}

/** For a command where no printer can be reached at all. */
export function failWithoutPrinter(operation: string, properties?: EventProperties): never {
  const error = new NatsNotConnectedError('NATS not connected');
  reportCommandFailure(operation, error, null, properties);
  throw error;
}
