/*
 * Checks how days are joined to weeks and months, with made-up days whose volume is always 10, so
 * that the volume of a joined bar tells how many days are in it.
 */
import { ChartPeriod } from '@protocol/codes/market-data';
import { Bar, joinDays } from './bars';

/** A day of December 2026, on which the price rose by 1. */
const day = (date: number, open = date): Bar => ({
  timestamp: Date.UTC(2026, 11, date),
  open,
  high: open + 2,
  low: open - 1,
  close: open + 1,
  volume: 10,
});

describe('joinDays', () => {
  // The 13th and the 20th are Sundays. From Sunday on, the 13th, 14th and 17th make one week of
  // volume 30; from Monday on, the 13th stands alone and the 20th closes the week of the 14th.
  it.each([
    [
      '7',
      [13, 14, 17, 20],
      [
        [13, 30],
        [20, 10],
      ],
    ], // weeks from Sunday to Thursday
    [
      '1',
      [13, 14, 17, 20],
      [
        [13, 10],
        [14, 30],
      ],
    ], // weeks from Monday on
  ])('joins days to weeks that begin on day %s', (weekStart, dates, weeks) => {
    const bars = joinDays(
      dates.map(date => day(date)),
      ChartPeriod.OneWeek,
      weekStart,
    );
    expect(bars.map(({ timestamp, volume }) => [new Date(timestamp).getUTCDate(), volume])).toEqual(weeks);
  });

  it('gives a month the first opening, the last close and the extremes between', () => {
    // The highs are 22, 12 and 17 and the lows 19, 9 and 14, so 22 and 9 remain, each from a
    // different day.
    const [month] = joinDays([day(1, 20), day(2, 10), day(3, 15)], ChartPeriod.OneMonth, '1');
    expect(month).toEqual({ ...day(1), open: 20, high: 22, low: 9, close: 16, volume: 30 });
  });
});
