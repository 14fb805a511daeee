// Animations and gestures run on a second thread of the phone, with globals of its own. What goes there is copied, and a
// function that was not made for it cannot be called from there: that fails only on a phone.
const { ignores, nothing } = require('./answers.js');

const APP = 1;
const ANIMATIONS = 2;
const FRAME_MS = 16;

module.exports = (native) => {
  const { node, later } = native;
  const threads = { [APP]: globalThis, [ANIMATIONS]: node.newThread() };
  const copies = createCopies(native, threads);

  /** What is thrown there ends the app. */
  const guarded = (run) => {
    try {
      return run();
    } catch (error) {
      return node.report(`fatal: on the animation thread: ${error?.stack ?? error}`);
    }
  };
  const runOn = (id, ref) => guarded(() => copies.unpack(ref, id)());

  /** What the library calls, from the thread with this id. */
  const proxyOf = (own) => ({
    ...copies.makers(own),
    /** They come as threes: the source of a function, its place, its map. */
    loadUnpackers(...given) {
      for (let at = 0; at < given.length; at += 3) threads[ANIMATIONS].eval(`(${given[at]})()`);
    },
    scheduleOnRN(run, given) {
      if (own !== APP && !run.__remoteFunction) {
        throw new Error(`[Worklets] Locally defined function passed to scheduleOnRN (${run.name})`);
      }
      later(() => (own === APP ? run : copies.unpack(run, APP))(...(copies.unpack(given, APP) ?? [])));
    },
    scheduleOnUI(worklets) {
      draw();
      guarded(() => copies.unpack(worklets, ANIMATIONS).forEach((run) => guarded(run)));
    },
    runOnUISync: (worklet) => copies.unpack(runOn(ANIMATIONS, worklet), own),
    runOnRuntimeSyncWithId: (id, worklet) => copies.unpack(runOn(id, worklet), own),
    scheduleOnRuntimeWithId: (id, worklet) => void later(() => runOn(id, worklet)),
    reportFatalErrorOnJS: (message, stack) => node.report(`fatal: on the animation thread: ${message}\n${stack}`),
    getStaticFeatureFlag: () => false,
    getUIRuntimeHolder: () => ({}),
    getUISchedulerHolder: () => ({}),
    ...ignores('setDynamicFeatureFlag registerCustomSerializable synchronizableLock synchronizableUnlock'),
  });

  /** This thread goes on while the scripts are busy: each frame has the time at which a phone begins it. */
  const frames = { dueMs: node.now(), run: nothing };
  function draw() {
    const nowMs = node.now();
    if (!native.now.isInFront) frames.dueMs = nowMs + FRAME_MS;
    while (frames.dueMs <= nowMs) {
      const atMs = frames.dueMs;
      frames.dueMs += FRAME_MS;
      guarded(() => frames.run(atMs));
    }
  }

  function startAnimations() {
    const thread = threads[ANIMATIONS];
    const proxy = proxyOf(ANIMATIONS);
    Object.assign(thread, {
      global: thread,
      __RUNTIME_KIND: ANIMATIONS,
      __RUNTIME_NAME: 'UI',
      __DEV__: false,
      _WORKLET: true,
      __workletsModuleProxy: proxy,
      performance: { now: node.now },
      __nativeRequestAnimationFrame(run) {
        frames.run = run;
      },
      _getAnimationTimestamp: node.now,
      _toString: String,
      _log: (text) => node.log('log', String(text)),
      _measure: () => ({ ...native.views.window, pageX: 0, pageY: 0 }),
      _obtainProp: () => '',
      _updateProps: (changes) => changes.forEach(native.views.animate),
      ...ignores('_beginSection _endSection _dispatchCommand _notifyAboutProgress _notifyAboutEnd'),
      ...ignores('_setGestureState _maybeFlushUIUpdatesQueue'),
    });
    for (const [name, make] of Object.entries(proxy)) {
      if (name.startsWith('createSerializable')) thread[`_${name}`] = make;
    }
    node.setTimer(draw, FRAME_MS, true);
  }

  let handlers = 0;
  const reanimated = {
    registerEventHandler: () => ++handlers,
    subscribeForKeyboardEvents: () => ++handlers,
    registerSensor: () => -1,
    getStaticFeatureFlag: () => false,
    getSettledUpdates: () => [],
    ...ignores(
      'getViewProp unregisterEventHandler unsubscribeFromKeyboardEvents unregisterSensor setDynamicFeatureFlag',
    ),
    ...ignores('configureLayoutAnimationBatch setShouldAnimateExitingForTag setViewStyle'),
    ...ignores('markNodeAsRemovable unmarkNodeAsRemovable registerCSSKeyframes unregisterCSSKeyframes'),
    ...ignores('applyCSSAnimations unregisterCSSAnimations runCSSTransition unregisterCSSTransition'),
    ...ignores('registerPseudoStyles unregisterPseudoStyles'),
  };
  return {
    WorkletsModule: {
      installTurboModule() {
        startAnimations();
        const names = { __RUNTIME_KIND: APP, __RUNTIME_NAME: 'RN', _WORKLET: false };
        Object.assign(globalThis, { ...names, __workletsModuleProxy: proxyOf(APP) });
        return true;
      },
      start: nothing,
      toggleSlowAnimationsOnUIRuntime: () => false,
    },
    ReanimatedModule: {
      installTurboModule() {
        Object.assign(globalThis, { __reanimatedModuleProxy: reanimated, _REANIMATED_IS_REDUCED_MOTION: false });
        return true;
      },
    },
  };
};

/**
 * Values on their way between the threads. The sender gets a reference, behind which stands a function that makes the
 * value anew in the thread that asks for it.
 */
function createCopies({ state }, threads) {
  const refTo = (make, thread) => {
    const ref = new thread.Object();
    ref.__serializableRef = true;
    state.set(ref, make);
    return ref;
  };
  const makerOf = (ref) => {
    if (ref === undefined) return nothing;
    const make = state.get(ref);
    if (typeof make !== 'function') throw new Error('[Worklets] This was not made ready for the other thread');
    return make;
  };
  /** Gives each thread the same object every time. */
  const once = (make) => {
    const made = new Map();
    return (thread) => {
      if (!made.has(thread)) made.set(thread, make(thread));
      return made.get(thread);
    };
  };
  const keep = (make, isKept) => (isKept ? once(make) : make);

  const fields = (source, stateFrom = source) => {
    const makers = Object.entries(source).map(([name, ref]) => [name, makerOf(ref)]);
    return (thread) => {
      const copy = new thread.Object();
      for (const [name, make] of makers) copy[name] = make(thread);
      if (stateFrom && state.has(stateFrom)) state.set(copy, state.get(stateFrom));
      return copy;
    };
  };
  const list = (refs) => {
    const makers = Array.from(refs, makerOf);
    return (thread) => thread.Array.from(makers, (make) => make(thread));
  };
  const as = (value) => () => value;

  const byType = {
    Undefined: () => nothing,
    Null: () => as(null),
    Boolean: as,
    Number: as,
    BigInt: as,
    String: as,
    HostObject: as,
    TurboModuleLike: as,
    Object: (value, isKept, stateFrom) => keep(fields(value, stateFrom), isKept),
    /** How the animation thread packs its objects. */
    LEGACY: (value, stateFrom) => fields(value, stateFrom),
    Array: (items, isKept) => keep(list(items), isKept),
    Map: (keys, values) => (thread) => {
      const all = list(values)(thread);
      return new thread.Map(list(keys)(thread).map((key, at) => [key, all[at]]));
    },
    Set: (values) => (thread) => new thread.Set(list(values)(thread)),
    RegExp: (pattern, flags) => (thread) => new thread.RegExp(pattern, flags),
    Error: (name, message, stack) => (thread) => Object.assign(new thread.Error(message), { name, stack }),
    Synchronizable: makerOf,
    Worklet(worklet, isKept) {
      const copy = fields(worklet, null);
      return keep((thread) => thread.__valueUnpacker(copy(thread), 'Worklet'), isKept);
    },
    Initializer(source) {
      const copy = fields(source, null);
      return once((thread) => thread.__valueUnpacker(copy(thread), 'Handle'));
    },
    /** A function of the app: the other thread can only pass it on. */
    NonWorkletFunction(run, name) {
      const make = (thread) => {
        if (thread === threads[APP]) return run;
        const guard = thread.__remoteFunctionUnpacker(name);
        state.set(guard, make);
        return guard;
      };
      return make;
    },
  };

  /** A value that lives in one thread; the others get a way to it. */
  const shareable = (hostId, initial, isMadeNow, decorateHost, decorateGuest) => {
    const host = threads[hostId];
    const value = once(() => host.__shareableHostUnpacker(makerOf(initial)(host), makerOf(decorateHost)(host)));
    const make = (thread) =>
      thread === host
        ? value(host)
        : thread.__shareableGuestUnpacker(hostId, refTo(make, thread), makerOf(decorateGuest)(thread));
    if (isMadeNow) value(host);
    return make;
  };
  /** A value that all threads read and write. */
  const synchronizable = (ref) => {
    const make = (thread) => thread.__synchronizableUnpacker(refTo(make, thread));
    make.value = makerOf(ref);
    return make;
  };

  return {
    unpack: (ref, id) => makerOf(ref)(threads[id]),
    makers(own) {
      const thread = threads[own];
      const readShared = (ref) => makerOf(ref).value(thread);
      const makers = {
        createShareable: (...given) => refTo(shareable(...given), thread),
        createSynchronizable: (ref) => refTo(synchronizable(ref), thread),
        synchronizableGetDirty: readShared,
        synchronizableGetBlocking: readShared,
        synchronizableSetBlocking(ref, value) {
          makerOf(ref).value = makerOf(value);
        },
      };
      for (const [type, pack] of Object.entries(byType)) {
        makers[`createSerializable${type}`] = (...given) => refTo(pack(...given), thread);
      }
      return makers;
    },
  };
}
