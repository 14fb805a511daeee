import { initHiddenPrintersStore } from '../printer/hiddenPrinters';
import { initPrinterAliasesStore } from '../printer/printerAliases';
import { initPrinterEditionsStore } from '../printer/printerEditions';
import { initScreenCaptureConsentStore } from '../telemetry/screenCaptureConsent';
import { initThemeStore } from '../ui/theme/themeStore';

/** Reads the small stores of the device: at the start, and again at each sign-in, after a sign-out has emptied them. */
export function hydratePersistedStores(): void {
  initThemeStore();
  initHiddenPrintersStore();
  void initScreenCaptureConsentStore();
  initPrinterAliasesStore();
  initPrinterEditionsStore();
}
