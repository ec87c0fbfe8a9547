import type { TradeRecord } from '../../accounts/accounts';
import { EXCHANGE_MARGIN, houseCurrencies } from '../../accounts/currencies';
import type { Market } from '../../market/market';

/** Every pair in both directions. The buying rate is the one with which the books convert, but for what is bought. */
export function exchangeRates(market: Market): TradeRecord {
  const pairs = houseCurrencies.flatMap(from =>
    houseCurrencies.filter(to => to !== from).map(to => [from, to] as const),
  );
  const exchangeRateList = pairs
    .map(([buyCurrency, targetCurrency]) => ({
      buyCurrency,
      targetCurrency,
      rate: market.rate(buyCurrency, targetCurrency),
    }))
    .filter(({ rate }) => rate > 0)
    .map(({ rate, ...pair }) => ({
      ...pair,
      buyRate: rate,
      sellRate: Number((rate * EXCHANGE_MARGIN).toPrecision(8)),
    }));
  return { exchangeRateList };
}
