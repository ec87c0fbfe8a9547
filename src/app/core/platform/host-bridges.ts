import { InjectionToken } from '@angular/core';

/** What the app around the page hands in as `window.<name>`; undefined in a browser. Its readers check its shape. */
function hostBridge(name: string): InjectionToken<unknown> {
  return new InjectionToken<unknown>(name, {
    providedIn: 'root',
    factory: () => (globalThis as Readonly<Record<string, unknown>>)[name],
  });
}

/** Present inside the phone app's web view. */
export const NATIVE_BRIDGE = hostBridge('veltaNative');

/** Present inside the desktop wrapper. */
export const DESKTOP_BRIDGE = hostBridge('veltaDesktop');
