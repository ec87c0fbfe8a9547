import { inject } from '@angular/core';
import { LocalizationService } from './localization.service';
import { Translations } from './translations';

/**
 * The texts of the active language, for templates: `protected readonly texts = injectTexts();` and `{{ texts.CLOSE }}`.
 * Each text is looked up when it is read, so that a template shows the new one after a change of language.
 */
export function injectTexts(): Translations {
  const localizationService = inject(LocalizationService);
  return new Proxy({} as Translations, { get: (_, key) => localizationService.language[String(key)] });
}
