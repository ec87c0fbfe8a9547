import { Injector, inject } from '@angular/core';
import { loadMarkupCleaner } from '@app/core/platform/markup-cleaner';

/** Loads what the login page does without and every other page relies on. */
export async function loadLateParts(): Promise<true> {
  const injector = inject(Injector);
  const [{ applyControlLook }, { UpdateOffer }] = await Promise.all([
    import('../look/control-look'),
    import('../popups/update-offer.service'),
    loadMarkupCleaner(),
  ]);
  applyControlLook(injector);
  injector.get(UpdateOffer);
  return true;
}
