import { lastTicks } from '../notifications/lastTicks';
import { pushChoice } from '../notifications/pushSwitch';
import { initHiddenPrintersStore, resetHiddenPrintersStore } from '../printer/choice/hiddenPrinters';
import { lastActivePrinter } from '../printer/choice/lastActivePrinter';
import { initPrinterAliasesStore, resetPrinterAliasesStore } from '../printer/choice/printerAliases';
import { initPrinterEditionsStore, resetPrinterEditionsStore } from '../printer/choice/printerEditions';
import { unreadGonePrinter } from '../printer/choice/unreadGonePrinter';
import { resetFirmwareCheckCooldownStore } from '../printer/commands/firmwareCheckCooldown';
import { initPrintsScopeStore, resetPrintsScopeStore } from '../prints/printsScope';
import { initPrintVotesStore, resetPrintVotesStore } from '../prints/printVotes';
import type { SignOutStep } from '../session/session';
import { screenCaptureConsentStore } from '../telemetry/screenCaptureConsent';
import { initThemeStore, resetThemeOfUser } from '../ui/theme/themeStore';

/** Whose it is, the user's or the phone's, a store says where it is made: `reset` leaves alone what is the phone's. */
interface SmallStore {
  /** Missing where a store is read only when a screen needs it. */
  init?: () => Promise<void>;
  reset: () => void;
}

/** Every small store that outlives the app. Start and sign-out both walk this list. */
const SMALL_STORES: Record<string, SmallStore> = {
  theme: { init: initThemeStore, reset: resetThemeOfUser },
  'screen capture consent': screenCaptureConsentStore,
  'hidden printers': { init: initHiddenPrintersStore, reset: resetHiddenPrintersStore },
  'last printer': lastActivePrinter,
  'printer that is gone': unreadGonePrinter,
  'printer aliases': { init: initPrinterAliasesStore, reset: resetPrinterAliasesStore },
  'printer editions': { init: initPrinterEditionsStore, reset: resetPrinterEditionsStore },
  'owner of the prints shown': { init: initPrintsScopeStore, reset: resetPrintsScopeStore },
  'votes on prints': { init: initPrintVotesStore, reset: resetPrintVotesStore },
  'push notifications': pushChoice,
  'notification settings': lastTicks,
  'firmware check times': { reset: resetFirmwareCheckCooldownStore },
};

/**
 * Reads the small stores of the device: at the start, and again at each sign-in, after a sign-out has emptied them.
 * Never fails: what cannot be read counts as never stored.
 */
export function hydratePersistedStores(): Promise<unknown> {
  return Promise.all(Object.values(SMALL_STORES).map(({ init }) => init?.()));
}

export const SMALL_STORE_RESETS: readonly SignOutStep[] = Object.entries(SMALL_STORES).map(([name, { reset }]) => ({
  name,
  run: () => reset(),
}));
