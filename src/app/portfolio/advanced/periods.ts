import { Injectable, Signal, WritableSignal, computed, inject, signal, untracked } from '@angular/core';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { writeLocalDate } from '@app/core/formatting/date-pattern';
import { TranslationKey } from '@app/core/localization/translations';
import { SessionEndService } from '@app/core/events/session-end.service';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { DaySpan, lastDays } from '@app/widget-framework/shared-controls/day-span';

/** How far back a period reaches from today; with nothing of it the customer chooses the days. */
export interface PeriodChoice {
  readonly label: TranslationKey;
  readonly days?: number;
  readonly months?: number;
  /** Up to today, from the beginning of what is named. */
  readonly since?: 'month' | 'quarter' | 'year';
}

const ownDays: PeriodChoice = { label: 'CUSTOME_DATE' };

/** Of results and trades. */
export const calendarPeriods: readonly PeriodChoice[] = [
  { label: 'PERIOD_1_MONTH', months: 1 },
  { label: 'PERIOD_3_MONTHS', months: 3 },
  { label: 'PERIOD_6_MONTHS', months: 6 },
  { label: 'PERIOD_YEAR_TO_DATE', since: 'year' },
  { label: 'PERIOD_1_YEAR', months: 12 },
  ownDays,
];

/** Of dividends, counted in days. */
export const dividendPeriods: readonly PeriodChoice[] = [
  { label: 'PERIOD_1_MONTH', days: 30 },
  { label: 'PERIOD_3_MONTHS', days: 90 },
  { label: 'PERIOD_6_MONTHS', days: 180 },
  { label: 'PERIOD_YEAR_TO_DATE', since: 'year' },
  { label: 'PERIOD_1_YEAR', days: 365 },
  ownDays,
];

export const statementPeriods: readonly PeriodChoice[] = [
  { label: 'ONE_WEEK', days: 7 },
  { label: 'TWO_WEEKS', days: 14 },
  { label: 'PERIOD_MONTH_TO_DATE', since: 'month' },
  { label: 'PERIOD_1_MONTH', months: 1 },
  { label: 'PERIOD_QUARTER_TO_DATE', since: 'quarter' },
  { label: 'PERIOD_3_MONTHS', months: 3 },
  { label: 'PERIOD_6_MONTHS', months: 6 },
  { label: 'PERIOD_YEAR_TO_DATE', since: 'year' },
  ownDays,
];

/** The days of a period up to today; undefined where the customer chooses them. */
export function spanOf({ days, months, since }: PeriodChoice, now: number): DaySpan | undefined {
  if (days) return lastDays(days, now);
  const toDate = new Date(now);
  const [year, month, day] = [toDate.getFullYear(), toDate.getMonth(), toDate.getDate()];
  // A day that the month lacks runs on into the next one: a month before 31 March is 3 March
  if (months) return { fromDate: new Date(year, month - months, day), toDate };
  switch (since) {
    case 'month':
      return { fromDate: new Date(year, month, 1), toDate };
    case 'quarter':
      return { fromDate: new Date(year, month - (month % 3), 1), toDate };
    case 'year':
      return { fromDate: new Date(year, 0, 1), toDate };
    case undefined:
      return undefined;
  }
}

export interface ChosenPeriod {
  readonly choices: readonly PeriodChoice[];
  readonly choice: WritableSignal<PeriodChoice>;
  /** Stays as it was until the customer has chosen his own days. */
  readonly span: Signal<DaySpan>;
  /** As requests for reports tell it. */
  readonly days: Signal<readonly [start: string, end: string]>;
  choose(choice: PeriodChoice): void;
  chooseDays(days: Partial<DaySpan>): void;
}

/** Reports on results, trades and the net worth are asked for in this form. */
export function dayOfReport(day: Date): string {
  return writeLocalDate(day, dateTimeFormats.portfolioDateFormatEx);
}

/** What was chosen in the tabs of the analysis, until the session ends; tabs with the same choices share their period. */
@Injectable({ providedIn: 'root' })
class ChosenPeriods extends Map<readonly PeriodChoice[], ChosenPeriod> {
  constructor() {
    super();
    inject(SessionEndService).onEnd(() => {
      this.clear();
    });
  }
}

/** The period that a tab shows; begins with the one of a month. To be called in a field initialiser. */
export function chosenPeriod(choices: readonly PeriodChoice[]): ChosenPeriod {
  const chosen = inject(ChosenPeriods);
  const period = chosen.get(choices) ?? newPeriod(choices);
  chosen.set(choices, period);
  untracked(() => {
    period.choose(period.choice()); // up to today, which may be another day by now
  });
  return period;
}

function newPeriod(choices: readonly PeriodChoice[]): ChosenPeriod {
  const clock = inject(PageClock);
  const first = choices.find(({ label }) => label === 'PERIOD_1_MONTH') ?? ownDays;
  const choice = signal(first);
  const span = signal(spanOf(first, clock.today()) ?? lastDays(0, clock.today()));
  return {
    choices,
    choice,
    span,
    days: computed(() => [dayOfReport(span().fromDate), dayOfReport(span().toDate)]),
    choose: chosen => {
      choice.set(chosen);
      span.update(before => spanOf(chosen, clock.today()) ?? before);
    },
    chooseDays: days => {
      span.update(before => ({ ...before, ...days }));
    },
  };
}
