import { timeLabels } from './time-labels';

describe('timeLabels', () => {
  it.each([
    {
      name: 'hours of one day',
      dates: ['2025-06-04 09:30:00', '2025-06-04 09:31:00', '2025-06-04 10:00:00'],
      labels: [
        [0, '09:30'],
        [2, '10:00'],
      ],
    },
    {
      name: 'days',
      dates: ['2025-06-03 12:55:00', '2025-06-04 09:30:00', '2025-06-04 10:00:00'],
      labels: [
        [0, '03-06'],
        [1, '04-06'],
      ],
    },
    {
      name: 'months of a history',
      isHistory: true,
      dates: ['2024-12-30', '2024-12-31', '2025-01-02'],
      labels: [
        [0, '12-2024'],
        [2, '01-2025'],
      ],
    },
  ])('writes $name where they begin', ({ dates, isHistory = false, labels }) => {
    const candles = dates.map(date => ({ Date: date }));
    expect([...timeLabels(candles, isHistory)]).toEqual(labels);
  });
});
