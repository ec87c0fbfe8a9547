import { isolate } from '@app/core/formatting/isolate';
import { findAmountProblem, repaymentOf } from './treasury-amount';

const texts = {
  AMOUNT_EMPTY: 'empty',
  INV_AMOUNT_MULTIPLY_MSG: 'times |INCREMENT|',
  TREASURY_MIN_INV_MSG: '|AMOUNT| |CURRENCY| at least',
};

describe('findAmountProblem', () => {
  const bill = { minAmount: 1000, increment: 100 };

  it.each([
    [bill, 900, `${isolate('1,000 USD')} at least`],
    [bill, 950, `${isolate('1,000 USD')} at least`],
    [bill, 1050, 'times 100'],
    [bill, 1100, undefined],
    [bill, NaN, `${isolate('1,000 USD')} at least`],
    [{ minAmount: 1000 }, 1050.5, undefined],
    [{ increment: 0.1 }, 0.3, undefined],
    [{}, 0, 'empty'],
  ])('of %o and %d says %s', (offer, amount, expected) => {
    expect(findAmountProblem(offer, amount, 'USD', texts)).toBe(expected);
  });
});

describe('repaymentOf', () => {
  it.each([
    [{ maturity: 3, annualInterest: 4.2 }, new Date(2026, 0, 15), new Date(2026, 3, 15), 1010.36],
    [{ maturity: 1, annualInterest: 4.1 }, new Date(2026, 0, 31), new Date(2026, 1, 28), 1003.15],
  ])('tells of %o what comes back, and when', (bill, today, day, amount) => {
    expect(repaymentOf(bill, 1000, today)).toEqual({ day, amount: expect.closeTo(amount, 2) as number });
  });

  it.each([{ maturity: 9, annualInterest: 4 }, { maturity: 3 }])('promises nothing of %o', bill => {
    expect(repaymentOf(bill, 1000, new Date(2026, 0, 15))).toBeUndefined();
  });
});
