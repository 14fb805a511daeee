/*
 * Compares two ways of handling the same encoded messages: through the app's subscriptions into
 * its store, and through the protobuf decoder alone. The lists are delivered first, so that the
 * store is full when the timed messages arrive. While the first way runs, the global timer
 * function is replaced, which lets each write happen inside the measured loop.
 */
import { fromBinary } from '@bufbuild/protobuf';

import { broadcastMeta } from '../../src/realtime/services/tavocieloService';
import { broadcastBytes, busyPrinter, type BroadcastName } from '../busyPrinter';
import { timeRatio } from '../ratio';
import { feedPrinter } from './printerFeed';

const ROUNDS = 61;
const BATCH = { statusUpdated: 2000, jobsUpdated: 20, printQueueUpdated: 20, printHistoryUpdated: 20 };

/** The way from the broker client's callback into the store, against decoding the same bytes. */
export async function broadcastToStore(name: BroadcastName, jobCount: number): Promise<number> {
  const machine = busyPrinter(jobCount);
  const messages = Array.from({ length: BATCH[name] }, (_, index) =>
    broadcastBytes(machine, name, index / BATCH[name]),
  );
  const printer = feedPrinter();
  for (const list of ['jobsUpdated', 'printQueueUpdated', 'printHistoryUpdated'] as const) {
    printer.sender(list)(broadcastBytes(machine, list));
  }

  // The store is written in a timer. Its work counts, the browser's own cost of a timer does not.
  const { setTimeout: browserTimeout } = globalThis;
  let writeStore = () => {};
  // Keeps the callback instead of scheduling it, so that toStore can run the write right after its
  // send. With real timers the loop would be over before the first write.
  const takeTimer = ((write: () => void) => {
    writeStore = write;
    return 1;
  }) as unknown as typeof setTimeout;

  const send = printer.sender(name);
  const toStore = () => {
    globalThis.setTimeout = takeTimer;
    for (const data of messages) {
      send(data);
      writeStore();
    }
    // The whole page shares this function, so the real one has to be back before toStore returns.
    globalThis.setTimeout = browserTimeout;
  };
  const { schema } = broadcastMeta[name];
  const decode = () => {
    for (const data of messages) fromBinary(schema, data);
  };
  // The lists above went through the real timer. Their writes have to be done before the
  // replacement comes into use.
  await new Promise((resolve) => setTimeout(resolve, 10));
  const ratio = await timeRatio(toStore, decode, ROUNDS);
  if (printer.store.getState().jobs?.length !== jobCount) throw new Error('The messages did not reach the store');
  printer.stop();
  return ratio;
}
