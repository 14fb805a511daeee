import { useHydrated } from '../platform/persistedStore';
import { initHiddenPrintersStore, useHiddenPrintersHydrated } from '../printer/hiddenPrinters';
import { lastActivePrinter } from '../printer/lastActivePrinter';
import { initPrinterAliasesStore, usePrinterAliasesHydrated } from '../printer/printerAliases';
import { initPrinterEditionsStore, usePrinterEditionsHydrated } from '../printer/printerEditions';
import { initScreenCaptureConsentStore } from '../telemetry/screenCaptureConsent';
import { initThemeStore } from '../ui/theme/themeStore';

/** Reads the small stores of the device: at the start, and again at each sign-in, after a sign-out has emptied them. */
export function hydratePersistedStores(): void {
  initThemeStore();
  void initHiddenPrintersStore();
  void lastActivePrinter.init();
  void initScreenCaptureConsentStore();
  initPrinterAliasesStore();
  initPrinterEditionsStore();
}

/** Whether it is known which printers are shown, and by which names. Without it the first picture would change at once. */
export function useArePrinterStoresHydrated(): boolean {
  const isLastKnown = useHydrated(lastActivePrinter);
  const areHiddenKnown = useHiddenPrintersHydrated();
  const areAliasesKnown = usePrinterAliasesHydrated();
  const areEditionsKnown = usePrinterEditionsHydrated();
  return isLastKnown && areHiddenKnown && areAliasesKnown && areEditionsKnown;
}
