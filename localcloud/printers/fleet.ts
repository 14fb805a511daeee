import type { SkyhubPrinter } from '../../src/printer/skyhubPrinter';
import type { Broker } from '../broker';
import { SERIALS } from '../demoData';

const MACHINES = [
  { serial: SERIALS.cielo, model: 'tavocielo', machineTypeId: 'CIEL-1-0' },
  { serial: SERIALS.cieloMax, model: 'tavocielo', machineTypeId: 'CIMX-1-0' },
  { serial: SERIALS.nook, model: 'tavonook', machineTypeId: 'WREN-1-1' },
  { serial: SERIALS.brio, model: null, machineTypeId: 'BRIO-1-0' },
  { serial: SERIALS.offline, model: 'tavocielo', machineTypeId: 'CIEL-1-0' },
];

const brokerSerial = (serial: string) => serial.toLowerCase().replaceAll('-', '_');

export async function startFleet(broker: Broker) {
  for (const { serial, model } of MACHINES) if (model) broker.addPrinter(model, brokerSerial(serial));
  await broker.apply();
  return {
    brokerSerial: (serial: string) =>
      MACHINES.some((machine) => machine.serial === serial && machine.model) ? brokerSerial(serial) : null,
    printerRecord(serial: string): SkyhubPrinter | null {
      const machine = MACHINES.find((candidate) => candidate.serial === serial);
      if (!machine) return null;
      return {
        serial,
        machine_type_id: machine.machineTypeId,
        printer_status: { status: 'IDLE', last_pinged_at: new Date().toISOString() },
      };
    },
    stop: async () => {},
  };
}
