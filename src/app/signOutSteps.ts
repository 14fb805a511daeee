import { clearAllMediaDownloadProgress } from '../lib/downloadProgress';
import { untilStopped } from '../media/live/stopWatching';
import { clearAssetCache } from '../media/assetCache';
import { clearTemporaryFiles } from '../media/temporaryFiles';
import { forgetAddress } from '../platform/address';
import { endPush, endPushSoon } from '../notifications/pushRegistration';
import { resetNotificationSettings } from '../notifications/settingsSavers';
import { resetPrintTransitions } from '../printer/commands/printTransitions';
import { seenPrints } from '../printer/model/latestPrint';
import { resetFavoriteOverrides } from '../prints/favorites';
import { resetPendingRemovals } from '../prints/pendingRemovals';
import { clearNatsBroadcastCache } from '../realtime/broadcasts/broadcastCache';
import { clearSentinelCreds } from '../realtime/broker/brokerCredentials';
import type { SignOutSteps } from '../session/session';
import { deleteDebugLogExports } from '../telemetry/debugLogExport';
import { clearPendingDeepLinks } from './links/pendingLinks';
import { SMALL_STORE_RESETS } from './persistedStores';
import { syncAppIcon } from './syncAppIcon';

/**
 * All that holds something of the user outside the session itself. A new cache or registration of his joins this list, a
 * small store that of `persistedStores.ts`. The steps run in this order, each also after another one has failed.
 */
export const SIGN_OUT_STEPS: SignOutSteps = {
  beforeTokensGo: [
    // a stopped camera needs the token with which it was started
    { name: 'live camera', run: untilStopped },
    { name: 'push registration', run: endPush },
  ],
  beforeStorageIsEmpty: [{ name: 'push registration', run: endPushSoon }],
  afterStorageIsEmpty: [
    ...SMALL_STORE_RESETS,
    { name: 'launcher icon', run: () => syncAppIcon('velmarin') },
    { name: 'print transitions', run: resetPrintTransitions },
    { name: 'prints that were seen', run: () => seenPrints.clear() },
    { name: 'changed favourites', run: resetFavoriteOverrides },
    { name: 'removed prints', run: resetPendingRemovals },
    { name: 'notification settings', run: resetNotificationSettings },
    { name: 'media cache', run: clearAssetCache },
    { name: 'exported debug logs', run: deleteDebugLogExports },
    { name: 'photos and shared media', run: clearTemporaryFiles },
    { name: 'download progress', run: clearAllMediaDownloadProgress },
    { name: 'broadcast cache', run: clearNatsBroadcastCache },
    { name: 'broker credentials', run: clearSentinelCreds },
    { name: 'links that wait', run: clearPendingDeepLinks },
    { name: 'address of the open page', run: forgetAddress },
  ],
};
