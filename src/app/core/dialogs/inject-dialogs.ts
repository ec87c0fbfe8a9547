import { InjectionToken, Injector, Type, inject } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import type { DialogRenderService } from './dialog-render.service';

/** By what the windows of the page are found, and by what something finds the window in which it stands. */
export interface WindowTokens {
  readonly service: Type<DialogRenderService>;
  readonly reference: Type<MatDialogRef<unknown>>;
  readonly data: InjectionToken<unknown>;
}

let loaded: WindowTokens | undefined;

/** The file of the windows calls it as soon as it is loaded. */
export function offerWindows(windows: WindowTokens): void {
  loaded = windows;
}

/** Nothing before the first window is needed, and so nothing stands in one. */
export function loadedWindows(): WindowTokens | undefined {
  return loaded;
}

/** For what is loaded with the login page: the windows come with the first one that it opens. */
export function injectDialogs(): () => Promise<DialogRenderService> {
  const injector = inject(Injector);
  return async () => injector.get((await import('./dialog-render.service')).DialogRenderService);
}

/** For what may stand on the login page, but opens windows only on those that load them in advance. */
export function injectLoadedDialogs(): () => DialogRenderService {
  const injector = inject(Injector);
  let service = loaded && injector.get(loaded.service);
  return () => {
    if (!loaded) throw new Error('No window has been needed yet: injectDialogs() loads them');
    return (service ??= injector.get(loaded.service));
  };
}
