import { pushPreference } from '../notifications/pushRegistration';
import { initHiddenPrintersStore, resetHiddenPrintersStore } from '../printer/choice/hiddenPrinters';
import { lastActivePrinter } from '../printer/choice/lastActivePrinter';
import { initPrinterAliasesStore, resetPrinterAliasesStore } from '../printer/choice/printerAliases';
import { initPrinterEditionsStore, resetPrinterEditionsStore } from '../printer/choice/printerEditions';
import { resetFirmwareCheckCooldownStore } from '../printer/commands/firmwareCheckCooldown';
import { initPrintsScopeStore, resetPrintsScopeStore } from '../prints/printsScope';
import { initPrintVotesStore, resetPrintVotesStore } from '../prints/printVotes';
import type { SignOutStep } from '../session/session';
import { initScreenCaptureConsentStore } from '../telemetry/screenCaptureConsent';
import { initThemeStore, resetThemeOfUser } from '../ui/theme/themeStore';

/** `init` is missing where a store is read only when a screen needs it. */
type SmallStore =
  | { whose: 'phone'; init: () => Promise<void> }
  /** Emptied at the sign-out, and read anew for the next user. */
  | { whose: 'user'; init?: () => Promise<void>; reset: () => void };

/** Every small store that outlives the app. Start and sign-out both walk this list. */
const SMALL_STORES: Record<string, SmallStore> = {
  theme: { whose: 'user', init: initThemeStore, reset: resetThemeOfUser },
  'screen capture consent': { whose: 'phone', init: initScreenCaptureConsentStore },
  'hidden printers': { whose: 'user', init: initHiddenPrintersStore, reset: resetHiddenPrintersStore },
  'last printer': { whose: 'user', init: lastActivePrinter.init, reset: lastActivePrinter.reset },
  'printer aliases': { whose: 'user', init: initPrinterAliasesStore, reset: resetPrinterAliasesStore },
  'printer editions': { whose: 'user', init: initPrinterEditionsStore, reset: resetPrinterEditionsStore },
  'owner of the prints shown': { whose: 'user', init: initPrintsScopeStore, reset: resetPrintsScopeStore },
  'votes on prints': { whose: 'user', init: initPrintVotesStore, reset: resetPrintVotesStore },
  'push notifications': { whose: 'user', init: pushPreference.init, reset: pushPreference.reset },
  'firmware check times': { whose: 'user', reset: resetFirmwareCheckCooldownStore },
};

/**
 * Reads the small stores of the device: at the start, and again at each sign-in, after a sign-out has emptied them.
 * Never fails: what cannot be read counts as never stored.
 */
export function hydratePersistedStores(): Promise<unknown> {
  return Promise.all(Object.values(SMALL_STORES).map(({ init }) => init?.()));
}

export const USER_STORE_RESETS: readonly SignOutStep[] = Object.entries(SMALL_STORES).flatMap(([name, store]) =>
  store.whose === 'user' ? [{ name, run: store.reset }] : [],
);
