import { Injector, inject } from '@angular/core';
import type { DialogRenderService } from './dialog-render.service';

/** For what is loaded with the login page: the windows come with the first one that it opens. */
export function injectDialogs(): () => Promise<DialogRenderService> {
  const injector = inject(Injector);
  return async () => injector.get((await import('./dialog-render.service')).DialogRenderService);
}
