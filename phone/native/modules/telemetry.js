// The native halves of crash reports and analytics. What they would send themselves goes nowhere here.
const { answers, ignores } = require('../answers.js');

const noProfiler = () => ({ error: 'There is no profiler' });

module.exports = ({ emit, now }) => ({
  RNSentry: {
    initNativeSdk: answers(true),
    fetchNativeRelease: answers({ build: '1', version: '1.0.0', id: 'com.velmarin.tavomobile' }),
    fetchNativeSdkInfo: answers({ name: 'native', version: '1' }),
    captureEnvelope: answers(true),
    crashedLastRun: answers(false),
    startProfiling: noProfiler,
    stopProfiling: noProfiler,
    fetchNativeDeviceContexts: answers(null),
    fetchNativeLogAttributes: answers(null),
    fetchNativeAppStart: answers(null),
    fetchNativeFrames: answers(null),
    fetchModules: answers(null),
    fetchViewHierarchy: answers(null),
    captureScreenshot: answers(null),
    captureReplay: answers(null),
    closeNativeSdk: answers(null),
    initNativeReactNavigationNewFrameTracking: answers(null),
    getNewScreenTimeToDisplay: answers(null),
    popTimeToDisplayFor: answers(null),
    ...ignores('setUser setTag setExtra setContext setAttribute setAttributes addBreadcrumb clearBreadcrumbs'),
    ...ignores('setActiveSpanId enableNativeFramesTracking disableNativeFramesTracking'),
    ...ignores('fetchNativePackageName getCurrentReplayId'),
  },
  AmplitudeReactNative: {
    getApplicationContext: answers({ version: '1.0.0', platform: 'Android', language: 'en', os: 'android 15' }),
    getLegacySessionData: answers({}),
    getLegacyEvents: answers([]),
    ...ignores('removeLegacyEvent'),
  },
  // The client keeps every event until it hears that there is a network.
  AmplitudeReactNativeConnectivity: {
    getNetworkConnectivityStatus: async () => ({ isConnected: now.isOnline }),
    tellState: () => emit('AmplitudeNetworkConnectivityChanged', { isConnected: now.isOnline }),
  },
  PluginSessionReplayReactNative: {
    getSessionId: answers(1),
    getSessionReplayProperties: answers({}),
    ...ignores('setup setSessionId start stop flush teardown'),
  },
});
