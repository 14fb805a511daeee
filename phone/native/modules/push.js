// Messages of the push service, and whether the user lets the app show them.
const { answers, ignores } = require('../answers.js');

/** The system's question is answered already, in its settings. */
const permissionOf = ({ arePushesPermitted: granted }) => ({
  status: granted ? 'granted' : 'denied',
  granted,
  canAskAgain: granted,
  expires: 'never',
});

/** As the phone gives a message, written as JSON, to the app. */
function notificationOf(message) {
  const { key, title = null, body = null, data = {} } = JSON.parse(message);
  return { date: 0, request: { identifier: key, content: { title, body, data }, trigger: { type: 'push' } } };
}

const responseOf = (message) => ({
  notification: notificationOf(message),
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
});

module.exports = ({ node, later }) => ({
  ExpoDevice: { isDevice: true, brand: 'phone', modelName: 'phone', osName: 'Android', osVersion: '15' },
  ExpoNotificationsEmitter: {
    __expo_module_name__: 'ExpoNotificationsEmitter', // else the library listens for its events elsewhere
    getLastNotificationResponse: () => (node.device.tappedPush ? responseOf(node.device.tappedPush) : null),
    clearLastNotificationResponse() {
      node.device.tappedPush = null;
    },
    tellTap(message) {
      later(() => this.emit('onDidReceiveNotificationResponse', responseOf(message)));
    },
    tellMessage(message) {
      later(() => this.emit('onDidReceiveNotification', notificationOf(message)));
    },
  },
  ExpoNotificationsHandlerModule: { handleNotificationAsync: answers() },
  ExpoNotificationPermissionsModule: {
    getPermissionsAsync: async () => permissionOf(node.device),
    requestPermissionsAsync: async () => permissionOf(node.device),
  },
  ExpoPushTokenManager: {
    getDevicePushTokenAsync: async () => `phone-${node.device.pushTokenCount}`,
    async unregisterForNotificationsAsync() {
      if (!node.isOnline()) throw new Error('SERVICE_NOT_AVAILABLE');
      node.device.pushTokenCount += 1;
    },
  },
  NotificationsServerRegistrationModule: {
    getInstallationIdAsync: answers('PHONE'),
    getRegistrationInfoAsync: answers(null),
    setRegistrationInfoAsync: answers(),
  },
  ExpoNotificationPresenter: { dismissAllNotificationsAsync: answers() },
  ExpoNotificationChannelManager: { getNotificationChannelsAsync: answers([]) },
  ExpoNotificationChannelGroupManager: ignores('getNotificationChannelGroupsAsync'),
  ExpoNotificationCategoriesModule: ignores('getNotificationCategoriesAsync'),
  ExpoNotificationScheduler: ignores('cancelAllScheduledNotificationsAsync'),
  ExpoBackgroundNotificationTasksModule: ignores('registerTaskAsync'),
  ExpoTopicSubscriptionModule: ignores('subscribeToTopicAsync'),
  ExpoBadgeModule: ignores('setBadgeCountAsync'),
});
