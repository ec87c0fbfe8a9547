import { EnvironmentInjector, createEnvironmentInjector, inject } from '@angular/core';
import { loadMarkupCleaner } from '@app/core/platform/markup-cleaner';
import { PageDialogs } from '@app/widget-framework/popup/page-dialogs.service';

/** Loads what the login page does without and every other page relies on. */
export async function loadLateParts(): Promise<true> {
  const injector = inject(EnvironmentInjector);
  const pageDialogs = inject(PageDialogs);
  const [{ controlLook, setMessageDefaults }] = await Promise.all([
    import('../look/control-look'),
    loadMarkupCleaner(),
  ]);
  setMessageDefaults(injector);
  pageDialogs.contentInjector ??= createEnvironmentInjector(controlLook, injector);
  return true;
}
