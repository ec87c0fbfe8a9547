/*
 * Screens store products in two stages. `candidates` narrows the market by the plain lists and
 * flags of the request and pairs each product with the customer's quote; `screen` then does the
 * rest with the field functions of the store. The handler itself keeps no state between requests.
 */
import type { PriceRequest } from '@protocol/price/request';
import { isStoreProduct, termsOf } from '../../content/store/product-terms';
import { isStoreField, readStoreField, StoreProduct } from '../../content/store/store-fields';
import type { Market } from '../../market/market';
import type { CustomerQuotes } from '../live/customer-quotes';
import { splitList } from '../live/feed';
import { Asker, MetaHandler, textsOf } from '../meta/meta-handler';
import { screen } from '../meta/screening';

/** Products of the investment store that pass the customer's rules. */
export function storeScreener(market: Market, quotes: CustomerQuotes): MetaHandler {
  // An empty list of symbols, exchanges or regions means no limit, not no result. The quote is
  // read last, so that products already ruled out cost no lookup.
  const candidates = (request: PriceRequest, { customer, language }: Asker): readonly StoreProduct[] => {
    const keys = splitList(request.SYM);
    const exchangeCodes = splitList(request.EXG);
    const regions = textsOf(request.APM?.['REG']);
    // Through `String`, the number 1 and the text '1' both switch the limit on; anything else,
    // also a missing value, leaves it off.
    const isShariaOnly = String(request.APM?.['SHARIA']) === '1';
    return (exchangeCodes.length > 0 ? exchangeCodes : market.exchangeCodes)
      .flatMap(code => market.symbolsOf(code))
      .filter(isStoreProduct)
      .filter(({ key }) => keys.length === 0 || keys.includes(key))
      .filter(({ isSharia }) => isSharia || !isShariaOnly)
      .filter(instrument => regions.length === 0 || regions.includes(termsOf(instrument).region))
      .flatMap(instrument => {
        const quote = quotes.read(customer.feedLevels, instrument.key);
        return quote ? [{ instrument, quote, language, market }] : [];
      });
  };
  return (request, asker) =>
    screen(request, {
      // Passed as a function, so `screen` decides when the market is searched.
      candidates: () => candidates(request, asker),
      isField: isStoreField,
      read: readStoreField,
      section: 'WATCHLIST',
    });
}
