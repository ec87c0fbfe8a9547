import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations } from '@app/core/localization/translations';
import texts from '../assets/localization/en.json';

export const english: Translations = texts.TRANSLATIONS.EN;

/** What is tested speaks as customers read it. */
export function speakEnglish(): void {
  vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(english);
}
