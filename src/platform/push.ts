/*
 * Gives the app its push messages through `expo-notifications`, imported on first use and shared
 * by all methods through one promise. Messages and taps reach the listeners by way of `toMessage`,
 * which gives both the same shape. Permission, token and clearing calls wait for the same import,
 * so the notification handler is set before they touch the library.
 */
import { isDevice } from 'expo-device';
import type * as Notifications from 'expo-notifications';

import { PUSH_PROJECT_ID } from '../config';
import { HttpError } from '../lib/http';
import { inTime } from '../lib/inTime';
import { getNetworkState } from './network';
import { describePush } from './pushDiagnostics';
import type { PushDevice, PushListeners, PushMessage } from './pushTypes';

const TOKEN_DEADLINE_MS = 20_000;

/**
 * Holds the promise, not the library, so callers that arrive during the import share it and the
 * handler is set once.
 */
let loading: Promise<typeof Notifications> | null = null;

/** Loaded on first use: it belongs to no picture that the app shows at its start. */
function load(): Promise<typeof Notifications> {
  loading ??= import('expo-notifications').then((library) => {
    // The app itself says what comes while it is in front; the phone's list keeps it.
    library.setNotificationHandler({
      handleNotification: async () => ({
        shouldShowBanner: false,
        shouldShowList: true,
        shouldPlaySound: false,
        shouldSetBadge: false,
      }),
    });
    return library;
  });
  return loading;
}

function toMessage({ date, request }: Notifications.Notification): PushMessage {
  const { title, body, data } = request.content;
  // The delivery time is part of the key: identifier `a` delivered at 5 and again at 9 gives `a@5`
  // and `a@9`.
  return { key: `${request.identifier}@${date}`, title: title ?? '', body: body ?? '', data: data ?? {} };
}

function listen({ onTap, onReceived }: PushListeners): () => void {
  let hasEnded = false;
  // Until the library has loaded, ending only sets the flag, and the callback below then
  // subscribes to nothing. Afterwards `stop` is replaced by one that removes both subscriptions.
  let stop = () => {
    hasEnded = true;
  };
  void load().then((library) => {
    if (hasEnded) return;
    const tap = ({ notification }: Notifications.NotificationResponse) => {
      // else the phone tells of the same tap at the next start
      library.clearLastNotificationResponse();
      onTap(toMessage(notification));
    };
    const subscriptions = [
      library.addNotificationResponseReceivedListener(tap),
      library.addNotificationReceivedListener((notification) => onReceived(toMessage(notification))),
    ];
    stop = () => subscriptions.forEach((subscription) => subscription.remove());
    // The tap that opened the app came before there was a listener, so it is fetched here and
    // takes the same path as later ones.
    const opener = library.getLastNotificationResponse();
    if (opener) tap(opener);
  });
  // Looks up `stop` when called; returning `stop` itself would hand out the first version for
  // good.
  return () => stop();
}

export const push: PushDevice = {
  isAvailable: isDevice,
  async askPermission() {
    const { requestPermissionsAsync } = await load();
    return (await requestPermissionsAsync()).granted;
  },
  async isPermitted() {
    const { getPermissionsAsync } = await load();
    return (await getPermissionsAsync()).granted;
  },
  async getToken() {
    const { getExpoPushTokenAsync } = await load();
    const noReply = (cause: unknown) => new HttpError({ url: 'push service' }, { code: 'network', cause });
    try {
      const token = getExpoPushTokenAsync({ projectId: PUSH_PROJECT_ID });
      // the library sets no limit of its own
      const { data } = await inTime(token, TOKEN_DEADLINE_MS, () => {
        throw noReply(null);
      });
      return data;
    } catch (error) {
      // Only a definite `false` turns the failure into a network error, with the first error as
      // its cause. With an unknown state the error goes on unchanged.
      throw (await getNetworkState()).connected === false ? noReply(error) : error;
    }
  },
  async endToken() {
    const { setAutoServerRegistrationEnabledAsync, unregisterForNotificationsAsync } = await load();
    // else the library registers the next token by itself
    await setAutoServerRegistrationEnabledAsync(false);
    await unregisterForNotificationsAsync();
  },
  async clearShown() {
    const { clearLastNotificationResponse, dismissAllNotificationsAsync } = await load();
    clearLastNotificationResponse();
    await dismissAllNotificationsAsync();
  },
  describe: async (rememberedToken, log) => describePush(await load(), rememberedToken, log),
  listen,
};
