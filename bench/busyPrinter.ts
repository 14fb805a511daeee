import { create, toBinary, type DescMessage, type Message } from '@bufbuild/protobuf';

import { attributesNow, contentsOf } from '../localcloud/printers/broadcasts';
import { beginPrint, createMachine, enter, newGuid, setProgress, type Machine } from '../localcloud/printers/machine';
import { broadcastMeta } from '../src/realtime/services/tavocieloService';

export type BroadcastName = 'statusUpdated' | 'jobsUpdated' | 'printQueueUpdated' | 'printHistoryUpdated';

/** A printer in the middle of a print, with this many jobs, all of them in its queue, and this many earlier prints. */
export function busyPrinter(jobCount: number, historyCount = 0, serial = 'CIEL-Heron'): Machine {
  const machine = createMachine({ serial, alias: 'Heron', machineTypeId: 'CIEL-1-0', model: 'tavocielo' });
  const library = machine.jobs;
  machine.jobs = Array.from({ length: Math.max(1, jobCount) }, (_, index) => {
    const job = library[index % library.length]!;
    return { ...job, guid: `${job.guid}-${index}` };
  });
  machine.queue = machine.jobs
    .slice(0, jobCount)
    .map(({ guid }) => ({ guid: newGuid(machine, 'queued'), jobGuid: guid }));
  const print = beginPrint(machine, machine.jobs[0]!);
  machine.history = Array.from({ length: historyCount }, (_, index) => ({
    ...print,
    guid: newGuid(machine, 'print'),
    jobGuid: machine.jobs[index % machine.jobs.length]!.guid,
  }));
  enter(machine, 'printing');
  return machine;
}

/** The broadcast as the printer sends it at this share of its print. */
export function broadcastBytes(machine: Machine, name: BroadcastName, share = 0): Uint8Array {
  setProgress(machine, share);
  const schema: DescMessage = broadcastMeta[name].schema;
  return toBinary(schema, create(schema, { ...contentsOf(machine)[name], attributes: attributesNow() }) as Message);
}
