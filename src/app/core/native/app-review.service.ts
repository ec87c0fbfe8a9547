import { Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { LoggerService } from '../logging/logger.service';
import { CLOCK } from '../platform/browser';
import { PreferenceService } from '../preferences/preference.service';
import { Preferences } from '../preferences/preferences';
import { NATIVE_APP } from './native-bridge';

const FIRST_DELAY_DAYS = 6;
const MONTHS_BETWEEN = 6;

/** Asks the user of the phone app now and then what he thinks of it. */
@Injectable({ providedIn: 'root' })
export class AppReview {
  private readonly clock = inject(CLOCK);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly preferenceService = inject(PreferenceService);

  /** Asks when the time has come; the first time is some days after the first login. */
  async askWhenDue(): Promise<void> {
    if (!this.nativeApp) return;
    const now = this.clock.now();
    const dueTime = this.preferenceService.getPrefAsInt(Preferences.lastReviewdDate);
    if (!dueTime) this.planNext(now + FIRST_DELAY_DAYS * TimeIntervals.MilliSecondPerDay);
    if (!dueTime || now < dueTime) return;
    this.planNext(addMonths(now, MONTHS_BETWEEN));
    try {
      await this.nativeApp.plugins.RateApp.requestReview();
    } catch (error) {
      this.loggerService.logWarning('The phone did not ask for a review', 'NativeShellService', error);
    }
  }

  private planNext(time: number): void {
    this.preferenceService.setNumberPref(Preferences.lastReviewdDate, time);
    this.preferenceService.savePreferences(false);
  }
}

/** The same day so many months later, or the last day of a month that is shorter. */
function addMonths(time: number, months: number): number {
  const date = new Date(time);
  const day = date.getDate();
  date.setMonth(date.getMonth() + months);
  if (date.getDate() !== day) date.setDate(0);
  return date.getTime();
}
