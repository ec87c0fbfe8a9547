import { RecurringPaymentFrequency as Frequency } from '@protocol/codes/cash';
import { missedPayment } from './missed-payment';

describe('A payment that was not made', () => {
  it.each([
    { name: 'none before the first', frequency: Frequency.Weekly, next: '2027-03-10', missed: undefined },
    { name: 'the first', frequency: Frequency.Weekly, next: '2027-03-17', missed: '2027-03-10' },
    { name: 'none', frequency: Frequency.Weekly, last: '2027-03-10', next: '2027-03-17', missed: undefined },
    { name: 'the latest', frequency: Frequency.Weekly, last: '2027-03-10', next: '2027-03-31', missed: '2027-03-24' },
    {
      name: 'one of a month',
      frequency: Frequency.Monthly,
      last: '2027-04-03',
      next: '2027-06-03',
      missed: '2027-05-03',
    },
    {
      name: 'none on other days',
      frequency: Frequency.Weekly,
      last: '2027-03-11',
      next: '2027-03-25',
      missed: undefined,
    },
  ])('is $name', ({ frequency, last, next, missed }) => {
    const lastAt = last === undefined ? undefined : Date.parse(last);
    const setUpAt = Date.parse('2027-03-03T09:30Z');
    expect(missedPayment({ setUpAt, frequency, lastAt, nextAt: Date.parse(next) })).toBe(missed && Date.parse(missed));
  });
});
