import { isDevice } from 'expo-device';
import type * as Notifications from 'expo-notifications';

import { PUSH_PROJECT_ID } from '../config';
import type { PushDevice, PushListeners, PushMessage } from './pushTypes';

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
  return { key: `${request.identifier}@${date}`, title: title ?? '', body: body ?? '', data: data ?? {} };
}

function listen({ onTap, onReceived }: PushListeners): () => void {
  let hasEnded = false;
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
    const opener = library.getLastNotificationResponse();
    if (opener) tap(opener);
  });
  return () => stop();
}

export const push: PushDevice = {
  isAvailable: isDevice,
  async askPermission() {
    const { requestPermissionsAsync } = await load();
    return (await requestPermissionsAsync()).granted;
  },
  async getToken() {
    const { getExpoPushTokenAsync } = await load();
    return (await getExpoPushTokenAsync({ projectId: PUSH_PROJECT_ID })).data;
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
  async describe() {
    const { getNotificationChannelsAsync, getPermissionsAsync } = await load();
    const { status, granted, canAskAgain } = await getPermissionsAsync();
    const channels = await getNotificationChannelsAsync();
    return [
      `permission=${status} granted=${granted} canAskAgain=${canAskAgain}`,
      `channels=${channels.map(({ id, importance }) => `${id}(importance=${importance})`).join(', ') || '(none)'}`,
    ];
  },
  listen,
};
