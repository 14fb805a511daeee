import type { NatsConnection } from '@nats-io/nats-core';

import type { NatsBrokerConnection } from '../../src/realtime/broker/brokerConnection';
import { NatsPrinterSubscriptions } from '../../src/realtime/broadcasts/printerSubscriptions';
import { resolveSubject, SubjectRouting } from '../../src/realtime/services/subjects';
import { broadcastMeta } from '../../src/realtime/services/tavocieloService';
import type { BroadcastName } from '../busyPrinter';

const SERIAL = 'CIEL-Heron';

/** Stands for the app's broker connection once it is there. */
export function connectedBroker(connection: NatsConnection): NatsBrokerConnection {
  return {
    getConnection: () => connection,
    onStateChange(listener: (state: 'connected') => void) {
      listener('connected');
      return () => {};
    },
  } as unknown as NatsBrokerConnection;
}

/** The app's subscriptions of one printer, fed by hand: no broker and no network take part in what is measured. */
export function feedPrinter() {
  let receive: (error: null, message: { subject: string; data: Uint8Array }) => void = () => {};
  const never = new Promise<void>(() => {});
  const connection = {
    subscribe(_subject: string, options: { callback: typeof receive }) {
      receive = options.callback;
      return { unsubscribe() {} };
    },
    flush: () => never,
    closed: () => never,
  } as unknown as NatsConnection;
  const subscriptions = new NatsPrinterSubscriptions(connectedBroker(connection), SERIAL, 'tavocielo');
  subscriptions.start();
  const params = new SubjectRouting(SERIAL).toSubjectParams();
  return {
    store: subscriptions.getDataStore(),
    /** Gives the function that hands over one broadcast, as the broker client does. */
    sender(name: BroadcastName) {
      const subject = resolveSubject(broadcastMeta[name].template, params);
      return (data: Uint8Array) => receive(null, { subject, data });
    },
    stop: () => subscriptions.dispose(),
  };
}
