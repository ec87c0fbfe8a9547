/*
 * Answers for one symbol with the sections asked for, provided that the customer may read its
 * quote and that it is a store product or a share. Shares are held to the few sections in the list
 * below, and the request fails if none of these was asked for. What passes is bundled with its
 * quote and language and handed to `productSection` once for each name.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import { periodStart } from '../../accounts/reports/periods';
import { productSection } from '../../content/store/product-profile';
import { isShare } from '../../content/shares';
import { isStoreProduct } from '../../content/store/product-terms';
import type { Market } from '../../market/market';
import type { CustomerQuotes } from '../live/customer-quotes';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';

/** Built portfolios are composed by them. */
const SHARE_SECTIONS: readonly string[] = ['ASSET_BY_COUNTRY', 'ASSET_BY_INDUSTRY'];

/** A product of the investment store, in the sections that `CAT` names. */
export function storeProfile(market: Market, quotes: CustomerQuotes, address: () => string): MetaHandler {
  return (request, { customer, language }) => {
    const key = request.SYM ?? '';
    const instrument = market.instruments.get(key);
    const quote = quotes.read(customer.feedLevels, key);
    const asked = textsOf(request.APM?.['CAT']);
    // A share asked for `ASSET_BY_COUNTRY` and some other section gets the first alone; the other
    // is dropped without an error.
    const names = instrument && isShare(instrument) ? asked.filter(name => SHARE_SECTIONS.includes(name)) : asked;
    // The two kinds differ when no section is left: a store product still gets a good answer
    // without sections, a share counts as not found.
    const isKnown = instrument && (isStoreProduct(instrument) || (isShare(instrument) && names.length > 0));
    if (!quote || !isKnown) return { ...nothingFound, SYM: key };
    // The start of the period is passed as a function because it depends on a day that only the
    // section supplies.
    const question = { startOf: (today: number) => periodStart(request.PRD, today), address: address() };
    const product = { instrument, quote, language, market };
    const sections = names.map(name => [name, productSection(name, product, question)] as const);
    return { STC: PriceAnswerStatus.Good, SYM: key, ...Object.fromEntries(sections) };
  };
}
