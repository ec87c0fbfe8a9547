import { InjectionToken, inject } from '@angular/core';
import { LoggerService } from '../logging/logger.service';
import { NATIVE_BRIDGE } from '../platform/host-bridges';
import { NativePlugins } from './native-plugins';

/** What the phone app tells the page of. An event of before the first listener waits for it. */
export interface NativeEvents {
  appStateChange: { readonly isActive: boolean };
  /** The app was opened, or brought to the front, by an address. */
  appUrlOpen: { readonly url: string };
  backButton: unknown;
  orientationChange: { readonly type: string };
  keyboardDidShow: unknown;
  keyboardDidHide: unknown;
  /** The phone has registered for push messages; the value is where they go. */
  registration: { readonly value: string };
  /** The user has tapped a push message. */
  pushNotificationActionPerformed: { readonly notification: { readonly data: Readonly<Record<string, unknown>> } };
}

/** `window.veltaNative`, as the phone app hands it in. */
export interface NativeBridge {
  readonly plugins: NativePlugins;
  addListener<Name extends keyof NativeEvents>(name: Name, listener: (event: NativeEvents[Name]) => void): void;
}

const PLUGIN_NAMES: Readonly<Record<keyof NativePlugins, true>> = {
  App: true,
  AppLauncher: true,
  Browser: true,
  CapDetectAndroidTablet: true,
  CapFoldableDector: true,
  CapOrientation: true,
  Device: true,
  Dialog: true,
  FileOpener: true,
  Filesystem: true,
  NativeBiometric: true,
  Preferences: true,
  PushNotifications: true,
  RateApp: true,
  ScreenCaptureSwitch: true,
  SecureStoragePlugin: true,
  SplashScreen: true,
  VersionChecker: true,
  VpnDetector: true,
};

/** The phone app around the page; null in a browser. */
export const NATIVE_APP = new InjectionToken<NativeBridge | null>('phone app', {
  providedIn: 'root',
  factory: () => {
    const bridge = inject(NATIVE_BRIDGE);
    return bridge === undefined ? null : readBridge(bridge, inject(LoggerService));
  },
});

/** The page is newer than the app of a user who has not updated it: what such an app lacks is refused when asked. */
function readBridge(value: unknown, loggerService: LoggerService): NativeBridge | null {
  const bridge = (value ?? {}) as Partial<NativeBridge>;
  const { plugins } = bridge;
  const names = Object.keys(PLUGIN_NAMES) as (keyof NativePlugins)[];
  const missing = names.filter(name => typeof plugins?.[name] !== 'object');
  if (missing.length) loggerService.logError(`The phone app lacks ${missing.join(', ')}`, 'NativeBridge');
  if (!plugins || typeof bridge.addListener !== 'function') return null;
  const known = names.map(name => [name, missing.includes(name) ? refusingPlugin(name) : plugins[name]] as const);
  return {
    plugins: Object.fromEntries(known) as unknown as NativePlugins,
    addListener: bridge.addListener.bind(bridge),
  };
}

function refusingPlugin(name: string): object {
  const refuse = () => Promise.reject(new Error(`The phone app lacks ${name}`));
  return new Proxy({}, { get: (_, method) => (method === 'then' ? undefined : refuse) }); // or it passes for a promise
}
