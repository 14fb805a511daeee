// The screen and what is drawn on it. Nothing is drawn here: pictures count as loaded, animations as finished.
const { answers, ignores, nothing } = require('../answers.js');
const { SharedRef } = require('../expo.js');

const PIXELS = { width: 1082, height: 2402, scale: 2.625, fontScale: 1, densityDpi: 420 };
const INSETS = { top: 24, right: 0, bottom: 24, left: 0 };

module.exports = ({ timers, views }) => ({
  DeviceInfo: {
    getConstants: () => ({
      Dimensions: { windowPhysicalPixels: PIXELS, screenPhysicalPixels: PIXELS },
      isEdgeToEdge: true,
    }),
  },
  RNCSafeAreaContext: {
    getConstants: () => ({ initialWindowMetrics: { insets: INSETS, frame: { ...views.window } } }),
  },
  NativeDOMCxx: views.dom,
  Appearance: { getColorScheme: () => 'light', setColorScheme: nothing },
  StatusBarManager: {
    getConstants: () => ({ HEIGHT: INSETS.top }),
    ...ignores('setColor setTranslucent setStyle setHidden'),
  },
  I18nManager: {
    getConstants: () => ({ isRTL: false, doLeftAndRightSwapInRTL: true }),
    ...ignores('allowRTL forceRTL swapLeftAndRightInRTL'),
  },
  AccessibilityInfo: accessibility(),
  KeyboardObserver: {},
  SoundManager: ignores('playTouchSound'),
  Vibration: ignores('vibrate vibrateByPattern cancel'),
  ExpoSplashScreen: { preventAutoHideAsync: answers(), hide: nothing },
  ExpoSystemUI: { setBackgroundColorAsync: answers() },

  NativeAnimatedModule: animations(timers),
  RNGestureHandlerModule: {
    install: () => true,
    ...ignores('createGestureHandler attachGestureHandler updateGestureHandler dropGestureHandler flushOperations'),
    ...ignores('handleSetJSResponder handleClearJSResponder'),
  },

  ImageLoader: {
    getSize: answers([100, 100]),
    prefetchImage: answers(true),
    queryCache: answers({}),
    abortRequest: nothing,
  },
  ExpoAsset: { downloadAsync: async (_uri, hash, type) => `file:///cache/ExponentAsset-${hash}.${type}` },
  ExpoBlur: {},
  ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: answers() },
  ExpoFontUtils: {},
  ExpoImage: { Image: SharedRef },
  ExpoLinearGradient: {},
  RNSModule: {},
  RNSVGRenderableModule: {},
  RNSVGSvgViewModule: ignores('toDataURL'),
});

function accessibility() {
  const no = (done) => done(false);
  return {
    isReduceMotionEnabled: no,
    isInvertColorsEnabled: no,
    isHighTextContrastEnabled: no,
    isTouchExplorationEnabled: no,
    isAccessibilityServiceEnabled: no,
    isGrayscaleEnabled: no,
    ...ignores('setAccessibilityFocus announceForAccessibility'),
  };
}

/** React Native's own animations end at once; those of the other library really run: `worklets.js`. */
function animations(timers) {
  return {
    ...ignores('startOperationBatch finishOperationBatch createAnimatedNode updateAnimatedNodeConfig'),
    ...ignores('connectAnimatedNodes disconnectAnimatedNodes startListeningToAnimatedNodeValue'),
    ...ignores('stopListeningToAnimatedNodeValue stopAnimation dropAnimatedNode setAnimatedNodeValue'),
    ...ignores('setAnimatedNodeOffset flattenAnimatedNodeOffset extractAnimatedNodeOffset restoreDefaultValues'),
    ...ignores('connectAnimatedNodeToView disconnectAnimatedNodeFromView'),
    ...ignores('addAnimatedEventToView removeAnimatedEventFromView'),
    getValue: (_tag, done) => done(0),
    startAnimatingNode(_id, _tag, { iterations, toValue }, done) {
      if (iterations !== -1) timers.set(() => done({ finished: true, value: toValue }), 0);
    },
  };
}
