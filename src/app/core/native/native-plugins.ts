/** What the phone app can do for the page. Every call is answered later, and may be refused. */
export interface NativePlugins {
  readonly App: {
    getInfo(): Promise<{ readonly version: string; readonly build: string }>;
    exitApp(): Promise<void>;
  };
  readonly AppLauncher: {
    canOpenUrl(options: { readonly url: string }): Promise<{ readonly value: boolean }>;
    openUrl(options: { readonly url: string }): Promise<void>;
  };
  /** The phone's own browser. */
  readonly Browser: { open(options: { readonly url: string }): Promise<void> };
  readonly CapDetectAndroidTablet: { isAndroidTablet(): Promise<{ readonly isTablet: boolean }> };
  readonly CapFoldableDector: { checkIffoldableDeviceOpened(): Promise<{ readonly foldableDeviceOpened: boolean }> };
  readonly CapOrientation: {
    lockOrientation(orientation: string | number): Promise<{ readonly value: string }>;
  };
  readonly Device: {
    getInfo(): Promise<NativeDeviceInfo>;
    getId(): Promise<{ readonly identifier: string }>;
  };
  readonly Dialog: {
    confirm(options: { readonly title: string; readonly message: string }): Promise<{ readonly value: boolean }>;
  };
  /** Shows a file with the viewer that the phone has for it. */
  readonly FileOpener: { open(options: { readonly filePath: string }): Promise<void> };
  readonly Filesystem: { writeFile(options: NativeFile): Promise<{ readonly uri: string }> };
  readonly NativeBiometric: {
    isAvailable(): Promise<{ readonly isAvailable: boolean; readonly biometryType: number }>;
    /** Resolves when the user has passed the check. */
    verifyIdentity(options: { readonly reason: string; readonly title: string }): Promise<void>;
  };
  /** Plain settings: readable for whoever opens the phone, so never a secret. */
  readonly Preferences: KeyValueStorage;
  readonly PushNotifications: {
    requestPermissions(): Promise<{ readonly receive: string }>;
    register(): Promise<void>;
  };
  readonly RateApp: { requestReview(): Promise<void> };
  readonly ScreenCaptureSwitch: { disableScreenCapture(): Promise<void>; enableScreenCapture(): Promise<void> };
  /** Storage that the phone's hardware protects. */
  readonly SecureStoragePlugin: KeyValueStorage;
  readonly SplashScreen: { hide(): Promise<void> };
  readonly VersionChecker: {
    /** The version in the store, and the address of its page there. */
    getAppDetails(): Promise<{ readonly liveVersion: string; readonly url: string }>;
    getCurrentVersionCode(): Promise<{ readonly currentVersion: string }>;
    killApp(): Promise<void>;
  };
  readonly VpnDetector: { detectVpnConnection(): Promise<unknown> };
}

export interface NativeDeviceInfo {
  readonly platform: 'android' | 'ios';
  readonly model: string;
  readonly operatingSystem: string;
  readonly osVersion: string;
}

export interface NativeFile {
  readonly path: string;
  /** A data address, or Base64. */
  readonly data: string;
  readonly directory: 'EXTERNAL' | 'DOCUMENTS';
  /** Missing folders are created. */
  readonly recursive: boolean;
}

export interface KeyValueStorage {
  get(options: { readonly key: string }): Promise<{ readonly value: string | null }>;
  set(options: { readonly key: string; readonly value: string }): Promise<void>;
  remove(options: { readonly key: string }): Promise<void>;
}
