/*
 * Defines the watchlists of the brokerage and fills them with the first symbols of chosen
 * exchanges. Names and symbols are separate records joined by `id`, so a new list needs an entry
 * in both. Names are fixed, while symbols are read from the market on each call.
 */
import type { Market } from '../../market/market';
import type { BilingualRecord } from '../text';

const SYMBOLS_PER_LIST = 12;

/** `WLD`: watchlists that the brokerage offers to everybody. */
export const definedWatchlists: readonly BilingualRecord[] = [
  { id: 'GLF_LEADERS', description: { EN: 'Gulf leaders', AR: 'كبرى شركات الخليج' }, countryCode: 'KW' },
  { id: 'US_TECH', description: { EN: 'US technology', AR: 'التقنية الأمريكية' }, countryCode: 'US' },
];

/** `WLDX`: further lists, which name symbols of several exchanges. */
export const mixedWatchlists: readonly BilingualRecord[] = [
  { id: 'WORLD', description: { EN: 'Around the world', AR: 'حول العالم' }, countryCode: 'GO' },
];

/** `WLTD`. */
export function definedWatchlistSymbols(market: Market): BilingualRecord[] {
  return [
    { id: 'GLF_LEADERS', tickerExchange: 'GLF', tickerList: firstSymbols(market, 'GLF').join(',') },
    { id: 'US_TECH', tickerExchange: 'NSDQ', tickerList: firstSymbols(market, 'NSDQ').join(',') },
  ];
}

/** `WLTDX`: symbols of other exchanges are named by their whole key. */
export function mixedWatchlistSymbols(market: Market): BilingualRecord[] {
  // Three symbols per exchange keep the mixed list at twelve or fewer, together with the three of
  // `GLF` below.
  const others = ['NSDQ', 'NYSE', 'BINANCE'].flatMap(code =>
    firstSymbols(market, code, 3).map(symbol => `${code}~${symbol}`),
  );
  // Symbols of `GLF` come first and stay bare, because `tickerExchange` already names their
  // exchange.
  return [{ id: 'WORLD', tickerExchange: 'GLF', tickerList: [...firstSymbols(market, 'GLF', 3), ...others].join(',') }];
}

function firstSymbols(market: Market, exchangeCode: string, count = SYMBOLS_PER_LIST): string[] {
  // Keeps the order in which the market lists them. An exchange with fewer symbols than `count`
  // simply gives a shorter list.
  return market
    .symbolsOf(exchangeCode)
    .slice(0, count)
    .map(instrument => instrument.symbolCode);
}
