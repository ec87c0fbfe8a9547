/*
 * Lists up to five exchange-traded funds of one exchange with their prices. One builder finds the
 * candidates and shapes the rows, and the two exported handlers differ only in the function they
 * pass to choose among them.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { symbolRecord } from '../../reference-data/symbol-record';
import type { CustomerQuotes } from '../live/customer-quotes';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

const ROWS = 5;

/** Products that the store puts forward, with what a card shows of their price. */
function promoted(
  market: Market,
  quotes: CustomerQuotes,
  choose: (products: readonly Instrument[]) => readonly Instrument[],
): MetaHandler {
  return (_request, { customer, language }) => {
    // Funds without a quote at the customer's feed levels go before the choice is made, so they
    // cannot take up one of the five places.
    const products = market
      .symbolsOf('NSDQ')
      .filter(({ assetClass }) => assetClass === Number(AssetClassTypes.ETF))
      .filter(({ key }) => quotes.read(customer.feedLevels, key));
    const SYMS = choose(products).map(instrument => {
      const { lastTradePrice, change, perChange } = quotes.read(customer.feedLevels, instrument.key) ?? {};
      return { ...symbolRecord(instrument, language), lastTradePrice, change, perChange };
    });
    return SYMS.length > 0 ? { STC: PriceAnswerStatus.Good, SYMS } : nothingFound;
  };
}

export function topTradedProducts(market: Market, quotes: CustomerQuotes): MetaHandler {
  // Ranks by the market's own quote, not by the customer's; a missing volume counts as 0 and sorts
  // last.
  const volumeOf = ({ key }: Instrument) => market.quote(key)?.avgVolume30D ?? 0;
  return promoted(market, quotes, products =>
    products.toSorted((one, other) => volumeOf(other) - volumeOf(one)).slice(0, ROWS),
  );
}

export function newestProducts(market: Market, quotes: CustomerQuotes): MetaHandler {
  // Relies on the order in which the market lists its symbols: the last five are taken, and stay
  // in that order.
  return promoted(market, quotes, products => products.slice(-ROWS));
}
