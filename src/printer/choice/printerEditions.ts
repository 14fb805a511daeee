import { isVanguardEdition } from '../../ui/theme/colors';
import type { VanguardColourway } from '../catalogue/colourways';
import { createRememberedPerSerialStore } from './rememberedPerSerial';

/** The colourway of each special-edition printer. */
const printerEditions = createRememberedPerSerialStore('printerEditions', isVanguardEdition);

export const {
  init: initPrinterEditionsStore,
  reset: resetPrinterEditionsStore,
  remember: rememberPrinterEdition,
  useAll: useRememberedEditions,
  useHydrated: usePrinterEditionsHydrated,
} = printerEditions;

export function usePrinterEdition(serial: string | null | undefined): VanguardColourway | null {
  const edition = printerEditions.useValue(serial);
  return isVanguardEdition(edition) ? edition : null;
}
