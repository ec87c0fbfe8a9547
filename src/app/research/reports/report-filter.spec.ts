/*
 * Checks which days and which markets or symbol a filter asks for, at two fixed mornings in a row,
 * so that the results do not depend on the real clock.
 */
import { readDate } from '@app/core/formatting/date-pattern';
import { firstFilter, reportQuestion, withoutUsualDays } from './report-filter';

const MORNING = new Date(2026, 4, 30, 9).getTime();
const NEXT_DAY = new Date(2026, 4, 31, 9).getTime();

describe('the filter of reports', () => {
  // Reads the days back out of the written question, as month and day.
  const daysAt = (filter: typeof firstFilter, now: number) => {
    const { SD, ED } = reportQuestion(filter, [], [], now);
    return [SD, ED].map(text => new Date(readDate(text, 'YYYYMMDDHHmmss')).toDateString().slice(4, 10));
  };

  it('ends on the day of the search, unless the customer has chosen other days', () => {
    // Three months before 30 May would be 30 February, which rolls over to 2 March in 2026.
    expect(daysAt(firstFilter, MORNING)).toEqual(['Mar 02', 'May 30']);
    expect(daysAt(firstFilter, NEXT_DAY)).toEqual(['Mar 03', 'May 31']);
    const span = { fromDate: new Date(2026, 4, 1), toDate: new Date(2026, 4, 30) };
    expect(daysAt(withoutUsualDays({ ...firstFilter, span }, NEXT_DAY), NEXT_DAY)).toEqual(['May 01', 'May 30']);
  });

  it('takes the usual days for no choice', () => {
    // Month 1 is February, so this too rolls over to 2 March and equals the usual start.
    const span = { fromDate: new Date(2026, 1, 30), toDate: new Date(MORNING) };
    expect(withoutUsualDays({ ...firstFilter, span }, MORNING)).toEqual(firstFilter);
  });

  it('asks for a symbol in place of the markets', () => {
    expect(reportQuestion({ ...firstFilter, symbol: ['GLF', '1010'] }, [], ['GLF'], MORNING).SYM).toEqual(['GLF~1010']);
    expect(reportQuestion(firstFilter, [], ['GLF', 'NSDQ'], MORNING).EXG).toEqual(['GLF', 'NSDQ']);
  });
});
