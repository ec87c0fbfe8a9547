import { NativeBridge, NativeEvents } from './native-bridge';
import { KeyValueStorage, NativePlugins } from './native-plugins';

/** A phone for tests: it notes what it is asked, and says what the test lets it say. */
export class FakeNativeApp implements NativeBridge {
  /** "plug-in.method" with what it was given. */
  readonly calls: [method: string, options?: unknown][] = [];
  readonly settings: Record<string, string> = {};
  readonly secrets: Record<string, string> = {};

  device = { platform: 'android' as 'android' | 'ios', model: 'Pixel', operatingSystem: 'android', osVersion: '15' };
  biometrics = { isAvailable: true, biometryType: 1 };
  /** What the user does when he is asked to show who he is, or to confirm. */
  passesCheck = true;
  confirms = true;
  isUnfolded = false;
  isTablet = false;
  installedApps: string[] = [];
  liveVersion = '';

  private readonly listeners: { name: string; listener: (event: never) => void }[] = [];

  readonly plugins: NativePlugins = {
    App: {
      getInfo: () => Promise.resolve({ version: '5.2.1', build: '77' }),
      exitApp: () => this.note('App.exitApp'),
    },
    AppLauncher: {
      canOpenUrl: ({ url }) => Promise.resolve({ value: this.installedApps.includes(url) }),
      openUrl: options => this.note('AppLauncher.openUrl', options),
    },
    Browser: { open: options => this.note('Browser.open', options) },
    CapDetectAndroidTablet: { isAndroidTablet: () => Promise.resolve({ isTablet: this.isTablet }) },
    CapFoldableDector: {
      checkIffoldableDeviceOpened: () => Promise.resolve({ foldableDeviceOpened: this.isUnfolded }),
    },
    CapOrientation: {
      lockOrientation: async orientation => {
        await this.note('CapOrientation.lockOrientation', orientation);
        return { value: String(orientation) };
      },
    },
    Device: {
      getInfo: () => Promise.resolve(this.device),
      getId: () => Promise.resolve({ identifier: 'device-1' }),
    },
    Dialog: {
      confirm: async options => {
        await this.note('Dialog.confirm', options);
        return { value: this.confirms };
      },
    },
    FileOpener: { open: options => this.note('FileOpener.open', options) },
    Filesystem: {
      writeFile: async options => {
        await this.note('Filesystem.writeFile', options);
        return { uri: `file:///${options.path}` };
      },
    },
    NativeBiometric: {
      isAvailable: () => Promise.resolve(this.biometrics),
      verifyIdentity: async options => {
        await this.note('NativeBiometric.verifyIdentity', options);
        if (!this.passesCheck) throw new Error('cancelled');
      },
    },
    Preferences: keyValueStorage(this.settings),
    PushNotifications: {
      requestPermissions: () => Promise.resolve({ receive: this.confirms ? 'granted' : 'denied' }),
      register: () => this.note('PushNotifications.register'),
    },
    RateApp: { requestReview: () => this.note('RateApp.requestReview') },
    ScreenCaptureSwitch: {
      disableScreenCapture: () => this.note('ScreenCaptureSwitch.disableScreenCapture'),
      enableScreenCapture: () => this.note('ScreenCaptureSwitch.enableScreenCapture'),
    },
    SecureStoragePlugin: keyValueStorage(this.secrets),
    SplashScreen: { hide: () => this.note('SplashScreen.hide') },
    VersionChecker: {
      getAppDetails: () => Promise.resolve({ liveVersion: this.liveVersion, url: 'https://store.example/app' }),
      getCurrentVersionCode: () => Promise.resolve({ currentVersion: '5.2.1' }),
      killApp: () => this.note('VersionChecker.killApp'),
    },
    VpnDetector: { detectVpnConnection: () => Promise.resolve(undefined) },
  };

  addListener<Name extends keyof NativeEvents>(name: Name, listener: (event: NativeEvents[Name]) => void): void {
    this.listeners.push({ name, listener });
  }

  emit<Name extends keyof NativeEvents>(name: Name, event: NativeEvents[Name]): void {
    for (const { name: listenedTo, listener } of this.listeners) {
      if (listenedTo === name) (listener as (event: NativeEvents[Name]) => void)(event);
    }
  }

  /** How often a method was called. */
  count(method: string): number {
    return this.calls.filter(([name]) => name === method).length;
  }

  private note(method: string, options?: unknown): Promise<void> {
    this.calls.push(options === undefined ? [method] : [method, options]);
    return Promise.resolve();
  }
}

function keyValueStorage(entries: Record<string, string>): KeyValueStorage {
  return {
    get: ({ key }) => Promise.resolve({ value: entries[key] ?? null }),
    set: ({ key, value }) => {
      entries[key] = value;
      return Promise.resolve();
    },
    remove: ({ key }) => {
      Reflect.deleteProperty(entries, key);
      return Promise.resolve();
    },
  };
}
