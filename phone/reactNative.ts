// React Native's own modules, as Android has them.
import type { Any, Engine, Report } from "./engine";
import { SCREEN, type Views } from "./views";
import { withOthers } from "./withOthers";

/** Modules of other systems, and those that Android's new architecture does without. */
const ABSENT =
  /Performance|NativeAnimatedTurbo|^UIManager$|^Expo|^EX|NativeUnimodule|Observer|Reanimated|Worklets|GestureHandler|AccessibilityManager|DevSettings|RedBox|LogBox/;

export function installReactNative(engine: Engine, views: Views, report: Report, isOnline: boolean) {
  const { global, later, call } = engine;
  const emit = (event: string, body: unknown) => call(() => global.__rctDeviceEventEmitter.emit(event, body));
  const networkOf = (isConnected: boolean) => ({
    type: isConnected ? "cellular" : "none",
    isConnected,
    isInternetReachable: isConnected,
    details: {},
  });
  let network = networkOf(isOnline);

  const constants = (values: object) => ({ getConstants: () => values, ...values });
  const dimensions = { width: SCREEN.width, height: SCREEN.height, scale: 2, fontScale: 1 };
  const modules: Record<string, object> = {
    NativeReactNativeFeatureFlagsCxx: {}, // each flag has its default
    PlatformConstants: constants({
      reactNativeVersion: { major: 0, minor: 86, patch: 3 },
      Version: 33,
      Release: "13",
      Model: "A04",
      uiMode: "normal",
      isTesting: false,
    }),
    DeviceInfo: constants({ Dimensions: { window: dimensions, screen: dimensions }, isEdgeToEdge: true }),
    SourceCode: constants({ scriptURL: "assets://index.android.bundle" }),
    I18nManager: constants({ isRTL: false, localeIdentifier: "fr_CD" }),
    StatusBarManager: constants({ HEIGHT: SCREEN.insets.top, DEFAULT_BACKGROUND_COLOR: 0 }),
    Appearance: { getColorScheme: () => "light" },
    AppState: {
      ...constants({ initialAppState: "active" }),
      getCurrentAppState: (tell: (state: object) => void) => tell({ app_state: "active" }),
    },
    BlobModule: constants({}),
    NativeMicrotasksCxx: {
      queueMicrotask: (run: () => void) => void global.Promise.resolve().then(() => call(run)),
    },
    NativeIdleCallbacksCxx: {
      requestIdleCallback: (run: (deadline: object) => void) =>
        global.setTimeout(() => run({ didTimeout: false, timeRemaining: () => 50 }), 1),
      cancelIdleCallback: global.clearTimeout,
    },
    NativeDOMCxx: {
      ...views.measures,
      linkRootNode: () => ({}),
      isConnected: views.has,
      getParentNode: () => null,
      getChildNodes: () => [],
    },
    ExceptionsManager: {
      reportException: ({ message, stack }: { message: string; stack: { methodName: string }[] }) =>
        report(
          "exception",
          `${message}\n${stack
            .slice(0, 8)
            .map(({ methodName }) => `  at ${methodName}`)
            .join("\n")}`,
        ),
    },
    AccessibilityInfo: {
      isReduceMotionEnabled: (tell: (is: boolean) => void) => tell(false),
      isTouchExplorationEnabled: (tell: (is: boolean) => void) => tell(false),
    },
    IntentAndroid: { getInitialURL: () => later(() => null) }, // how the app was first opened: by its icon
    RNCNetInfo: { getCurrentState: () => later(() => network) },
    RNCSafeAreaContext: constants({
      initialWindowMetrics: { insets: SCREEN.insets, frame: { x: 0, y: 0, ...dimensions } },
    }),
    NativeAnimatedModule: animations(engine),
  };

  const made = new Map<string, Any>();
  const moduleOf = (name: string) => {
    if (!made.has(name)) {
      const members = { addListener() {}, removeListeners() {}, getConstants: () => ({}), ...modules[name] };
      made.set(
        name,
        withOthers(members, () => later(() => undefined)),
      );
    }
    return made.get(name);
  };

  Object.assign(global, {
    RN$Bridgeless: true,
    RN$registerCallableModule() {},
    RN$LegacyInterop_UIManager_getConstants: () => ({ ViewManagerNames: [] }),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    __nativeComponentRegistry__hasComponent: () => true,
    nativeFabricUIManager: withOthers(views.renderer, () => later(() => undefined)),
    nativeModuleProxy: new Proxy(
      {},
      { get: (_, name) => (typeof name !== "string" || ABSENT.test(name) ? null : moduleOf(name)) },
    ),
  });

  return {
    emit,
    setNetwork(isConnected: boolean) {
      network = networkOf(isConnected);
      emit("netInfo.networkStatusDidChange", network);
    },
  };
}

/** Animations end after one frame, where they would have led; endless ones never do. */
function animations({ global }: Engine) {
  const values = new Map<number, unknown>();
  const running = new Map<number, (result: object) => void>();
  const end = (id: number, result: object) =>
    global.requestAnimationFrame(() => {
      const done = running.get(id);
      if (running.delete(id)) done!(result);
    });
  return {
    queueAndExecuteBatchedOperations: undefined,
    createAnimatedNode: (tag: number, { value }: { value?: number }) => void values.set(tag, value),
    setAnimatedNodeValue: (tag: number, value: number) => void values.set(tag, value),
    getValue: (tag: number, tell: (value: unknown) => void) => tell(values.get(tag)),
    startAnimatingNode(id: number, tag: number, { iterations, toValue }: Any, done: (result: object) => void) {
      running.set(id, done);
      if (iterations === -1) return;
      values.set(tag, toValue);
      end(id, { finished: true, value: toValue });
    },
    stopAnimation: (id: number) => end(id, { finished: false }),
  };
}
