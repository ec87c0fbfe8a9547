/*
 * Checks that shares are ranked by their usual volume, highest first.
 */
import type { Market } from '../market/market';
import { busiestOf } from './models';

describe('ready-made portfolios', () => {
  it('are made of the same shares, whatever was traded most in the last weeks', () => {
    const usual: Readonly<Record<string, number>> = { 'NSDQ~A': 5, 'NSDQ~B': 7 };
    const market: Partial<Market> = {
      symbolsOf: exchange => Object.keys(usual).flatMap(key => (key.startsWith(exchange) ? [{ key }] : [])) as never,
      // Recent volume points the other way, 900 against 1: ranking by it would put NSDQ~A first
      // and fail the test.
      quote: key => ({ avgVolume30D: key === 'NSDQ~A' ? 900 : 1 }) as never,
      usualVolume: key => usual[key] ?? 0,
    };
    expect(busiestOf(market as Market).map(({ key }) => key)).toEqual(['NSDQ~B', 'NSDQ~A']);
  });
});
