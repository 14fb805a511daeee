import { useQuery } from '@tanstack/react-query';

import { list, mainList, needed, record, text, type ValueOf } from '../lib/shapes';
import { readRest } from '../session/readRest';

const printerFirmwares = record({
  serial: needed(text),
  /** The installed one. */
  firmware_uuid: text,
  /** Newest first. */
  latest_firmwares: list(record({ firmware_uuid: text, firmware_name: text })),
});

/** The firmware of a printer and what the service offers for it. */
export type PrinterFirmwares = ValueOf<typeof printerFirmwares>;

export const FIRMWARES_KEY = ['/skyhub/v1/my/printers/firmwares/'] as const;
export const readFirmwares = mainList(printerFirmwares, 'serial');

export function useFirmwares() {
  return useQuery({
    queryKey: FIRMWARES_KEY,
    queryFn: ({ signal }) => readRest({ url: FIRMWARES_KEY[0], signal }, readFirmwares),
    staleTime: 3_600_000,
  });
}
