import type { ScreenLoadContext } from '../telemetry/screenLoad';
import { getPrinterCanonicalId } from './catalogue/printerTypes';
import type { SkyhubPrinter } from '../skyhub/printers';

/** What a screen load tells about a printer that the screen knows from the printers list. */
export function restPrinterLoadContext(
  serial: string | null | undefined,
  printers: readonly SkyhubPrinter[] | null | undefined,
): ScreenLoadContext {
  if (!serial) {
    return { serial: null };
  }
  const printer = printers?.find((candidate) => candidate.serial === serial);
  return {
    serial,
    printerType: getPrinterCanonicalId(printer?.machine_type_id),
    firmwareVersion: printer?.firmware_version || null,
  };
}
