/*
 * Stands in for Material's date adapter: `parse` turns typed text into a day and `format` turns a
 * day into text, while month names and the like stay with the native adapter in the active
 * language. Adapter and formats are provided together, because only this adapter knows the format
 * `typed`.
 */
import { Injectable, Provider, effect, inject } from '@angular/core';
import { DateAdapter, MAT_DATE_FORMATS, MatDateFormats, NativeDateAdapter } from '@angular/material/core';
import { arabicNumbersToEnglish } from '@app/core/formatting/values';
import { LocalizationService } from '@app/core/localization/localization.service';

/**
 * Any single non-digit separates: 1/6/2026 fits as well as 01-06-2026, but 1-6-26 doesn't.
 */
const TYPED_DATE = /^(\d{1,2})\D(\d{1,2})\D(\d{4})$/;

const formats: MatDateFormats = {
  parse: { dateInput: null },
  display: {
    dateInput: 'typed',
    monthYearLabel: { year: 'numeric', month: 'short' },
    dateA11yLabel: { year: 'numeric', month: 'long', day: 'numeric' },
    monthYearA11yLabel: { year: 'numeric', month: 'long' },
  },
};

/** Reads and writes the dates of fields as the rest of the application writes them: day, month, year. */
@Injectable()
export class PageDateAdapter extends NativeDateAdapter {
  private readonly localizationService = inject(LocalizationService);

  constructor() {
    super();
    // Runs again when the language changes; `EN` gives `en-u-nu-latn`.
    effect(() => {
      // Arabic names with the digits that all numbers have.
      this.setLocale(`${this.localizationService.activeLanguageCode.toLowerCase()}-u-nu-latn`);
    });
  }

  override parse(value: unknown): Date | null {
    // Nothing typed is null, an empty field; unreadable text gives an invalid date instead.
    if (typeof value !== 'string' || !value.trim()) return null;
    const [, day, month, year] = (TYPED_DATE.exec(arabicNumbersToEnglish(value.trim())) ?? []).map(Number);
    if (!day || !month || !year) return this.invalid();
    const date = new Date(year, month - 1, day);
    // `Date` rolls over: 31-02-2026 becomes 3 March, whose month differs from the typed one.
    return date.getMonth() === month - 1 ? date : this.invalid();
  }

  override format(date: Date, displayFormat: object | 'typed'): string {
    if (displayFormat !== 'typed') return super.format(date, displayFormat);
    const parts = [this.getDate(date), this.getMonth(date) + 1, this.getYear(date)];
    return parts.map(part => String(part).padStart(2, '0')).join('-');
  }
}

export const dateProviders: Provider[] = [
  { provide: DateAdapter, useClass: PageDateAdapter },
  { provide: MAT_DATE_FORMATS, useValue: formats },
];
