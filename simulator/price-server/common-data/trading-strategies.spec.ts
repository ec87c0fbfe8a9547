/*
 * Runs the handler on made-up closing prices, once through a full rise and fall and once with too
 * short a history.
 */
import type { Market } from '../../market/market';
import type { Asker } from '../meta/meta-handler';
import { tradingStrategies } from './trading-strategies';

describe('tradingStrategies', () => {
  function test(closes: readonly number[]): unknown {
    // The handler reads nothing but `instruments` and the `close` of day bars, so this much of a
    // market is enough.
    const market = { instruments: new Map([['NSDQ~ACME', {}]]), dayBars: () => closes.map(close => ({ close })) };
    return tradingStrategies(market as unknown as Market)({ MT: 99, SYM: 'NSDQ~ACME' }, {} as Asker);
  }
  const days = (count: number, price: (day: number) => number) => Array.from({ length: count }, (_, day) => price(day));

  it('buys when the short average rises above the long one and sells when it falls below', () => {
    // While prices are flat both averages are 100, which is not a rise. The first close of 101
    // lifts the short one to 100.1 and the long one to 100.03, so it buys at 101. On the way down
    // it sells at 107, where the short average is 111.5 and the long one 112.43: one win.
    const closes = [...days(40, () => 100), ...days(20, day => 101 + day), ...days(30, day => 119 - day)];
    expect(test(closes)).toMatchObject({
      STC: 200,
      TRADE_STRATEGY_RESULTS: [{ trades: 1, wins: 1, losses: 0, commission: 2 }],
    });
  });

  it('says nothing of a symbol without a history', () => {
    expect(test(days(20, () => 100))).toEqual({ STC: -119, NOR: 0 });
  });
});
