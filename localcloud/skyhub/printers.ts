import type { SkyhubPrinter } from '../../src/skyhub/printers';
import type { SkyhubRoutes } from './routes';

/** A record as the service sends it: it says null where the app's reader leaves a field out. */
export type Sent<T> = T extends readonly (infer Entry)[]
  ? Sent<Entry>[]
  : T extends object
    ? { [Field in keyof T]: Sent<T[Field]> | null }
    : T;

/** The record of a printer as it is now, or null when the cloud does not know the serial. */
export type PrinterRecord = (serial: string, origin: string) => Sent<SkyhubPrinter> | null;

export function printersRoutes({ printerRecord }: { printerRecord: PrinterRecord }): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/printers/': ({ printers }, { headers }) => ({
      json: printers
        .map((serial) => printerRecord(serial, `http://${headers.host}`))
        .filter((record) => record !== null),
    }),
  };
}
