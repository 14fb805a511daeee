import type { PrinterFirmwares } from '../../src/skyhub/firmwares';
import type { Sent } from './printers';
import type { SkyhubRoutes } from './routes';

/** The installed firmware of a printer and the newest one for its model, or null when the cloud does not know the serial. */
export type FirmwareRecord = (serial: string) => Sent<PrinterFirmwares> | null;

export function firmwaresRoutes({ firmwareRecord }: { firmwareRecord: FirmwareRecord }): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/printers/firmwares/': ({ printers }) => ({
      json: printers.map(firmwareRecord).filter((record) => record !== null),
    }),
  };
}
