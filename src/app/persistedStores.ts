import { initHiddenPrintersStore } from '../printer/choice/hiddenPrinters';
import { lastActivePrinter } from '../printer/choice/lastActivePrinter';
import { initPrinterAliasesStore } from '../printer/choice/printerAliases';
import { initPrinterEditionsStore } from '../printer/choice/printerEditions';
import { initScreenCaptureConsentStore } from '../telemetry/screenCaptureConsent';
import { initThemeStore } from '../ui/theme/themeStore';

/**
 * Reads the small stores of the device: at the start, and again at each sign-in, after a sign-out has emptied them.
 * Never fails: what cannot be read counts as never stored.
 */
export function hydratePersistedStores(): Promise<unknown> {
  return Promise.all([
    initThemeStore(),
    initHiddenPrintersStore(),
    lastActivePrinter.init(),
    initScreenCaptureConsentStore(),
    initPrinterAliasesStore(),
    initPrinterEditionsStore(),
  ]);
}
