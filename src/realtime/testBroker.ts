import {
  create,
  fromBinary,
  toBinary,
  type DescMessage,
  type MessageInitShape,
  type MessageShape,
} from '@bufbuild/protobuf';
import { jetstreamManager } from '@nats-io/jetstream';
import { credsAuthenticator, wsconnect, type NatsConnection } from '@nats-io/nats-core';

import { startBroker } from '../../localcloud/broker';
import { streamNameForSubject, type DevlaneModelId } from './services/subjects';

export type TestBroker = Awaited<ReturnType<typeof startTestBroker>>;
export type TestPrinter = Awaited<ReturnType<TestBroker['startPrinter']>>;

const USER = 'ada';

/**
 * For tests: a real broker on free ports, one user and as many printers as a test starts. `broker` makes the faults:
 * `stop`, `start`, `signal`, and the switches in `printers`, followed by `apply`.
 */
export async function startTestBroker() {
  const broker = await startBroker();
  const connections: NatsConnection[] = [];
  broker.addUser(USER, []);

  return {
    broker,

    /** As the app connects, with the rights of the printers' owner. */
    async connect(servers = broker.url()): Promise<NatsConnection> {
      const credentials = new TextEncoder().encode(await broker.credentials(USER));
      const connection = await wsconnect({
        servers,
        authenticator: credsAuthenticator(credentials),
        inboxPrefix: `_INBOX.${USER}`,
        reconnect: false,
        waitOnFirstConnect: true,
        reconnectTimeWait: 100,
      });
      connections.push(connection);
      return connection;
    },

    /** A printer's side of the broker. It answers nothing and retains nothing until told to. */
    async startPrinter(model: DevlaneModelId, serial: string) {
      broker.addPrinter(model, serial);
      broker.users.get(USER)?.owned.add(serial);
      await broker.apply();
      const connection = await wsconnect(broker.printerLogin(serial));
      connections.push(connection);
      const subjectOf = (tail: string) => `velmarin.devlane.${model}.${serial}.v1.protobuf.${tail}`;

      return {
        model,
        serial,
        connection,

        /** Answers the requests of one subject. Null keeps silent. */
        async answer<Request extends DescMessage, Reply extends DescMessage>(
          tail: string,
          requestSchema: Request,
          replySchema: Reply,
          reply: (request: MessageShape<Request>) => MessageInitShape<Reply> | null,
        ) {
          const subscription = connection.subscribe(subjectOf(tail), {
            callback: (_error, message) => {
              const answer = reply(fromBinary(requestSchema, message.data));
              if (answer) message.respond(toBinary(replySchema, create(replySchema, answer)));
            },
          });
          await connection.flush();
          return subscription;
        },

        /** Makes the stream that keeps the subject's last message. */
        async retain(tail: string, isDirect = true) {
          const subject = subjectOf(tail);
          const { streams } = await jetstreamManager(connection);
          await streams.add({
            name: streamNameForSubject(subject),
            subjects: [subject],
            max_msgs_per_subject: 1,
            allow_direct: isDirect,
          });
        },

        async publish<Schema extends DescMessage>(tail: string, schema: Schema, init: MessageInitShape<Schema>) {
          connection.publish(subjectOf(tail), toBinary(schema, create(schema, init)));
          await connection.flush();
        },

        async publishBytes(tail: string, data: Uint8Array) {
          connection.publish(subjectOf(tail), data);
          await connection.flush();
        },
      };
    },

    async close() {
      broker.signal('SIGCONT'); // a frozen broker would keep its connections from closing
      await Promise.all(connections.map((connection) => connection.close()));
      await broker.close();
    },
  };
}
