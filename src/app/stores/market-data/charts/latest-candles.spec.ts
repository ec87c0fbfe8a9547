import { ChartPeriod } from '@protocol/codes/market-data';
import { createCandle } from './candle';
import { calculateLastPoint } from './latest-candles';

const noDates = () => ({ Date: '', actualDate: '' });
const bar = { open: 10, high: 12, low: 9, close: 11, volume: 1000 };
const day = (text: string) => Date.parse(`${text}T00:00:00Z`);

describe('calculateLastPoint', () => {
  const { OneDay, OneWeek, OneMonth } = ChartPeriod;

  it.each([
    { name: 'a new day', frequency: OneDay, last: '2025-06-03', today: '2025-06-04', begins: '2025-06-04' },
    {
      name: 'a Tuesday after a free Monday',
      frequency: OneWeek,
      last: '2025-06-02',
      today: '2025-06-10',
      begins: '2025-06-10',
    },
    {
      name: 'a day of the same week',
      frequency: OneWeek,
      last: '2025-06-02',
      today: '2025-06-06',
      begins: '2025-06-02',
    },
    {
      name: 'the first trading day of a month, its third',
      frequency: OneMonth,
      last: '2025-05-01',
      today: '2025-06-03',
      begins: '2025-06-03',
    },
    {
      name: 'the last day of the month',
      frequency: OneMonth,
      last: '2025-05-01',
      today: '2025-05-31',
      begins: '2025-05-01',
    },
  ])('gives $name to the bar that it belongs to', ({ frequency, last, today, begins }) => {
    const at = (minute: number, price: number) => ({
      date: day(today) + minute * 60_000,
      openPrice: price,
      highPrice: price,
      lowPrice: price,
      closePrice: price,
      volume: 5,
    });
    const newestFirst = [at(2, 15), at(1, 8)];
    const candle = calculateLastPoint(newestFirst, createCandle(day(last), bar, noDates), frequency, noDates);
    const isNew = begins === today;
    expect(candle).toMatchObject({ utcDateMills: day(begins), open: isNew ? 8 : 10, high: 15, low: 8, close: 15 });
    expect(candle?.volume).toBe(isNew ? 10 : 1010);
  });

  it('gives nothing without trades, or when the series knows the day', () => {
    const last = createCandle(day('2025-06-04'), bar, noDates);
    const trade = {
      date: day('2025-06-04') + 60_000,
      openPrice: 1,
      highPrice: 1,
      lowPrice: 1,
      closePrice: 1,
      volume: 1,
    };
    expect(calculateLastPoint([], last, OneDay, noDates)).toBeUndefined();
    expect(calculateLastPoint([trade], last, OneDay, noDates)).toBeUndefined();
  });
});
