// Messages of the push service. This phone is an emulator: it gets no token, and still shows what is sent to it.
const { answers, ignores } = require('../answers.js');

const PERMISSION = { status: 'granted', granted: true, canAskAgain: true, expires: 'never' };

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
  ExpoDevice: { isDevice: false, brand: 'phone', modelName: 'phone', osName: 'Android', osVersion: '15' },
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
    getPermissionsAsync: answers(PERMISSION),
    requestPermissionsAsync: answers(PERMISSION),
  },
  ExpoPushTokenManager: { unregisterForNotificationsAsync: answers() },
  NotificationsServerRegistrationModule: {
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
