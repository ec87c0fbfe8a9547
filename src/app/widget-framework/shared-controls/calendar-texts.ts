import { Injectable, Provider, effect } from '@angular/core';
import { MatDatepickerIntl } from '@angular/material/datepicker';
import { injectTexts } from '@app/core/localization/inject-texts';

/** What the buttons of a calendar tell screen readers, in the active language. */
@Injectable()
class CalendarTexts extends MatDatepickerIntl {
  private readonly texts = injectTexts();

  constructor() {
    super();
    effect(() => {
      this.translate();
      this.changes.next();
    });
  }

  override formatYearRangeLabel(start: string, end: string): string {
    return this.formatYearRange(start, end);
  }

  private translate(): void {
    const { texts } = this;
    this.calendarLabel = texts.CALENDAR;
    this.openCalendarLabel = texts.OPEN_CALENDAR;
    this.closeCalendarLabel = texts.CLOSE_CALENDAR;
    this.prevMonthLabel = texts.PREVIOUS_MONTH;
    this.nextMonthLabel = texts.NEXT_MONTH;
    this.prevYearLabel = texts.PREVIOUS_YEAR;
    this.nextYearLabel = texts.NEXT_YEAR;
    this.prevMultiYearLabel = texts.EARLIER_YEARS;
    this.nextMultiYearLabel = texts.LATER_YEARS;
    this.switchToMonthViewLabel = texts.CHOOSE_DAY;
    this.switchToMultiYearViewLabel = texts.CHOOSE_MONTH_AND_YEAR;
  }
}

/** For the component that has the calendar: the frames around the pages do without its code. */
export const calendarTexts: Provider = { provide: MatDatepickerIntl, useClass: CalendarTexts };
