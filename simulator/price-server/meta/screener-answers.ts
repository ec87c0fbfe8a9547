/*
 * Supplies the shares for the general screening and leaves rules, sorting and paging to `screen`.
 * Exchange and country narrow the choice first, then each share is joined with the quote that this
 * customer may read.
 */
import type { PriceRequest } from '@protocol/price/request';
import type { CompanyBook } from '../../content/company-figures';
import { isSymbolField, readSymbolField, ScreenedSymbol } from '../../content/screener/symbol-fields';
import { sharesOf } from '../../content/shares';
import type { Market } from '../../market/market';
import type { CustomerQuotes } from '../live/customer-quotes';
import { Asker, MetaHandler, textsOf } from './meta-handler';
import { screen } from './screening';

/** Shares that pass the customer's rules, as rows of the columns asked for. */
export function screener(market: Market, quotes: CustomerQuotes, companies: CompanyBook): MetaHandler {
  const candidates = (request: PriceRequest, { customer, language }: Asker): ScreenedSymbol[] => {
    const exchangeCodes = textsOf(request.APM?.['EXG']);
    const countries = textsOf(request.APM?.['CNT']);
    // An empty list of exchanges or countries means no restriction.
    return sharesOf(market, exchangeCodes.length > 0 ? exchangeCodes : market.exchangeCodes)
      .filter(({ country }) => countries.length === 0 || countries.includes(country))
      .flatMap(instrument => {
        // A share without a readable quote is left out before any rule sees it.
        const quote = quotes.read(customer.feedLevels, instrument.key);
        return quote ? [{ instrument, quote, language, market, companies }] : [];
      });
  };
  return (request, asker) =>
    screen(request, {
      // Passed as a function, so that rules that cannot be parsed are refused before any share is
      // read.
      candidates: () => candidates(request, asker),
      isField: isSymbolField,
      read: readSymbolField,
      section: 'SCREENER',
    });
}
