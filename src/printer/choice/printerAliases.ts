import { createRememberedPerSerialStore } from './rememberedPerSerial';

/** The name that each realtime printer last gave itself. */
const printerAliases = createRememberedPerSerialStore('printerAliases');

export const {
  init: initPrinterAliasesStore,
  reset: resetPrinterAliasesStore,
  remember: rememberPrinterAlias,
  useValue: usePrinterAlias,
  useAll: usePrinterAliases,
} = printerAliases;
