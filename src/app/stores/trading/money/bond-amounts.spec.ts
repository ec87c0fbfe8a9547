import { OrderSides } from '@protocol/codes/orders';
import { bondAmounts } from './bond-amounts';

const { Buy, Sell } = OrderSides;
const deal = { side: Buy, notional: 10_000, price: 97.66, accruedInterest: 1.933651, charges: [14.65, 4.88] };

describe('The amounts of a bond', () => {
  it.each([
    ['a purchase costs the interest and the charges too', {}, 2, [9766, 193.37, 9959.37, 9978.9]],
    ['a sale brings the interest, less the charges', { side: Sell }, 2, [9766, 193.37, 9959.37, 9939.84]],
    ['nobody knows the net amount without charges', { charges: undefined }, 2, [9766, 193.37, 9959.37, undefined]],
    ['each amount is rounded once', { notional: 7, accruedInterest: 0.5 }, 2, [6.84, 0.04, 6.88, 26.41]],
    ['as fine as the currency is', { notional: 7, accruedInterest: 0.5 }, 3, [6.836, 0.035, 6.871, 26.401]],
  ])('say that %s', (_, changes, decimals, expected) => {
    const { principal, accruedInterest, total, net } = bondAmounts({ ...deal, ...changes }, decimals);
    expect([principal, accruedInterest, total, net]).toEqual(expected);
  });
});
