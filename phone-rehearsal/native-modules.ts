import type { Device } from './device.ts';
import type { Engine, Foreign } from './engine.ts';
import { PIXELS, type Screen } from './layout.ts';
import type { Network } from './network.ts';
import { placeOn, type View, type Views, withAll } from './views.ts';

const nothing = () => {};
/** A module that takes every call and has nothing to say. */
const silent = (answers: object = {}) =>
  new Proxy(
    { getConstants: () => ({}), ...answers },
    { get: (known, name) => Reflect.get(known, name) ?? nothing },
  );

const VERSION = { major: 0, minor: 88, patch: 2, prerelease: null };

/** Those that only have to be there. */
const SILENT = new Set([
  'FileReaderModule',
  'ImageLoader',
  'KeyboardController',
  'KeyboardObserver',
  'NativeReactNativeFeatureFlagsCxx',
  'Networking',
  'RNCDatePicker',
  'RNCMaterialDatePicker',
  'RNCMaterialTimePicker',
  'RNCTimePicker',
  'RNGestureHandlerModule',
  'RNSModule',
  'RNSVGRenderableModule',
  'RNSVGSvgViewModule',
  'StatusBarManager',
  'Vibration',
]);

type Parts = {
  screen: Screen;
  device: Device;
  network: Network;
  views: Views;
  failed: (error: unknown) => void;
};

export function dimensionsOf({ width, height, fontScale }: Screen) {
  const points = { width, height, scale: PIXELS, fontScale };
  const pixels = { ...points, width: PIXELS * width, height: PIXELS * height, densityDpi: 160 * PIXELS };
  return { window: points, screen: points, windowPhysicalPixels: pixels, screenPhysicalPixels: pixels };
}

/** What React Native and the libraries call outside of JavaScript, as far as the app notices the answer. */
export function nativeModules(engine: Engine, { screen, device, network, views, failed }: Parts) {
  const { platform } = screen;
  const { later, forget, globals } = engine;
  const { stored } = device;
  const constants = (values: object) => silent({ getConstants: () => values });
  const linking = silent({
    getInitialURL: async () => device.link,
    openURL: async () => true,
    canOpenURL: async () => true,
  });
  const animated = silent({
    startAnimatingNode: (
      _id: number,
      _node: number,
      { toValue, iterations = 1 }: Foreign,
      ended: Foreign,
    ) => {
      if (iterations > 0) later(() => ended({ finished: true, value: toValue }));
    },
    getValue: (_node: number, answer: Foreign) => answer(0),
  });

  const modules: Record<string, object> = {
    PlatformConstants: constants(
      platform === 'ios'
        ? { reactNativeVersion: VERSION, osVersion: '18.2', systemName: 'iOS', interfaceIdiom: 'phone' }
        : { reactNativeVersion: VERSION, Version: 35, Release: '15', Model: 'Phone', uiMode: 'normal' },
    ),
    DeviceInfo: constants({ isEdgeToEdge: true, Dimensions: dimensionsOf(screen) }),
    SourceCode: constants({ scriptURL: 'file:///app/main.jsbundle' }),
    AppState: silent({
      getConstants: () => ({ initialAppState: 'active' }),
      getCurrentAppState: (answer: Foreign) => answer({ app_state: 'active' }),
    }),
    Appearance: silent({ getColorScheme: () => 'light' }),
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_GB' }),
    ExceptionsManager: silent({
      reportException: ({ message, stack }: Foreign) => failed({ message, stack }),
    }),
    AccessibilityInfo: silent({
      isReduceMotionEnabled: (answer: Foreign) => answer(false),
      isTouchExplorationEnabled: (answer: Foreign) => answer(false),
    }),
    AccessibilityManager: silent({ getCurrentReduceMotionState: (answer: Foreign) => answer(false) }),
    NativeDOMCxx: silent({
      getParentNode: (view: View) => views.parentOf(view)?.instance ?? null,
      // Only whether one view contains the other is ever asked.
      compareDocumentPosition: (view: View, other: View) => (views.contains(view, other) ? 16 : 0),
      measure: views.measure,
      measureLayout: views.measureLayout,
    }),
    NativeMicrotasksCxx: { queueMicrotask: (run: Foreign) => queueMicrotask(engine.guarded(run)) },
    NativePerformanceCxx: silent({ now: () => performance.now() }),
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (run: Foreign) => later(() => run({ didTimeout: false, timeRemaining: () => 40 })),
      cancelIdleCallback: forget,
    },
    LinkingManager: linking,
    IntentAndroid: linking,
    NativeAnimatedModule: animated,
    NativeAnimatedTurboModule: animated,
    BlobModule: constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: null }),
    WebSocketModule: network.WebSocketModule,
    RNViewShot: silent({
      async captureRef(tag: number) {
        const view = views.latest(tag);
        const kinds = view ? withAll(view).map(({ kind }) => kind) : [];
        // Android keeps these pictures where only the screen can draw them.
        if (platform === 'android' && kinds.some((kind) => kind.includes('ExpoImage')))
          throw new Error("Software rendering doesn't support hardware bitmaps");
        device.files.set('file:///cache/view.png', kinds.join());
        return 'file:///cache/view.png';
      },
    }),
    RNCAsyncStorage: {
      multiGet: (keys: string[], answer: Foreign) =>
        later(() =>
          answer(
            null,
            keys.map((key) => [key, stored.get(key) ?? null]),
          ),
        ),
      multiSet(pairs: [string, string][], answer: Foreign) {
        for (const [key, value] of pairs) stored.set(key, value);
        later(() => answer(null));
      },
      multiRemove(keys: string[], answer: Foreign) {
        for (const key of keys) stored.delete(key);
        later(() => answer(null));
      },
      getAllKeys: (answer: Foreign) => later(() => answer(null, [...stored.keys()])),
    },
    RNCSafeAreaContext: constants({ initialWindowMetrics: placeOn(screen) }),
    SettingsManager: constants({ settings: { AppleLocale: 'en_GB' } }),
  };

  const offered = new Map<string, object | null>();
  globals.__turboModuleProxy = (name: string) => {
    if (!offered.has(name)) {
      const module = modules[name] ?? (SILENT.has(name) ? silent() : null);
      offered.set(name, module && engine.offer(module));
    }
    return offered.get(name);
  };
  globals.nativeModuleProxy = {}; // The old way to the same modules.
}
