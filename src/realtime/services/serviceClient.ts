/*
 * Turns a table of request entries into a client class that sends them. A generated method passes
 * its entry's template and schemas to _requestReply, which resolves the subject for the client's
 * serial, encodes the message, waits for one answer and decodes it. The base class holds the
 * connection and the routing, which the broadcast clients build on as well.
 */
import { fromBinary, toBinary, type DescMessage, type MessageShape } from '@bufbuild/protobuf';
import type { NatsConnection, RequestOptions as NatsRequestOptions } from '@nats-io/nats-core';

import { debugMessage } from './serviceApiDebug';
import { resolveSubject, SubjectRouting } from './subjects';

export const DEFAULT_REQUEST_TIMEOUT_MS = 1000;

export type RequestOptions = Partial<Pick<NatsRequestOptions, 'timeout' | 'headers' | 'noMux' | 'reply'>>;

/** A request subject with the types of its two messages. */
export interface RequestEntry<Request extends DescMessage = DescMessage, Reply extends DescMessage = DescMessage> {
  template: string;
  request: Request;
  reply: Reply;
}

type RequestTable = Record<string, RequestEntry>;

/**
 * Takes whole messages, so a caller makes them with `create` first; a plain object of fields
 * doesn't fit the type.
 */
type RequestMethods<Table extends RequestTable> = {
  [Name in keyof Table]: (
    request: MessageShape<Table[Name]['request']>,
    options?: RequestOptions,
  ) => Promise<MessageShape<Table[Name]['reply']>>;
};

type RequestsClientClass<Table extends RequestTable> = new (
  connection: NatsConnection,
  serial: string,
) => ServiceClientBase & RequestMethods<Table>;

export class ServiceClientBase {
  protected readonly routing: SubjectRouting;

  constructor(
    protected readonly connection: NatsConnection,
    serial: string,
  ) {
    this.routing = new SubjectRouting(serial);
  }

  /**
   * The default holds for a missing or undefined timeout, while 0 is passed on. A request that
   * fails or times out rejects, and its trace then shows the request without a reply.
   */
  async _requestReply<Request extends DescMessage, Reply extends DescMessage>(
    template: string,
    requestSchema: Request,
    replySchema: Reply,
    request: MessageShape<Request>,
    { timeout = DEFAULT_REQUEST_TIMEOUT_MS, ...options }: RequestOptions = {},
  ): Promise<MessageShape<Reply>> {
    const subject = resolveSubject(template, this.routing.toSubjectParams());
    debugMessage('→ request', subject, requestSchema, request);
    const { data } = await this.connection.request(subject, toBinary(requestSchema, request), { ...options, timeout });
    const reply = fromBinary(replySchema, data);
    debugMessage('← reply', subject, replySchema, reply);
    return reply;
  }
}

/** A client class with one method per entry of the table. */
export function requestsClientClass<Table extends RequestTable>(table: Table): RequestsClientClass<Table> {
  class RequestsRepliesServiceClient extends ServiceClientBase {}
  for (const [name, { template, request, reply }] of Object.entries(table)) {
    Object.defineProperty(RequestsRepliesServiceClient.prototype, name, {
      // A plain function and not an arrow, because it needs the client as `this`; the method fails
      // when it is called detached from its client.
      value(this: ServiceClientBase, message: MessageShape<DescMessage>, options?: RequestOptions) {
        return this._requestReply(template, request, reply, message, options);
      },
    });
  }
  return RequestsRepliesServiceClient as RequestsClientClass<Table>;
}
