import type { SkyhubPrinter } from '../../src/skyhub/printers';
import { groupOf } from './groups';
import type { SkyhubData, SkyhubRoutes } from './routes';

/** A record as the service sends it: it says null where the app's reader leaves a field out. */
export type Sent<T> = T extends readonly (infer Entry)[]
  ? Sent<Entry>[]
  : T extends object
    ? { [Field in keyof T]: Sent<T[Field]> | null }
    : T;

/** The record of a printer as it is now, or null when the cloud does not know the serial. */
export type PrinterRecord = (serial: string, origin: string) => Sent<SkyhubPrinter> | null;

type PrintersData = Pick<SkyhubData, 'printerRecord' | 'groups'>;

export function printersRoutes({ printerRecord, groups }: PrintersData): SkyhubRoutes {
  return {
    'GET /skyhub/v1/my/printers/': (account, { headers }) => ({
      json: account.printers.flatMap((serial) => {
        const record = printerRecord(serial, `http://${headers.host}`);
        return record ? { ...record, group: groupOf(groups, account, serial) } : [];
      }),
    }),
  };
}
