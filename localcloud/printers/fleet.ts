import type { JsonObject } from '@bufbuild/protobuf';
import { PrintStatusType } from '../../src/protocol/velmarin/devlane/shared/v1/print_status_types_pb';
import { normalizeSerial } from '../../src/realtime/services/subjects';
import type { Broker } from '../broker';
import type { CameraScene } from '../camera/liveCameras';
import { GUEST_NOOK, PAIRABLE, SERIALS } from '../demoData';
import type { FirmwareRecord } from '../skyhub/firmwares';
import type { PrinterRecord } from '../skyhub/printers';
import type { PrintRuns, VoteOnRun } from '../skyhub/prints';
import { askFromElsewhere } from './commands';
import { farmMachines } from './farm';
import { emptyLists } from './habits';
import { JOB_GUIDS } from './jobLibrary';
import { createMachine, newestFirmware, newGuid, tick, type Habits, type Machine } from './machine';
import { firmwareRecord, printRunRecord, restRecord } from './restRecord';
import { printedBefore, printing, queue, setScene, type SceneName } from './scenes';
import { startSimulatedPrinter, type Pace, type PrinterFault, type SimulatedPrinter } from './simulatedPrinter';

const DAY_MS = 86_400_000;
const { FINISHED, ABORTED, ERROR } = PrintStatusType;
const ENDINGS = [FINISHED, FINISHED, ABORTED, FINISHED, ERROR];

/** The printers as they are at each start. */
function demoMachines(): Machine[] {
  const cielo = createMachine(
    { serial: SERIALS.cielo, alias: 'Heron', machineTypeId: 'CIEL-1-0', model: 'tavocielo' },
    { isAttended: true },
  );
  printedBefore(cielo, ['rings', 'bracket']);
  queue(cielo, ['rook', 'owl']);
  printing(cielo, 'gear', 0.42);

  const cieloMax = createMachine(
    { serial: SERIALS.cieloMax, alias: 'Otter', machineTypeId: 'CIMX-1-0', model: 'tavocielo' },
    { favourites: ['owl', 'rook'] },
  );
  cieloMax.firmware.offered = newestFirmware(cieloMax);
  printedBefore(cieloMax, ['lampshade', 'arch', 'rook', 'bracket', 'owl', 'gear', 'rings', 'lattice'], ENDINGS);
  queue(cieloMax, ['lampshade', 'lattice', 'bracket', 'rings']);

  const nook = createMachine(
    { serial: SERIALS.nook, alias: 'Robin', machineTypeId: 'WREN-1-1', model: 'tavonook', shellColour: '#B588FF' },
    { favourites: ['rings'] },
  );
  printedBefore(nook, ['bracket']);
  setScene(nook, 'finished');

  const guestNook = createMachine({
    serial: GUEST_NOOK,
    alias: 'Swift',
    machineTypeId: 'WREN-1-1',
    model: 'tavonook',
    shellColour: '#A8A49A',
  });

  const brio = createMachine(
    { serial: SERIALS.brio, alias: 'Yak', machineTypeId: 'BRIO-1-0', model: null },
    { isAttended: true },
  );
  printedBefore(brio, ['rook', 'bracket', 'lattice'], ENDINGS);
  queue(brio, ['arch']);
  printing(brio, 'arch', 0.3);

  const offline = createMachine(
    { serial: SERIALS.offline, alias: 'Vole', machineTypeId: 'CIEL-1-0', model: 'tavocielo' },
    { lastPingedAt: Date.now() - 2 * DAY_MS },
  );
  printedBefore(offline, ['owl']);
  return [cielo, cieloMax, nook, guestNook, brio, offline, ...newMachines()];
}

/** Unpacked and switched on, they wait for an owner. */
const newMachines = (): Machine[] => [
  createMachine({ serial: PAIRABLE.H4WK, alias: 'Hawk', machineTypeId: 'CIEL-1-0', model: 'tavocielo' }),
  createMachine({
    serial: PAIRABLE.WREN,
    alias: 'Wren',
    machineTypeId: 'WREN-1-1',
    model: 'tavonook',
    shellColour: '#7FD6E8',
  }),
  createMachine({ serial: PAIRABLE.BR10, alias: 'Ibex', machineTypeId: 'BRIO-1-0', model: null }),
];

export async function startFleet(broker: Broker, pace: Pace) {
  const machines = new Map(demoMachines().map((machine) => [machine.serial, machine]));
  for (const { serial, model } of machines.values()) if (model) broker.addPrinter(model, normalizeSerial(serial));
  await broker.apply();

  const printers = new Map<string, SimulatedPrinter>();
  // One by one: of several requests that come first at the same time, nats-server loses replies, because it gives them
  // an address at which it does not listen yet.
  for (const machine of machines.values())
    if (machine.model) printers.set(machine.serial, await startSimulatedPrinter(broker, machine, machine.model, pace));
  const restOnly = [...machines.values()].filter(({ model }) => !model);
  const clock =
    pace.tickMs > 0
      ? setInterval(() => restOnly.forEach((machine) => tick(machine, pace.tickMs * pace.speed)), pace.tickMs)
      : undefined;

  function find<Value>(map: Map<string, Value>, serial: string): Value {
    const found = map.get(serial);
    if (!found) throw new Error(`No printer ${serial}; there are ${[...map.keys()].join(', ')}`);
    return found;
  }

  /** Cuts a printer off the broker, or brings it back. */
  async function setLink(serial: string, isOn: boolean) {
    const account = broker.printers.get(normalizeSerial(serial));
    if (account) {
      account.commands = isOn;
      account.jetStream = isOn;
      await broker.apply();
    }
    printers.get(serial)?.setSilent(!isOn);
    if (isOn) printers.get(serial)?.restart();
  }

  async function setPower(serial: string, isOn: boolean) {
    await setLink(serial, isOn);
    find(machines, serial).lastPingedAt = isOn ? 'now' : Date.now() - 2 * DAY_MS;
  }
  await setPower(SERIALS.offline, false);

  /** So many at once that each is a light one. */
  async function addFarm(count: number): Promise<string[]> {
    const added = farmMachines(count).filter(({ serial }) => !machines.has(serial));
    for (const machine of added) {
      machines.set(machine.serial, machine);
      if (machine.model) broker.addPrinter(machine.model, normalizeSerial(machine.serial));
    }
    await broker.apply();
    for (const machine of added) {
      if (!machine.model) restOnly.push(machine);
      else {
        const printer = startSimulatedPrinter(broker, machine, machine.model, pace, { isLight: true });
        printers.set(machine.serial, await printer);
      }
    }
    return farmMachines(count).map(({ serial }) => serial);
  }

  return {
    addFarm,
    brokerSerial: (serial: string) => (printers.has(serial) ? normalizeSerial(serial) : null),
    printerRecord: ((serial, origin) => {
      const machine = machines.get(serial);
      return machine ? restRecord(machine, origin) : null;
    }) satisfies PrinterRecord,
    firmwareRecord: ((serial) => {
      const machine = machines.get(serial);
      return machine ? firmwareRecord(machine) : null;
    }) satisfies FirmwareRecord,
    printRuns: ((serial, origin) => {
      const machine = machines.get(serial);
      const prints = machine ? [machine.print, ...machine.history].filter((print) => print !== null) : [];
      return prints.flatMap((print) => printRunRecord(machine!, print, origin) ?? []);
    }) satisfies PrintRuns,
    voteOnRun: ((serial, printRunGuid, hasSucceeded) => {
      const print = machines.get(serial)?.history.find(({ guid }) => guid === printRunGuid);
      if (!print) return false;
      print.userSuccessVote = { case: 'userSuccessVotePresent', value: hasSucceeded };
      printers.get(serial)?.publishChanges();
      return true;
    }) satisfies VoteOnRun,
    /** What a printer's camera has before it; null while it is off. */
    cameraScene(serial: string): CameraScene | null {
      const { print, cameraEnabled, jobs } = find(machines, serial);
      if (!cameraEnabled) return null;
      const layer = print?.currentlyPrintingLayerState;
      const layers = jobs.find(({ guid }) => guid === print?.jobGuid)?.layerCount ?? 0;
      return {
        progress: print ? print.printTimeElapsedMs / print.totalPrintTimeEstimatedMs : 0,
        layers: print ? `${layer?.case === 'currentlyPrintingLayer' ? layer.value + 1 : 0}/${layers}` : '',
      };
    },
    async stop() {
      clearInterval(clock);
      await Promise.all([...printers.values()].map((printer) => printer.stop()));
    },

    control: {
      /** Puts a printer into a state, in which it stays until it is told something. */
      printerScene({ serial, scene, isRunning = false }: { serial: string; scene: SceneName; isRunning?: boolean }) {
        const machine = find(machines, serial);
        const { jobs, favourites, history, habits, guidCount } = machine;
        Object.assign(machine, createMachine(machine), { jobs, favourites, history, habits, guidCount });
        setScene(machine, scene, () => {
          machine.held = isRunning ? null : machine.activity;
          printers.get(serial)?.publishChanges();
        });
      },
      /** From now on a printer has these habits and no others. */
      async printerHabits({ serial, ...habits }: Habits & { serial: string }) {
        const machine = find(machines, serial);
        machine.habits = habits;
        const unsaid = habits.omitsEmptyLists ? emptyLists(machine) : [];
        await Promise.all(unsaid.map((key) => printers.get(serial)?.forget(key)));
        printers.get(serial)?.publishChanges();
      },
      /** Old firmware, such as 1.16.9-0, may have no live link: the service alone then hears of the printer. */
      async printerFirmware({
        serial,
        version,
        isLinked = true,
      }: {
        serial: string;
        version: string;
        isLinked?: boolean;
      }) {
        find(machines, serial).firmware.version = version;
        await setLink(serial, isLinked);
      },
      /** Gives a printer another shell, such as #30B9C0, or without a colour that of no special edition. */
      printerColour({ serial, colour }: { serial: string; colour?: string }) {
        find(machines, serial).shellColour = colour;
        printers.get(serial)?.publishChanges();
      },
      printerName({ serial, name }: { serial: string; name: string }) {
        find(machines, serial).alias = name;
        printers.get(serial)?.publishChanges();
      },
      /** An idle printer that has printed so often, and has so many jobs in its queue. */
      printerLists({ serial, prints, queued = 0 }: { serial: string; prints: number; queued?: number }) {
        const machine = find(machines, serial);
        const jobs = (count: number) =>
          Array.from({ length: count }, (_, index) => JOB_GUIDS[index % JOB_GUIDS.length]!);
        machine.history = [];
        printedBefore(machine, jobs(prints), ENDINGS);
        queue(machine, jobs(queued));
        printers.get(serial)?.publishChanges();
      },
      /** The next requests to a printer are slow, refused or lost. */
      failRequests: ({ serial, ...fault }: PrinterFault & { serial: string }) => find(printers, serial).failNext(fault),
      /** A second phone is used: /control/otherPhone?serial=…&request=requestFavoriteJob&jobGuid=gear */
      otherPhone({ serial, request, ...fields }: { serial: string; request: string } & JsonObject) {
        askFromElsewhere(find(machines, serial), request, fields, printers.get(serial)?.photoAsked);
        printers.get(serial)?.publishChanges();
      },
      /** The photo fails for which a second phone has asked. */
      failOtherPhoto: ({ serial }: { serial: string }) =>
        find(printers, serial).failPhoto(newGuid(find(machines, serial), 'photo')),
      /** What reached a printer, oldest first. */
      printerRequests: ({ serial }: { serial: string }) => find(printers, serial).requests,
      /** The switch of its camera, at the printer. */
      printerCamera({ serial, isOn }: { serial: string; isOn: boolean }) {
        find(machines, serial).cameraEnabled = isOn;
        printers.get(serial)?.publishChanges();
      },
      printerPower: ({ serial, isOn }: { serial: string; isOn: boolean }) => setPower(serial, isOn),
      printerSilence: ({ serial, isSilent }: { serial: string; isSilent: boolean }) =>
        find(printers, serial).setSilent(isSilent),
      dropStream: ({ serial, broadcast }: { serial: string; broadcast: string }) =>
        find(printers, serial).dropStream(broadcast),
      /** The last message of a kind, such as favoritesUpdated, cannot be read. */
      garbleBroadcast: ({ serial, broadcast }: { serial: string; broadcast: string }) =>
        find(printers, serial).garble(broadcast),
      breakObject: ({ serial, name, how = 'missing' }: { serial: string; name: string; how?: 'missing' | 'cut' }) =>
        find(printers, serial).breakObject(name, how),
    },
  };
}
