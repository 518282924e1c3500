import { randomUUID } from 'node:crypto';

import type { ExpoConfig } from 'expo/config';

import { type Device, tapOn } from './device.ts';
import type { Engine, Foreign } from './engine.ts';
import type { Network } from './network.ts';

class Subscription {
  readonly remove: () => void;
  constructor(remove: () => void) {
    this.remove = remove;
  }
}

class EventEmitter {
  #listeners: { event: string; listener: Foreign }[] = [];
  addListener(event: string, listener: Foreign) {
    const entry = { event, listener };
    this.#listeners.push(entry);
    return new Subscription(() => {
      this.#listeners = this.#listeners.filter((one) => one !== entry);
    });
  }
  emit(event: string, ...data: unknown[]) {
    for (const entry of this.#listeners) if (entry.event === event) entry.listener(...data);
  }
  removeAllListeners(event: string) {
    this.#listeners = this.#listeners.filter((entry) => entry.event !== event);
  }
  listenerCount = (event: string) => this.#listeners.filter((entry) => entry.event === event).length;
}
class NativeModule extends EventEmitter {}
class SharedObject extends EventEmitter {
  release() {}
}

function requestsThrough({ answerTo }: Network, { give }: Engine) {
  class NativeResponse extends SharedObject {
    answer = new Response();
    get _rawHeaders() {
      return give([...this.answer.headers]);
    }
    get status() {
      return this.answer.status;
    }
    get statusText() {
      return this.answer.statusText;
    }
    get url() {
      return this.answer.url;
    }
    redirected = false;
    bodyUsed = false;
    startStreaming = async () => new Uint8Array(await this.answer.arrayBuffer());
    cancelStreaming() {}
    arrayBuffer = async () => give(await this.answer.arrayBuffer());
    text = () => this.answer.text();
  }
  class NativeRequest extends SharedObject {
    readonly #response: NativeResponse;
    readonly #end = new AbortController();
    constructor(response: NativeResponse) {
      super();
      this.#response = response;
    }
    async start(url: string, { method, headers }: RequestInit, body: Uint8Array<ArrayBuffer> | null) {
      this.#response.answer = await answerTo(url, { method, headers, body, signal: this.#end.signal });
      return this.#response;
    }
    cancel() {
      this.#end.abort();
    }
  }
  return { NativeRequest, NativeResponse };
}

function fileSystem(device: Device, { give }: Engine) {
  const { files } = device;
  class Place extends SharedObject {
    readonly uri: string;
    constructor(uri: string) {
      super();
      this.uri = uri;
    }
    validatePath() {}
    get exists() {
      return [...files.keys()].some((name) => name.startsWith(this.uri));
    }
    get size() {
      return Buffer.byteLength(files.get(this.uri) ?? '');
    }
    get modificationTime() {
      return Date.now() + device.skipped;
    }
    bytes = async () => give(Buffer.from(files.get(this.uri) ?? '', device.filesIn));
    listAsRecords() {
      return [...files.keys()].flatMap((uri) =>
        uri.startsWith(this.uri) ? { isDirectory: false, uri } : [],
      );
    }
    create() {
      files.set(this.uri, '');
    }
    write(text: string) {
      files.set(this.uri, text);
    }
    delete() {
      for (const name of files.keys()) if (name.startsWith(this.uri)) files.delete(name);
    }
  }
  return {
    pickFileAsync: async () => new Place(device.chosen ?? ''),
    FileSystemFile: Place,
    FileSystemDirectory: class extends Place {},
    FileSystemDownloadTask: SharedObject,
    FileSystemUploadTask: SharedObject,
    FileSystemWatcher: SharedObject,
    documentDirectory: 'file:///documents/',
    cacheDirectory: 'file:///cache/',
    bundleDirectory: 'file:///app/',
  };
}

/** Whatever is made of a picture, its file stays as it is. */
function pictures({ files }: Device) {
  class Picture extends SharedObject {
    width = 800;
    height = 600;
    readonly uri: string;
    constructor(uri: string) {
      super();
      this.uri = uri;
    }
    saveAsync = async () => ({ base64: btoa(files.get(this.uri) ?? '') });
  }
  class Drawing extends SharedObject {
    readonly #picture: Picture;
    constructor(picture: Picture) {
      super();
      this.#picture = picture;
    }
    crop() {}
    resize() {}
    renderAsync = async () => this.#picture;
  }
  return {
    Context: Drawing,
    Image: Picture,
    manipulate: (source: string | Picture) =>
      new Drawing(typeof source === 'string' ? new Picture(source) : source),
  };
}

const LOCALE = {
  languageTag: 'en-GB',
  languageCode: 'en',
  regionCode: 'GB',
  decimalSeparator: '.',
  digitGroupingSeparator: ',',
  textDirection: 'ltr',
};
const ALLOWED = { status: 'granted', granted: true, canAskAgain: true, expires: 'never' };

/** Those that the app needs to be there without ever asking them anything. */
const SILENT = [
  'ExpoApplication',
  'ExpoBackgroundNotificationTasksModule',
  'ExpoBadgeModule',
  'ExpoGlassEffect',
  'ExpoHead',
  'ExpoNotificationCategoriesModule',
  'ExpoNotificationChannelGroupManager',
  'ExpoNotificationsHandlerModule',
  'ExpoPushTokenManager',
  'ExpoRouter',
  'ExpoRouterNativeLinkPreview',
  'NotificationsServerRegistrationModule',
];

/** Until a check that was never shown is called off, every other is refused. */
function ownerChecks(device: Device) {
  const failed = (error: string) => ({ success: false, error });
  let callOff: ((answer: object) => void) | undefined;
  return {
    async authenticateAsync() {
      if (callOff) return failed('app_cancel');
      if (!device.asks) return new Promise<object>((answer) => (callOff = answer));
      return device.recognises ? { success: true } : failed('authentication_failed');
    },
    async cancelAuthenticate() {
      callOff?.(failed('user_cancel'));
      callOff = undefined;
    },
  };
}

/** What their views are told of how they look. */
const SEEN = Object.fromEntries(
  ['colors', 'contentFit', 'endPoint', 'locations', 'source', 'startPoint'].map((name) => [name, true]),
);

type Parts = { config: ExpoConfig; device: Device; network: Network };

/** The native halves of Expo's packages; those that only do something have nothing to do here. */
export function expoModules(engine: Engine, { config, device, network }: Parts) {
  const { globals, offer } = engine;
  const answers: Record<string, object> = {
    ExpoFetchModule: requestsThrough(network, engine),
    ExpoAsset: { downloadAsync: async (url: string) => url },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: async () => null },
    ExponentConstants: { executionEnvironment: 'bare', manifest: JSON.stringify(config), systemFonts: [] },
    ExpoLocalization: {
      getLocales: () => [LOCALE],
      getCalendars: () => [{ calendar: 'gregory', timeZone: 'Asia/Ho_Chi_Minh', firstWeekday: 2 }],
    },
    ExpoSecureStore: { getValueWithKeyAsync: async () => null, deleteValueWithKeyAsync: async () => null },
    ExpoSplashScreen: { preventAutoHideAsync: async () => true, hideAsync: async () => true, hide() {} },
    ExpoLocalAuthentication: {
      hasHardwareAsync: async () => device.lendsSensor,
      isEnrolledAsync: async () => device.lendsSensor,
      getEnrolledLevelAsync: async () => (device.lendsSensor ? 3 : 1),
      supportedAuthenticationTypesAsync: async () => [2],
      ...ownerChecks(device),
    },
    ExpoScreenCapture: { preventScreenCapture: async () => {}, allowScreenCapture: async () => {} },
    ExpoLinking: { getLinkingURL: () => device.link },
    ExpoSharing: {
      isAvailableAsync: async () => true,
      shareAsync: async (url: string) => void device.shared.push(device.files.get(url) ?? ''),
    },
    FileSystem: fileSystem(device, engine),
    ExponentImagePicker: {
      getPendingResultAsync: async () => null,
      launchImageLibraryAsync: async () =>
        device.chosen ? { canceled: false, assets: [{ uri: device.chosen }] } : { canceled: true },
      requestCameraPermissionsAsync: async () => ALLOWED,
      // Until the picture is taken; by then the phone may have ended the app.
      launchCameraAsync: () => new Promise(() => {}),
    },
    ExpoImageManipulator: pictures(device),
    ExpoImage: { Image: SharedObject, prefetch: async () => true },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => ALLOWED,
      requestPermissionsAsync: async () => ALLOWED,
    },
    ExpoNotificationScheduler: {
      async scheduleNotificationAsync(id: string, content: object, trigger: { type: string } | null) {
        const isShownAtOnce = !trigger || trigger.type === 'channel';
        if (!isShownAtOnce) device.notices.set(id, content);
        return id;
      },
      getAllScheduledNotificationsAsync: async () =>
        [...device.notices].map(([identifier, content]) => ({ identifier, content, trigger: null })),
      cancelScheduledNotificationAsync: async (id: string) => void device.notices.delete(id),
      cancelAllScheduledNotificationsAsync: async () => device.notices.clear(),
    },
    ExpoNotificationChannelManager: { setNotificationChannelAsync: async () => ({}) },
    ExpoNotificationPresenter: {
      getPresentedNotificationsAsync: async () => [],
      dismissAllNotificationsAsync: async () => {},
    },
    ExpoNotificationsEmitter: {
      getLastNotificationResponse: () => device.tappedNotice && tapOn(device.tappedNotice),
    },
  };

  const modules = new Map(
    [...Object.entries(answers), ...SILENT.map((name) => [name, {}] as const)].map(([name, answer]) => [
      name,
      Object.assign(new NativeModule(), answer),
    ]),
  );
  globals.expo = {
    EventEmitter,
    NativeModule,
    SharedObject,
    SharedRef: SharedObject,
    modules: Object.fromEntries([...modules].map(([name, module]) => [name, offer(module)])),
    uuidv4: randomUUID,
    getViewConfig: () => ({ validAttributes: SEEN, directEventTypes: {} }),
    installOnUIRuntime() {},
  };

  /** Something happened on the native side. */
  return (module: string, event: string, data: object) => modules.get(module)?.emit(event, engine.give(data));
}
