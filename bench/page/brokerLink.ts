import { jetstream } from '@nats-io/jetstream';
import { credsAuthenticator, wsconnect, type NatsConnection } from '@nats-io/nats-core';
import { Objm } from '@nats-io/obj';

import { fetchAsset } from '../../src/realtime/assets/fetchAsset';
import { NatsPrinterSubscriptions } from '../../src/realtime/broadcasts/printerSubscriptions';
import { getJetStreamDomain } from '../../src/realtime/services/subjects';
import { getNatsStats } from '../../src/telemetry/stats';
import { timeRatio } from '../ratio';
import { connectedBroker } from './printerFeed';

const READ_ROUNDS = 15;

let connection: NatsConnection | null = null;

export async function connect(url: string, username: string, credentials: string): Promise<void> {
  const authenticator = credsAuthenticator(new TextEncoder().encode(credentials));
  connection = await wsconnect({ servers: url, authenticator, inboxPrefix: `_INBOX.${username}`, reconnect: false });
}

function openConnection(): NatsConnection {
  if (!connection || connection.isClosed()) throw new Error('The broker has closed the connection');
  return connection;
}

/** Keeps a store for each printer, as the app does for those that it shows. Resolves when all have been heard. */
export async function followPrinters(serials: string[]): Promise<void> {
  const broker = connectedBroker(openConnection());
  await Promise.all(
    serials.map((serial) => {
      const subscriptions = new NatsPrinterSubscriptions(broker, serial, 'tavocielo');
      subscriptions.start();
      const store = subscriptions.getDataStore();
      return new Promise<void>((resolve) => {
        const stop = store.subscribe(({ printHistory }) => {
          if (!printHistory) return;
          stop();
          resolve();
        });
      });
    }),
  );
}

/** How many status messages have reached the stores so far. */
export async function statusCount(): Promise<number> {
  openConnection();
  return getNatsStats().find(({ subject }) => subject === 'status')?.count ?? 0;
}

/** The app's read of an object, against the plain one of the broker client. Both stores are open already. */
export async function objectRead(serial: string, bucket: string, name: string): Promise<number> {
  const from = openConnection();
  const store = await new Objm(jetstream(from, { domain: getJetStreamDomain(serial, 'tavocielo') })).open(bucket);
  const ours = async () => {
    await fetchAsset(from, serial, { bucket, name }, 'tavocielo');
  };
  const plain = async () => {
    await store.getBlob(name);
  };
  return timeRatio(ours, plain, READ_ROUNDS);
}
