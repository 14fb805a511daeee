/*
 * Times the building of the printer model for a printer with full lists and for one with empty
 * lists, and returns the ratio of the two. Each printer is first fed through the real
 * subscriptions, and the resulting state is kept as the base of its builds. Statuses are decoded
 * beforehand, so that decoding takes no part in the measured time.
 */
import { fromBinary } from '@bufbuild/protobuf';

import { createPrinterModelBuilder } from '../../src/printer/model/printerModel';
import type { SkyhubPrinter } from '../../src/skyhub/printers';
import { broadcastMeta } from '../../src/realtime/services/tavocieloService';
import { broadcastBytes, busyPrinter } from '../busyPrinter';
import { timeRatio } from '../ratio';
import { feedPrinter } from './printerFeed';

const ROUNDS = 101;
const STATUSES = 500;

/** A printer with long lists against one with none: how long its model takes when only the status has changed. */
export async function modelBuild(jobCount: number, historyCount: number): Promise<number> {
  const [long, short] = await Promise.all([statusChanges(jobCount, historyCount), statusChanges(0, 0)]);
  return timeRatio(long, short, ROUNDS);
}

async function statusChanges(jobCount: number, historyCount: number) {
  const machine = busyPrinter(jobCount, historyCount);
  const printer = feedPrinter();
  for (const list of ['jobsUpdated', 'printQueueUpdated', 'printHistoryUpdated'] as const) {
    printer.sender(list)(broadcastBytes(machine, list));
  }
  // The store is written in a timer, so its state is complete only after a short wait.
  await new Promise((resolve) => setTimeout(resolve, 10));
  const heard = printer.store.getState();
  printer.stop();
  // For the printer without history this asks for an empty list: a missing one gives undefined,
  // which is not 0, and throws.
  if (heard.printHistory?.length !== historyCount) throw new Error('The history did not reach the store');

  const { schema } = broadcastMeta.statusUpdated;
  const statuses = Array.from(
    { length: STATUSES },
    (_, index) => fromBinary(schema, broadcastBytes(machine, 'statusUpdated', index / STATUSES)).status ?? null,
  );
  const record: SkyhubPrinter = { serial: machine.serial, machine_type_id: machine.machineTypeId };
  // One builder serves all rounds of a printer, so whatever it keeps between builds counts as it
  // would in use.
  const build = createPrinterModelBuilder();
  return () => {
    for (const status of statuses) {
      // The spread copies references, so the lists stay the same objects from build to build and
      // only the status and its time are new.
      const data = { ...heard, status, statusUpdatedAt: new Date() };
      build({ serial: machine.serial, printer: record, data, link: { isConnected: true }, transition: null });
    }
  };
}
