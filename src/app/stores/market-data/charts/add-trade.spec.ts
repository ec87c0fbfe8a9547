import { momentOfTrade } from './add-trade';

const HOUR = 3_600_000;

describe('momentOfTrade', () => {
  it.each([
    { name: 'in Kuwait after midnight', day: '20250604', time: '213000', offset: 3, expected: '2025-06-03T21:30' },
    { name: 'in Kuwait at noon', day: '20250604', time: '090000', offset: 3, expected: '2025-06-04T09:00' },
    { name: 'in New York in the evening', day: '20250604', time: '003000', offset: -4, expected: '2025-06-05T00:30' },
    {
      name: 'on a day of UTC',
      day: '20250605',
      time: '003000',
      offset: -4,
      now: '2025-06-05T15:00',
      expected: '2025-06-05T00:30',
    },
    { name: 'that never was', day: '-', time: '-', offset: 3, expected: undefined },
  ])('of a trade $name', ({ day, time, offset, now = '2025-06-07T00:00', expected }) => {
    const moment = momentOfTrade(day, time, offset * HOUR, Date.parse(`${now}Z`));
    expect(moment).toBe(expected === undefined ? NaN : Date.parse(`${expected}Z`));
  });
});
