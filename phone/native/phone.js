// What native code gives the app's scripts on an Android phone. All files here are plain scripts that run inside the
// phone's engine: an object of Node would bring along what a phone does not have. `node` is the one way out.
const { makeBare } = require('./engine.js');
const { installExpo } = require('./expo.js');
const { createHand } = require('./hand.js');
const { nativeModules } = require('./modules.js');
const { createTimers } = require('./timers.js');
const { createViews } = require('./views.js');

module.exports = (node) => {
  makeBare(node);

  /** The parts of the app that native code can call, by name. */
  const callable = new Map();

  /** Every call from outside is a task of its own. */
  const enter = (run) => {
    try {
      run();
    } catch (error) {
      if (globalThis.ErrorUtils) globalThis.ErrorUtils.reportFatalError(error);
      else node.report(`fatal: ${error?.stack ?? error}`);
    }
  };
  const native = {
    node,
    enter,
    later: (run, ms = 0) => node.setTimer(() => enter(run), ms, false),
    /** Tells the app's scripts what happened, as React Native's own modules do. */
    emit: (event, data) => void native.later(() => callable.get('RCTDeviceEventEmitter')().emit(event, data)),
    /** What the phone is like at the moment. */
    now: { isInFront: true, isOnline: node.isOnline() },
    setInFront(isInFront) {
      if (isInFront === native.now.isInFront) return;
      native.now.isInFront = isInFront;
      native.emit('appStateDidChange', { app_state: isInFront ? 'active' : 'background' });
      native.later(native.timers.runDue);
    },
    /** What stands on the native side behind an object that the scripts hold. */
    state: new WeakMap(),
  };
  native.timers = createTimers(native);
  native.views = createViews(native);

  const { timers } = native;
  Object.assign(globalThis, {
    setTimeout: (run, ms, ...given) => (typeof run === 'function' ? timers.set(() => run(...given), ms) : 0),
    setInterval: (run, ms, ...given) => timers.set(() => run(...given), ms, true),
    clearTimeout: timers.clear,
    clearInterval: timers.clear,
    requestAnimationFrame: (run) => timers.set(() => run(node.now()), 16),
    cancelAnimationFrame: timers.clear,
    nativePerformanceNow: node.now,
    nativeLoggingHook: (text, level) => node.log(['debug', 'log', 'warn', 'error'][level], text),
    nativeFabricUIManager: native.views.manager,
    RN$Bridgeless: true,
    RN$registerCallableModule: (name, get) => callable.set(name, get),
    __nativeComponentRegistry__hasComponent: () => true,
    // views of libraries that describe themselves only when they are used
    RN$LegacyInterop_UIManager_getConstants: () => ({ ViewManagerNames: [], LazyViewManagersEnabled: true }),
    RN$LegacyInterop_UIManager_getDefaultEventTypes: () => ({ bubblingEventTypes: {}, directEventTypes: {} }),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => ({
      NativeProps: { testID: 'String', mask: 'String' },
    }),
  });
  installExpo();
  const modules = nativeModules(native);
  globalThis.expo.modules = modules;
  globalThis.nativeModuleProxy = new Proxy(modules, {
    get(known, name) {
      if (typeof name === 'string' && !(name in known)) {
        node.reportUnknown(name);
        known[name] = null;
      }
      return known[name];
    },
  });

  return {
    ...createHand(native),
    setInFront: native.setInFront,
    networkChanged() {
      native.now.isOnline = node.isOnline();
      modules.RNCNetInfo.tellState();
      modules.AmplitudeReactNativeConnectivity.tellState();
    },
    push(message, isTapped) {
      const { ExpoNotificationsEmitter } = modules;
      if (isTapped) ExpoNotificationsEmitter.tellTap(message);
      else ExpoNotificationsEmitter.tellMessage(message);
    },
    openLink: (url) => native.emit('url', { url }),
    start: () =>
      enter(() => globalThis.RN$AppRegistry.runApplication('main', { rootTag: 11, initialProps: {}, fabric: true }, 0)),
  };
};
