/*
 * Pins down the order in which investmentState checks its conditions, by laying the values of each
 * row over an investment that is ready.
 */
import { investmentState } from './investment-state';

describe('investmentState', () => {
  const investment = {
    isVirtual: false,
    account: 'S1',
    buyingPower: 5000,
    minimum: 1000,
    amount: 2000,
    areTermsAccepted: true,
  };

  // Limits are inclusive: 5000 of 5000 is ready. With 900 to spend and 500 typed, both under 1000,
  // the lack of money is named first.
  it.each([
    ['ready', {}],
    ['ready', { amount: 5000 }],
    ['terms', { areTermsAccepted: false }],
    ['noAccount', { account: undefined, buyingPower: undefined }],
    ['awaited', { buyingPower: undefined }],
    ['belowMinimum', { buyingPower: 1000, amount: 999 }],
    ['belowMinimum', { amount: NaN }],
    ['insufficient', { buyingPower: 900, amount: 500 }],
    ['insufficient', { amount: 5000.01 }],
    ['ready', { isVirtual: true, account: undefined, amount: NaN, areTermsAccepted: false }],
  ])('is "%s" with %o', (state, values) => {
    expect(investmentState({ ...investment, ...values })).toBe(state);
  });
});
