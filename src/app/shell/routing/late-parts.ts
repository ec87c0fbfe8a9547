import { Injector, inject } from '@angular/core';
import { loadMarkupCleaner } from '@app/core/platform/markup-cleaner';

/** Loads what the login page does without and every other page relies on. */
export async function loadLateParts(): Promise<true> {
  const injector = inject(Injector);
  const [{ applyControlLook }] = await Promise.all([import('../look/control-look'), loadMarkupCleaner()]);
  applyControlLook(injector);
  return true;
}
