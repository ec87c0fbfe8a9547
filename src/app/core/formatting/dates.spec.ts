import { TestBed } from '@angular/core/testing';
import { LocalizationService } from '../localization/localization.service';
import { CLOCK, CONSOLE } from '../platform/browser';
import { fakeConsole } from '../platform/testing';
import { describeAmounts, subMonthsFromDate } from './date-difference';
import { DateTexts } from './date-texts.service';

describe('DateTexts', () => {
  const console = fakeConsole();
  let dates: DateTexts;

  beforeEach(() => {
    console.lines.length = 0;
    TestBed.configureTestingModule({
      providers: [
        { provide: CLOCK, useValue: { now: () => Date.UTC(2024, 2, 15, 12) } },
        { provide: CONSOLE, useValue: console },
        { provide: LocalizationService, useValue: { activeLanguageCode: 'EN' } },
      ],
    });
    dates = TestBed.inject(DateTexts);
  });

  it.each([
    ['93000', 'HH:mm:ss', 0, '09:30:00'],
    ['093000', 'YYYY-MM-DD HH:mm', 3, '2024-03-15 12:30'],
    ['20240229', 'DD MMM YYYY', 0, '29 Feb 2024'],
    ['29 Feb 24', 'YYYYMMDD', 0, '20240229'],
    ['29022024', 'YYYYMMDD', 0, '--'],
    ['29/02/2024', 'YYYYMMDD', 0, '20240229'],
    ['2024-02-29', 'YYYYMMDD', 0, '20240229'],
    ['29-FEB-2024', 'YYYYMMDD', 0, '20240229'],
    ['202402292330', 'YYYYMMDD HHmm', 180, '20240301 0230'],
    ['20240229233005', 'HH:mm:ss', -15, '08:30:05'],
    ['20240229233005', 'HH:mm:ss', -300, '18:30:05'],
    ['29 Feb 2024 23:30', 'HH:mm', 0, '23:30'],
    ['2024-02-29 23:30:05', 'DD.MM.YY', 0, '29.02.24'],
    ['2024-02-29T23:30:05Z', 'HH:mm', 0, '23:30'],
    ['2024-02-29T23:30:05+0300', 'HH:mm', 0, '20:30'],
    ['2024-02-29T23:30:05.000+03:00', 'HH:mm', 0, '20:30'],
    ['', 'HH:mm', 0, ''],
    ['20240229', '', 0, ''],
    ['0', 'HH:mm', 0, '--'],
    [93000, 'HH:mm', 0, '--'],
    ['20240230', 'DD MMM', 0, '--'],
    ['-', 'DD MMM', 0, '--'],
  ])('formats %j as "%s" at %d: %s', (value, format, offset, text) => {
    expect(dates.formatDate(value, format, offset)).toBe(text);
  });

  it('calls months as the customer does', () => {
    const write = (activeLanguageCode: string) => {
      Object.assign(TestBed.inject(LocalizationService), { activeLanguageCode });
      return TestBed.runInInjectionContext(() => new DateTexts()).writeInWords(Date.UTC(2024, 8, 5), 'DD MMM YYYY');
    };
    expect(['EN', 'AR'].map(write)).toEqual(['05 Sep 2024', '05 سبتمبر 2024']);
  });

  it('says in the log what it could not read', () => {
    for (const value of ['0', 93000, 'yesterday']) dates.formatDate(value, 'HH:mm');
    expect(console.lines).toEqual([
      '[DateTexts] Invalid Date/Time value: 0',
      '[DateTexts] Invalid Date/Time type: number',
      '[DateTexts] Invalid Date/Time of different format: yesterday',
    ]);
  });

  it('reads the moment of a common form, and of no other', () => {
    expect(dates.getMomentDateFromDateString('20240229233005')?.toISOString()).toBe('2024-02-29T23:30:05.000Z');
    expect(dates.getMomentDateFromDateString('29 Feb 24')).toBeUndefined();
    expect(dates.getMomentDateFromDateString(5)).toBeUndefined();
  });

  it('converts between date objects and texts', () => {
    expect(dates.formatJSDate(new Date('2024-02-29T23:30:00Z'), 'YYYYMMDDHHmmss')).toBe('20240229233000');
    expect(dates.formatJSDate(new Date(NaN), 'YYYY')).toBe('Invalid date');
    expect(dates.getStringDate(new Date(2024, 1, 29))).toBe('20240229');
    expect(dates.getDateFromString('20240229', 'YYYYMMDDhhmmss').toISOString()).toBe('2024-02-29T00:00:00.000Z');
    expect(dates.getDateFromString('none', 'YYYYMMDD').getTime()).toBeNaN();
  });

  it('tells differences in words', () => {
    expect(dates.getDaysDiffBetweenTwoDates('20240228', '20240301')).toBe('2 days');
    expect(dates.getYearsAndMonthsDiffBetweenTwoDays('20260414')).toBe('2 years');
    expect(dates.getYearsAndMonthsDiffBetweenTwoDays('20250416')).toBe('1 year 1 month');
    expect(dates.getYearsAndMonthsDiffBetweenTwoDays('-')).toBe('--');
    expect(dates.splitTimeToDays(26 * 3_600_000)).toBe('1 day 2 hours');
  });

  it.each([
    [7, 12, '7 أيام و12 ساعة'],
    [2, 3, 'يومان و3 ساعات'],
    [1103, 0, '1103 أيام'],
    [11, 0, '11 يومًا'],
    [0, 0, '0 ساعة'],
  ])('counts %d days and %d hours as Arabic does', (days, hours, text) => {
    const amounts = [[days, 'day'] as const, [hours, 'hour'] as const];
    expect(describeAmounts(amounts, 'AR')).toBe(text);
  });

  it.each([
    ['202403151030', 3, '202312151030'],
    ['202403151030', 15, '202212151030'],
    ['202403311030', 1, '202402291030'],
    ['20240131', 2, '202311300000'],
    ['20240131103000', 12, '202301311030'],
  ])('takes from %s %d months', (date, months, earlier) => {
    expect(subMonthsFromDate(date, months)).toBe(earlier);
  });
});
