import { clearAssetCache } from '../media/assetCache';
import { forgetAddress } from '../platform/address';
import { resetFirmwareCheckCooldownStore } from '../printer/commands/firmwareCheckCooldown';
import { resetHiddenPrintersStore } from '../printer/choice/hiddenPrinters';
import { lastActivePrinter } from '../printer/choice/lastActivePrinter';
import { resetPrinterAliasesStore } from '../printer/choice/printerAliases';
import { resetPrinterEditionsStore } from '../printer/choice/printerEditions';
import { resetPrintTransitions } from '../printer/commands/printTransitions';
import { clearAllMediaDownloadProgress } from '../realtime/assets/downloadProgress';
import { clearNatsBroadcastCache } from '../realtime/broadcasts/broadcastCache';
import { clearSentinelCreds } from '../realtime/broker/brokerCredentials';
import type { SignOutSteps } from '../session/session';

/**
 * All that holds something of the user outside the session itself. A new store, cache or registration of his joins the
 * list; its steps run in this order, each also after another one has failed.
 */
export const SIGN_OUT_STEPS: SignOutSteps = {
  beforeTokensGo: [],
  afterStorageIsEmpty: [
    { name: 'hidden printers', run: resetHiddenPrintersStore },
    { name: 'last printer', run: lastActivePrinter.reset },
    { name: 'printer aliases', run: resetPrinterAliasesStore },
    { name: 'printer editions', run: resetPrinterEditionsStore },
    { name: 'firmware check times', run: resetFirmwareCheckCooldownStore },
    { name: 'print transitions', run: resetPrintTransitions },
    { name: 'media cache', run: clearAssetCache },
    { name: 'download progress', run: clearAllMediaDownloadProgress },
    { name: 'broadcast cache', run: clearNatsBroadcastCache },
    { name: 'broker credentials', run: clearSentinelCreds },
    { name: 'address of the open page', run: forgetAddress },
  ],
};
