import { TestBed } from '@angular/core/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { spanText, wireDay } from '@app/widget-framework/shared-controls/day-span';
import { calendarPeriods, chosenPeriod, dividendPeriods, spanOf, statementPeriods } from './periods';

describe('A period up to today', () => {
  const spans = (choices: typeof calendarPeriods, now: Date) =>
    choices.flatMap(choice => {
      const span = spanOf(choice, now.getTime());
      return span ? [spanText(span).slice(1, 11)] : [];
    });

  it('begins at the day that each name means', () => {
    expect(spans(statementPeriods, new Date(2026, 4, 15))).toEqual([
      ...['08-05-2026', '01-05-2026', '01-05-2026', '15-04-2026'],
      ...['01-04-2026', '15-02-2026', '15-11-2025', '01-01-2026'],
    ]);
  });

  it('is told in the days of the customer, where midnight comes before that of UTC too', () => {
    const midnightInKuwait = Object.assign(new Date('2026-11-30T21:00Z'), { getTimezoneOffset: () => -180 });
    expect(wireDay(midnightInKuwait)).toBe('20261201');
  });

  it('runs on into the next month where the earlier one is too short, and counts days for dividends', () => {
    expect(spans(calendarPeriods, new Date(2026, 2, 31))[0]).toBe('03-03-2026');
    expect(spans(dividendPeriods, new Date(2026, 2, 31))[0]).toBe('01-03-2026');
  });

  it('stays chosen until the session ends, and reaches today again whenever a tab is opened', async () => {
    vi.useFakeTimers({ now: new Date(2026, 4, 15) });
    const open = () => TestBed.runInInjectionContext(() => chosenPeriod(calendarPeriods));
    const [, quarter] = calendarPeriods;
    if (quarter) open().choose(quarter);
    vi.setSystemTime(new Date(2026, 4, 16));
    expect(open().days()).toEqual(['2026-02-16', '2026-05-16']);
    await TestBed.inject(SessionEndService).endSession();
    expect(open().days()).toEqual(['2026-04-16', '2026-05-16']);
    vi.useRealTimers();
  });
});
