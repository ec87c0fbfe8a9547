import { Injectable, computed, inject } from '@angular/core';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { LocalizationService } from '../localization/localization.service';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { Amount, DateInput, daysBetween, describeAmounts, monthsBetween } from './date-difference';
import { readDate, writeDate, writeLocalDate } from './date-pattern';
import { offsetMs, readDateText, readDisplayDateText } from './date-text';
import { NO_NUMBER } from './number-text';

const CATEGORY = 'DateTexts';
const HOUR_MS = 3_600_000;

/** Turns dates into texts and back. Bad input is logged and shown as "--", never thrown. */
@Injectable({ providedIn: 'root' })
export class DateTexts {
  private readonly clock = inject(CLOCK);
  private readonly localizationService = inject(LocalizationService);
  private readonly loggerService = inject(LoggerService);
  private readonly monthNames = computed((): readonly string[] => {
    const language = this.localizationService.activeLanguageCode.toLowerCase();
    const names = new Intl.DateTimeFormat(language, { month: 'short', timeZone: 'UTC' });
    return Array.from({ length: 12 }, (_, month) => names.format(Date.UTC(2000, month)));
  });

  /** Writes a UTC text of a back end in another pattern, at an offset from UTC in minutes (below 16: in hours). */
  formatDate(value: unknown, format: string, offset = 0): string {
    if (value === '' || value === null || value === undefined || !format) return '';
    if (value === '0') {
      this.loggerService.logInfo(`Invalid Date/Time value: ${value}`, CATEGORY);
      return NO_NUMBER;
    }
    if (typeof value !== 'string') {
      this.loggerService.logError(`Invalid Date/Time type: ${typeof value}`, CATEGORY);
      return NO_NUMBER;
    }
    const time = this.read(value, readDisplayDateText);
    return Number.isNaN(time) ? NO_NUMBER : writeDate(time + offsetMs(offset), format);
  }

  /** The moment that a UTC text of a back end means. */
  getMomentDateFromDateString(value: unknown): Date | undefined {
    if (typeof value !== 'string') return undefined;
    const time = this.read(value, readDateText);
    return Number.isNaN(time) ? undefined : new Date(time);
  }

  formatJSDate(date: Date, format: string, offset = 0): string {
    return writeDate(date.getTime() + offsetMs(offset), format);
  }

  /** The day that the user sees on his calendar, as requests carry it. */
  getStringDate(date: Date | number, format: string = dateTimeFormats.portfolioDateFormat): string {
    return writeLocalDate(new Date(date), format);
  }

  /** Milliseconds since the epoch, in UTC. */
  convertMillisecondsToDate(time: number, format: string = dateTimeFormats.defaultDateFormat): string {
    return writeDate(time, format);
  }

  /** The same with the month as the customer calls it. */
  writeInWords(time: number, format: string): string {
    return writeDate(time, format, this.monthNames());
  }

  /** Such as "Friday", as the customer's calendar has it. */
  weekday(time: number): string {
    const language = this.localizationService.activeLanguageCode.toLowerCase();
    return new Intl.DateTimeFormat(language, { weekday: 'long' }).format(time);
  }

  /** Reads a UTC text in a given pattern; an invalid date when it has another form. */
  getDateFromString(text: string, format: string): Date {
    return new Date(readDate(text, format, this.clock.now()));
  }

  /** Such as "12 days". */
  getDaysDiffBetweenTwoDates(from: DateInput, to: DateInput): string {
    const days = daysBetween(from, to);
    return Number.isNaN(days) ? NO_NUMBER : this.describe([[days, 'day']]);
  }

  /** Such as "2 years 1 month"; without a second date up to now. */
  getYearsAndMonthsDiffBetweenTwoDays(date: DateInput, other: DateInput = this.clock.now()): string {
    const months = monthsBetween(date, other);
    if (Number.isNaN(months)) return NO_NUMBER;
    return this.describe([
      [Math.floor(months / 12), 'year'],
      [months % 12, 'month'],
    ]);
  }

  /** Such as "3 years". */
  writeYears(years: number): string {
    return this.describe([[years, 'year']]);
  }

  /** A duration in milliseconds, such as "3 days 4 hours". */
  splitTimeToDays(durationMs: number): string {
    const hours = Math.floor(durationMs / HOUR_MS);
    return this.describe([
      [Math.floor(hours / 24), 'day'],
      [hours % 24, 'hour'],
    ]);
  }

  private read(text: string, reader: typeof readDateText): number {
    const time = reader(text, this.clock.now());
    if (Number.isNaN(time)) this.loggerService.logError(`Invalid Date/Time of different format: ${text}`, CATEGORY);
    return time;
  }

  private describe(amounts: readonly Amount[]): string {
    return describeAmounts(amounts, this.localizationService.activeLanguageCode);
  }
}
