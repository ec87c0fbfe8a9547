import { Signal, computed, inject } from '@angular/core';
import { PreferenceService } from './preference.service';
import { Preferences } from './preferences';

/** What the customer has chosen, as text; it changes with that choice alone. To be called in a field initialiser. */
export function livePreference(key: Preferences): Signal<string> {
  const preferenceService = inject(PreferenceService);
  return computed(() => {
    preferenceService.revision();
    return preferenceService.getPrefAsString(key);
  });
}
