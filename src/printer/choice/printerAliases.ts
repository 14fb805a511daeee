import { createRememberedPerSerialStore } from './rememberedPerSerial';

/** The name that each realtime printer last gave itself. */
const printerAliases = createRememberedPerSerialStore('printerAliases');
/** What a printer called itself before the service gave it another name. One that is off goes on saying so. */
const formerAliases = createRememberedPerSerialStore('formerPrinterAliases');

export const { useValue: usePrinterAlias, useAll: usePrinterAliases } = printerAliases;
export const useFormerPrinterAlias = formerAliases.useValue;

/** Whether the printer has told something new. */
export function rememberPrinterAlias(serial: string, alias: string): boolean {
  if (alias !== '' && alias === formerAliases.get(serial)) return false;
  const isNew = alias !== (printerAliases.get(serial) ?? '');
  if (isNew) formerAliases.remember(serial, null);
  printerAliases.remember(serial, alias);
  return isNew;
}

/** The service gives the printer another name than before. */
export function renamePrinter(serial: string, name: string): void {
  const alias = printerAliases.get(serial);
  if (!alias || alias === name) return;
  formerAliases.remember(serial, alias);
  printerAliases.remember(serial, null);
}

export async function initPrinterAliasesStore(): Promise<void> {
  await Promise.all([printerAliases.init(), formerAliases.init()]);
}

export function resetPrinterAliasesStore(): void {
  printerAliases.reset();
  formerAliases.reset();
}
