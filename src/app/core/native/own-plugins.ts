import { InjectionToken, inject } from '@angular/core';
import { NATIVE_APP } from './native-bridge';
import { NativePlugins } from './native-plugins';

/** The plug-ins that the phone app has of us. */
export type OwnPlugins = Pick<
  NativePlugins,
  | 'CapDetectAndroidTablet'
  | 'CapFoldableDector'
  | 'CapOrientation'
  | 'RateApp'
  | 'ScreenCaptureSwitch'
  | 'VersionChecker'
  | 'VpnDetector'
>;

/** They answer at once as a plain device would, so nobody has to ask first where the page runs. */
const STAND_INS: OwnPlugins = {
  CapDetectAndroidTablet: standIn(() =>
    import('./web-plugins/cap-detect-android-tablet-web').then(file => new file.CapDetectAndroidTabletWeb()),
  ),
  CapFoldableDector: standIn(() =>
    import('./web-plugins/cap-foldable-dector-web').then(file => new file.CapFoldableDectorWeb()),
  ),
  CapOrientation: standIn(() => import('./web-plugins/cap-orientation-web').then(file => new file.CapOrientationWeb())),
  RateApp: standIn(() => import('./web-plugins/rate-app-web').then(file => new file.RateAppWeb())),
  ScreenCaptureSwitch: standIn(() =>
    import('./web-plugins/screen-capture-switch-web').then(file => new file.ScreenCaptureSwitchWeb()),
  ),
  VersionChecker: standIn(() => import('./web-plugins/version-checker-web').then(file => new file.VersionCheckerWeb())),
  VpnDetector: standIn(() => import('./web-plugins/vpn-detector-web').then(file => new file.VpnDetectorWeb())),
};

/** In the phone app its plug-ins, elsewhere their stand-ins. */
export const OWN_PLUGINS = new InjectionToken<OwnPlugins>('own plug-ins', {
  providedIn: 'root',
  factory: () => inject(NATIVE_APP)?.plugins ?? STAND_INS,
});

/** The stand-in is loaded when one of its methods is called for the first time. */
function standIn<Plugin extends object>(load: () => Promise<unknown>): Plugin {
  let loaded: Promise<unknown> | undefined;
  const method =
    (name: string | symbol) =>
    async (...values: readonly unknown[]) => {
      const plugin = (await (loaded ??= load())) as Record<typeof name, (...values: readonly unknown[]) => unknown>;
      return plugin[name]?.(...values);
    };
  return new Proxy({} as Plugin, { get: (_, name) => (name === 'then' ? undefined : method(name)) });
}
