import { OptionStrategyType } from '@protocol/codes/options';
import { valueAtPrice } from '../money/amounts';
import { payoffOf } from './payoff';

const { CoveredCall, LongCall, LongPut, LongStraddle, LongStrangle, ShortPut } = OptionStrategyType;

describe('What an option order can lose and win at expiry', () => {
  it.each([
    [LongCall, 2, [105], 2.1, -420, undefined, [107.1]],
    [LongPut, 1, [95], 1.5, -150, 9350, [93.5]],
    [LongStraddle, 1, [100], 5.2, -520, undefined, [94.8, 105.2]],
    [LongStrangle, 1, [95, 105], 3, -300, undefined, [92, 108]],
    [ShortPut, 1, [95], 1.4, -9360, 140, [93.6]],
    [CoveredCall, 1, [105], 2, -9925, 575, [99.25]],
  ])('strategy %s, %s contracts at %o for %s', (strategy, contracts, strikes, price, loss, profit, breakEvens) => {
    const payoff = payoffOf({ strategy, strikes, price, sharePrice: 101.25 });
    const amount = (result: number) => valueAtPrice(contracts, result, { unit: 100 });
    expect(amount(payoff.maxLoss)).toBe(loss);
    expect(payoff.maxProfit === undefined ? undefined : amount(payoff.maxProfit)).toBe(profit);
    expect(payoff.breakEvens).toEqual(breakEvens);
    const prices = payoff.points.map(([sharePrice]) => sharePrice);
    expect(prices).toEqual(prices.toSorted((one, other) => one - other));
    expect(payoff.points.filter(([, result]) => result === 0).map(([sharePrice]) => sharePrice)).toEqual(breakEvens);
  });
});
