import { createPersistedStore } from '../../platform/persistedStore';

/** The serial of the printer that the user looked at last. */
export const lastActivePrinter = createPersistedStore<string | null>({
  whose: 'user',
  key: 'lastActivePrinterSerial',
  initial: null,
  parse: (serial) => serial || null,
  serialise: (serial) => serial,
});
