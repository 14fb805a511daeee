// Every native module that the app may ask for, by its name. A module that stands nowhere here does not exist for the
// app, and the journey fails that asked for it. To add one, write an entry into the file of its subject: its functions
// as the library calls them, with an answer as a phone would give it.
const { NativeModule } = require('./expo.js');

const SUBJECTS = ['app', 'network', 'storage', 'screen', 'media', 'sensors', 'push', 'telemetry', 'video'];

/** Libraries look for these too. An Android phone does not have them. */
const ABSENT = [
  'AccessibilityManager',
  'EXDevLauncher',
  'ExpoAppMetrics',
  'ExpoGo',
  'ExpoObserve',
  'FrameRateLogger',
  'LinkingManager',
  'ModalManager',
  'NativePerformanceCxx',
  'NativeUnimoduleProxy',
  'PlatformLocalStorage',
  'RNC_AsyncSQLiteDBStorage',
  'RNEdgeToEdge',
];

exports.nativeModules = (native) => {
  const modules = Object.fromEntries(ABSENT.map((name) => [name, null]));
  for (const subject of SUBJECTS) {
    const entries = Object.entries(require(`./modules/${subject}.js`)(native));
    for (const [name, members] of entries) modules[name] = Object.assign(new NativeModule(), members);
  }
  return { ...modules, ...require('./worklets.js')(native) };
};
