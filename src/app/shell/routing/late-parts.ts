import { Injector, inject } from '@angular/core';
import { loadMarkupCleaner } from '@app/core/platform/markup-cleaner';
import { loadDrawings } from '@app/widget-framework/icon/icon-name';

/** Loads what the login page does without and every other page relies on. */
export async function loadLateParts(): Promise<true> {
  const injector = inject(Injector);
  const [{ applyControlLook }, { UpdateOffer }] = await Promise.all([
    import('../look/control-look'),
    import('../popups/update-offer.service'),
    import('@app/core/dialogs/dialog-render.service'),
    loadDrawings(),
    loadMarkupCleaner(),
  ]);
  applyControlLook(injector);
  injector.get(UpdateOffer);
  return true;
}
