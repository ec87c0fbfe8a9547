import { findAmountProblem } from './treasury-amount';

const texts = {
  AMOUNT_EMPTY: 'empty',
  INV_AMOUNT_MULTIPLY_MSG: 'times |INCREMENT|',
  TREASURY_MIN_INV_MSG: '|AMOUNT| |CURRENCY| at least',
};

describe('findAmountProblem', () => {
  const bill = { minAmount: 1000, increment: 100 };

  it.each([
    [bill, 900, '1,000 USD at least'],
    [bill, 950, '1,000 USD at least'],
    [bill, 1050, 'times 100'],
    [bill, 1100, undefined],
    [bill, NaN, '1,000 USD at least'],
    [{ minAmount: 1000 }, 1050.5, undefined],
    [{ increment: 0.1 }, 0.3, undefined],
    [{}, 0, 'empty'],
  ])('of %o and %d says %s', (offer, amount, expected) => {
    expect(findAmountProblem(offer, amount, 'USD', texts)).toBe(expected);
  });
});
