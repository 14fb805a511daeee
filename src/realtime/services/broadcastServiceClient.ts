/*
 * Turns a table of broadcast entries into a client class whose subscribe methods deliver decoded
 * messages from JetStream. A generated method calls _subscribeBroadcast, which resolves the
 * subject and hands runSubscription two closures: one finds the stream and starts a consumer, the
 * other decodes a payload and passes it on. runSubscription owns the lifecycle: a stop flag shared
 * by setup, message handling and unsubscribe, and a ready promise that settles once. Setup runs in
 * the background, so the caller gets its handle before the stream has been found.
 */
import { fromBinary, type DescMessage, type MessageShape } from '@bufbuild/protobuf';
import {
  DeliverPolicy,
  jetstream,
  jetstreamManager,
  type ConsumeOptions,
  type ConsumerMessages,
  type JetStreamClient,
  type JetStreamManager,
  type JetStreamManagerOptions,
  type OrderedConsumerOptions,
} from '@nats-io/jetstream';
import { deferred, type NatsConnection } from '@nats-io/nats-core';

import { _apiDebug, debugMessage } from './serviceApiDebug';
import { ServiceClientBase } from './serviceClient';
import { resolveSubject } from './subjects';

/** A broadcast subject with the type of its messages. */
export interface BroadcastEntry<Schema extends DescMessage = DescMessage> {
  template: string;
  schema: Schema;
}

export interface JetStreamBroadcastSubscription {
  /** Settles once the subscription runs or has failed. */
  readonly ready: Promise<void>;
  unsubscribe(): void;
}

export interface BroadcastSubscriptionOptions {
  consumerOptions?: Partial<OrderedConsumerOptions>;
  consumeOptions?: ConsumeOptions;
  onMessageError?: (error: unknown, subject: string, data: Uint8Array) => void;
  onError?: (error: unknown) => void;
}

type BroadcastTable = Record<string, BroadcastEntry>;

type SubscribeMethods<Table extends BroadcastTable> = {
  /**
   * The key favoritesUpdated gives subscribeFavoritesUpdated. The loop in broadcastsClientClass
   * has to build names by the same rule, since its cast hides a mismatch from the compiler.
   */
  [Key in keyof Table & string as `subscribe${Capitalize<Key>}`]: (
    onMessage: (message: MessageShape<Table[Key]['schema']>) => void,
    options?: BroadcastSubscriptionOptions,
  ) => JetStreamBroadcastSubscription;
};

type BroadcastsClientClass<Table extends BroadcastTable> = new (
  connection: NatsConnection,
  serial: string,
  options?: JetStreamManagerOptions,
) => BroadcastServiceClientBase & SubscribeMethods<Table>;

export class BroadcastServiceClientBase extends ServiceClientBase {
  private readonly js: JetStreamClient;
  private readonly jsm: Promise<JetStreamManager>;

  constructor(connection: NatsConnection, serial: string, options: JetStreamManagerOptions = {}) {
    super(connection, serial);
    this.js = jetstream(connection, { ...options });
    // The caller's options are spread last, so they can turn the API check back on.
    this.jsm = jetstreamManager(connection, { checkAPI: false, ...options });
    this.jsm.catch(() => {}); // every subscription that waits for it reports it
  }

  _subscribeBroadcast<Schema extends DescMessage>(
    template: string,
    schema: Schema,
    onMessage: (message: MessageShape<Schema>) => void,
    options: BroadcastSubscriptionOptions = {},
  ): JetStreamBroadcastSubscription {
    const subject = resolveSubject(template, this.routing.toSubjectParams());
    _apiDebug('subscribe', subject);
    const consume = async (callback: (data: Uint8Array) => void, isStopped: () => boolean) => {
      const { streams } = await this.jsm;
      // unsubscribe can come during any of these waits, so the flag is read after each one;
      // stopping here saves the search for a stream.
      if (isStopped()) return null;
      const stream = await streams.find(subject);
      if (isStopped()) return null;
      // Starts with the newest stored message of the subject and goes on with live ones.
      // consumerOptions come last and may replace the start policy or the filter.
      const consumer = await this.js.consumers.get(stream, {
        filter_subjects: subject,
        deliver_policy: DeliverPolicy.LastPerSubject,
        ...options.consumerOptions,
      });
      if (isStopped()) return null;
      return consumer.consume({ ...options.consumeOptions, callback: ({ data }) => callback(data) });
    };
    const deliver = (data: Uint8Array) => {
      const message = fromBinary(schema, data);
      debugMessage('← broadcast', subject, schema, message);
      onMessage(message);
    };
    return runSubscription(subject, consume, deliver, options);
  }
}

function runSubscription(
  subject: string,
  consume: (callback: (data: Uint8Array) => void, isStopped: () => boolean) => Promise<ConsumerMessages | null>,
  deliver: (data: Uint8Array) => void,
  { onMessageError, onError }: BroadcastSubscriptionOptions,
): JetStreamBroadcastSubscription {
  const ready = deferred<void>();
  ready.catch(() => {}); // nobody has to wait for it
  let isStopped = false;
  let messages: ConsumerMessages | null = null;

  function receive(data: Uint8Array) {
    if (isStopped) return;
    try {
      // Decoding happens in here too, so a malformed payload ends up in onMessageError like a
      // throwing handler, and the subscription goes on.
      deliver(data);
    } catch (error) {
      _apiDebug('broadcast message handler error', error);
      guarded('onMessageError', () => onMessageError?.(error, subject, data));
    }
  }

  async function run() {
    messages = await consume(receive, () => isStopped);
    // unsubscribe may have run before messages was assigned, when it had nothing to stop, so the
    // stop is made up for here.
    if (isStopped) {
      messages?.stop();
      return;
    }
    ready.resolve();
    // Settles when consumption ends, with an error if it failed. Throwing that error sends late
    // failures to the same handler as setup failures.
    const failure = await messages?.closed();
    if (failure) throw failure;
  }

  run().catch((error: unknown) => {
    if (isStopped) return;
    _apiDebug('broadcast subscription error', error);
    guarded('onError', () => onError?.(error));
    ready.reject(error instanceof Error ? error : new Error(String(error)));
  });

  return {
    ready,
    unsubscribe() {
      isStopped = true;
      messages?.stop();
      // Ends the wait of a caller that unsubscribes during setup; a ready promise that has already
      // settled keeps its outcome.
      ready.reject(unsubscribedEarly());
    },
  };
}

function guarded(name: string, callback: () => void): void {
  try {
    callback();
  } catch (error) {
    _apiDebug(`${name} callback error`, error);
  }
}

export function unsubscribedEarly(): Error {
  return Object.assign(new Error('unsubscribed before setup completed'), { name: 'AbortError' });
}

/** A client class with one subscribe method per entry of the table. */
export function broadcastsClientClass<Table extends BroadcastTable>(table: Table): BroadcastsClientClass<Table> {
  class BroadcastsServiceClient extends BroadcastServiceClientBase {}
  for (const [key, { template, schema }] of Object.entries(table)) {
    // Properties defined this way can't be redefined, so two keys that differ only in the case of
    // their first letter throw here.
    Object.defineProperty(BroadcastsServiceClient.prototype, `subscribe${key.charAt(0).toUpperCase()}${key.slice(1)}`, {
      value(
        this: BroadcastServiceClientBase,
        onMessage: (message: MessageShape<DescMessage>) => void,
        options?: BroadcastSubscriptionOptions,
      ) {
        return this._subscribeBroadcast(template, schema, onMessage, options);
      },
    });
  }
  return BroadcastsServiceClient as BroadcastsClientClass<Table>;
}
