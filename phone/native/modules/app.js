// The app itself: its build, its errors, its tasks, its place among other apps.
const { answers, ignores } = require('../answers.js');

const NAME = 'Tavo Mobile';
const VERSION = '1.0.0';

module.exports = ({ node, enter, later, now, setInFront }) => {
  const atLine = ({ methodName, file, lineNumber, column }) => `    ${methodName} ${file}:${lineNumber}:${column}`;
  return {
    PlatformConstants: {
      getConstants: () => ({
        isTesting: false,
        reactNativeVersion: { major: 0, minor: 86, patch: 3, prerelease: null },
        Version: 35,
        Release: '15',
        Serial: 'unknown',
        Fingerprint: 'phone',
        Model: 'phone',
        Brand: 'phone',
        Manufacturer: 'phone',
        uiMode: 'normal',
      }),
    },
    RNCWebViewModule: { isFileUploadSupported: answers(true), ...ignores('shouldStartLoadWithLockIdentifier') },
    NativeReactNativeFeatureFlagsCxx: {}, // the scripts' own defaults hold
    SourceCode: { getConstants: () => ({ scriptURL: 'assets://index.android.bundle' }) },
    ExceptionsManager: {
      reportException: ({ isFatal, message, stack }) =>
        node.report(
          [
            `${isFatal ? 'fatal' : 'error'}: ${message.split('\n').slice(0, 10).join('\n')}`,
            ...stack.slice(0, 12).map(atLine),
          ].join('\n'),
        ),
    },
    NativeMicrotasksCxx: { queueMicrotask: (run) => void Promise.resolve().then(() => enter(run)) },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (run) => later(() => run({ didTimeout: false, timeRemaining: () => 50 }), 1),
      cancelIdleCallback: node.clearTimer,
    },
    HeadlessJsTaskSupport: ignores('notifyTaskFinished'),

    AppState: {
      getConstants: () => ({ initialAppState: 'active' }),
      getCurrentAppState: (done) => done({ app_state: now.isInFront ? 'active' : 'background' }),
    },
    DeviceEventManager: { invokeDefaultBackPressHandler: () => setInFront(false) },
    IntentAndroid: {
      getInitialURL: async () => node.firstLink,
      canOpenURL: answers(true),
      openURL: async (url) => {
        node.device.opened.push(url);
        return true;
      },
      openSettings: answers(true),
    },
    ExpoLinking: { getLinkingURL: () => node.firstLink, ...ignores('clearInitialURL') },

    ExpoDynamicAppIcon: {
      getAppIcon: () => node.device.launcherIcon ?? 'DEFAULT',
      setAppIcon(name) {
        node.device.launcherIcon = name;
        return name ?? 'DEFAULT';
      },
    },
    ExpoStoreReview: { isAvailableAsync: answers(true), requestReview: answers() },

    ExponentConstants: {
      manifest: JSON.stringify({
        name: NAME,
        version: VERSION,
        slug: 'tavo-mobile',
        scheme: 'velmarin-mobile',
        extra: { firebase: { projectId: 'phone' } },
      }),
      executionEnvironment: 'bare',
    },
    ExpoApplication: {
      applicationName: NAME,
      applicationId: 'com.velmarin.tavomobile',
      nativeApplicationVersion: VERSION,
      nativeBuildVersion: '1',
    },
    ExpoUpdates: {
      isEnabled: false,
      isEmbeddedLaunch: true,
      isUsingEmbeddedAssets: true,
      runtimeVersion: VERSION,
      localAssets: {},
    },
    ExpoLocalization: {
      getLocales: () => [
        {
          languageTag: 'en-GB',
          languageCode: 'en',
          regionCode: 'GB',
          decimalSeparator: '.',
          digitGroupingSeparator: ',',
          textDirection: 'ltr',
        },
      ],
      getCalendars: () => [{ calendar: 'gregory', timeZone: 'Europe/Berlin', uses24hourClock: true, firstWeekday: 2 }],
    },
  };
};
