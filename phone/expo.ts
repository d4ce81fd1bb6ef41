// Expo's native modules, as Android has them.
import { createHash, randomUUID, webcrypto } from "node:crypto";
import type { Any, Engine } from "./engine";
import { fetchModule, type Line } from "./network";
import { CACHE, type Disk, database, fileSystem, secureStore } from "./storage";
import { withOthers } from "./withOthers";

/** What the person has at hand when the phone asks: a fingerprint, a file, a photo. */
export type Person = {
  unlocks: boolean;
  /** The phone drops a question that comes as they leave the app, and never answers it. */
  isLeaving: boolean;
  document: { name: string; content: string };
  /** What the notification carries whose tap has opened the app. */
  tapped?: object;
  openBrowser(url: string): void;
};

/** Modules of other builds. */
const ABSENT = /ExpoGo|Updates|DevLauncher|NativeModulesProxy|DevMenu|Observe|ExpoRouter/;
const VIEW_PROPS =
  "source contentFit cachePolicy transition facing barcodeScannerSettings enableTorch accessibilityLabel".split(" ");

type Listener = (...given: unknown[]) => void;

/** The base of every native object: it may be listened to. */
function emitterOf({ call }: Engine) {
  const heard = new WeakMap<object, Map<string, Set<Listener>>>();
  return class EventEmitter {
    private listeners(event: string): Set<Listener> {
      if (!heard.has(this)) heard.set(this, new Map());
      const events = heard.get(this)!;
      if (!events.has(event)) events.set(event, new Set());
      return events.get(event)!;
    }
    addListener(event: string, listener: Listener) {
      this.listeners(event).add(listener);
      return { remove: () => this.removeListener(event, listener) };
    }
    removeListener(event: string, listener: Listener) {
      this.listeners(event).delete(listener);
    }
    removeAllListeners(event: string) {
      this.listeners(event).clear();
    }
    emit(event: string, ...given: unknown[]) {
      for (const listener of [...this.listeners(event)]) call(listener, ...given);
    }
    listenerCount(event: string) {
      return this.listeners(event).size;
    }
    release() {}
  };
}

type Parts = { disk: Disk; line: Line; person: Person; config: object; link?: string };

export function installExpo(engine: Engine, { disk, line, person, config, link }: Parts) {
  const { global, later } = engine;
  const SharedObject = emitterOf(engine);
  const allowed = () => later(() => ({ granted: true, status: "granted", canAskAgain: true, expires: "never" }));
  const shared: string[] = [];
  let lastLink = link ?? null;
  let dropped: ((answer: object) => void) | undefined; // the question that keeps others from being asked

  const keepFile = (uri: string, content: Buffer) => {
    disk.files.set(uri.slice(0, uri.lastIndexOf("/")), "folder").set(uri, content);
    return uri;
  };
  const chosen = (folder: string, name: string, content: string) =>
    keepFile(`${CACHE}${folder}/${randomUUID()}${name.slice(name.lastIndexOf("."))}`, Buffer.from(content));
  const photo = () =>
    later(() => ({ assets: [{ uri: chosen("ImagePicker", "photo.jpg", "JFIF"), width: 4000, height: 3000 }] }));

  const members: Record<string, object> = {
    ExponentConstants: {
      manifest: JSON.stringify(config),
      executionEnvironment: "bare",
      statusBarHeight: 24,
      deviceName: "Galaxy d'Élie",
      systemFonts: [],
    },
    ExpoFetchModule: fetchModule(engine, line, SharedObject),
    FileSystem: {
      ...fileSystem(engine, disk, SharedObject),
      FileSystemUploadTask: SharedObject,
      FileSystemDownloadTask: class extends SharedObject {
        start(url: string, target: { uri: string }, { headers }: { headers: Record<string, string> }) {
          return later(async () => {
            const { status, body } = await line.send({ method: "GET", url, headers }, () => {});
            if (status >= 400) throw new Error(`The download failed: HTTP ${status}`);
            return keepFile(target.uri, body);
          });
        }
      },
    },
    ExpoSQLite: database(engine, disk),
    ExpoSecureStore: secureStore(engine, disk),
    ExpoLinking: {
      getLinkingURL: () => lastLink,
      clearInitialURL() {
        lastLink = null;
      },
    },
    ExpoLocalization: {
      getLocales: () => [{ languageTag: "fr-CD", languageCode: "fr", regionCode: "CD" }],
      getCalendars: () => [{ timeZone: "Africa/Kinshasa" }],
    },
    ExpoCrypto: {
      randomUUID,
      getRandomValues: (target: Uint8Array) => webcrypto.getRandomValues(target),
      digestStringAsync: (algorithm: string, text: string, { encoding }: { encoding: "hex" | "base64" }) =>
        later(() => createHash(algorithm.replace("-", "")).update(text).digest(encoding)),
    },
    ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
    ExpoDevice: {
      isDevice: true,
      modelName: "SM-A045F",
      deviceName: "Galaxy d'Élie",
      osName: "Android",
      osVersion: "13",
    },
    ExpoLocalAuthentication: {
      getEnrolledLevelAsync: () => later(() => 1),
      authenticateAsync() {
        if (person.isLeaving && !dropped) return new global.Promise((answer: typeof dropped) => (dropped = answer));
        const error = dropped ? "app_cancel" : "user_cancel";
        return later(() => (person.unlocks && !dropped ? { success: true } : { success: false, error }));
      },
      cancelAuthenticate: () =>
        later(() => {
          dropped?.({ success: false, error: "user_cancel" });
          dropped = undefined;
        }),
    },
    ExpoImage: { Image: SharedObject },
    ExpoFontLoader: { getLoadedFonts: () => [] },
    ExpoNotificationPermissionsModule: { getPermissionsAsync: allowed },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () =>
        person.tapped
          ? { notification: { request: { identifier: "tapped", content: { data: person.tapped } } } }
          : null,
    },
    ExpoCamera: { getCameraPermissionsAsync: allowed, requestCameraPermissionsAsync: allowed },
    ExpoWebBrowser: {
      maybeCompleteAuthSession: undefined, // only browsers have it
      openBrowserAsync: (url: string) =>
        later(() => {
          person.openBrowser(url);
          return { type: "opened" };
        }),
    },
    ExponentImagePicker: {
      getCameraPermissionsAsync: allowed,
      getMediaLibraryPermissionsAsync: allowed,
      launchCameraAsync: photo,
      launchImageLibraryAsync: photo,
    },
    ExpoDocumentPicker: {
      getDocumentAsync: () =>
        later(() => {
          const { name, content } = person.document;
          const uri = chosen("DocumentPicker", name, content);
          return { canceled: false, assets: [{ uri, name, mimeType: "application/pdf" }] };
        }),
    },
    ExpoImageManipulator: {
      manipulate: (uri: string) => ({
        resize() {},
        release() {},
        renderAsync: () =>
          later(() => ({ release() {}, saveAsync: () => later(() => ({ uri, width: 1600, height: 1200 })) })),
      }),
    },
    ExpoSharing: {
      isAvailableAsync: () => later(() => true),
      shareAsync: (uri: string) => later(() => void shared.push(uri)),
    },
  };

  const made = new Map<string, Any>();
  const moduleOf = (name: string) => {
    if (!made.has(name)) {
      const module = Object.assign(new SharedObject(), { ViewPrototypes: {} }, members[name]);
      made.set(
        name,
        withOthers(module, () => later(() => undefined)),
      );
    }
    return made.get(name);
  };
  global.expo = {
    EventEmitter: SharedObject,
    SharedObject,
    SharedRef: SharedObject,
    NativeModule: SharedObject,
    uuidv4: randomUUID,
    getViewConfig: () => ({
      validAttributes: Object.fromEntries(VIEW_PROPS.map((name) => [name, true])),
      directEventTypes: { topBarcodeScanned: { registrationName: "onBarcodeScanned" } },
    }),
    modules: new Proxy(
      {},
      { get: (_, name) => (typeof name !== "string" || ABSENT.test(name) ? undefined : moduleOf(name)) },
    ),
  };
  return {
    shared,
    receiveLink(url: string) {
      lastLink = url;
      moduleOf("ExpoLinking").emit("onURLReceived", { url });
    },
  };
}
