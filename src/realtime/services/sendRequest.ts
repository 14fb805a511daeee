import { create, fromBinary, toBinary, type Message } from '@bufbuild/protobuf';
import type { NatsConnection } from '@nats-io/nats-core';

import { requestsFor, type DevlaneModelId, type RequestFields, type RequestName } from './modelServices';
import { debugMessage } from './serviceApiDebug';
import { assertSubjectSafe, resolveSubject, SubjectRouting } from './subjects';

const DEFAULT_REQUEST_TIMEOUT_MS = 1000;

/** One request with what it asks. `ask` makes it. */
export interface PrinterRequest {
  readonly name: RequestName;
  readonly fields: RequestFields<RequestName>;
}

/** Any reply of a printer: its oneof `reply` holds the failure or the request's own success. */
export type PrinterReply = Message & { reply: { case?: string; value?: unknown } };

interface RequestOptions {
  replyMs: number;
  signal?: AbortSignal;
  /** Runs when the connection is there, just before the request goes out. What it throws keeps it back. */
  beforeSend?: () => void | Promise<void>;
}

/** Asks the printer once. Gives its reply, also when that is a refusal. */
export type AskPrinter = (request: PrinterRequest, options: RequestOptions) => Promise<PrinterReply>;

export function ask<Name extends RequestName>(name: Name, fields: RequestFields<Name>): PrinterRequest {
  return { name, fields };
}

/** Asks one printer over the broker, once, and gives its reply, also when that is a refusal. */
export async function sendRequest(
  connection: NatsConnection,
  model: DevlaneModelId,
  serial: string,
  { name, fields }: PrinterRequest,
  timeoutMs = DEFAULT_REQUEST_TIMEOUT_MS,
): Promise<PrinterReply> {
  assertSubjectSafe(serial);
  const entry = requestsFor(model)[name];
  if (!entry) throw new Error(`${name} is not supported on this printer`);
  const subject = resolveSubject(entry.template, new SubjectRouting(serial).toSubjectParams());
  const request = create(entry.request, fields);
  debugMessage('→ request', subject, entry.request, request);
  const { data } = await connection.request(subject, toBinary(entry.request, request), { timeout: timeoutMs });
  const reply = fromBinary(entry.reply, data);
  debugMessage('← reply', subject, entry.reply, reply);
  return reply as PrinterReply;
}
