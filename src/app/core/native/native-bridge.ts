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
};

/** The phone app around the page; null in a browser, and when the app lacks something that we rely on. */
export const NATIVE_APP = new InjectionToken<NativeBridge | null>('phone app', {
  providedIn: 'root',
  factory: () => {
    const bridge = inject(NATIVE_BRIDGE);
    if (bridge === undefined) return null;
    const missing = missingMembers(bridge);
    if (missing.length === 0) return bridge as NativeBridge;
    inject(LoggerService).logError(`The phone app lacks ${missing.join(', ')}`, 'NativeBridge');
    return null;
  },
});

function missingMembers(bridge: unknown): string[] {
  const { plugins, addListener } = (bridge ?? {}) as Partial<NativeBridge>;
  const missing = Object.keys(PLUGIN_NAMES).filter(name => typeof plugins?.[name as keyof NativePlugins] !== 'object');
  return typeof addListener === 'function' ? missing : ['addListener', ...missing];
}
