import { PriceAnswerStatus } from '@protocol/price/answer';
import { periodStart } from '../../accounts/reports/periods';
import type { Clock } from '../../clock/clock';
import { productSection } from '../../content/store/product-profile';
import { isStoreProduct } from '../../content/store/store-fields';
import type { Market } from '../../market/market';
import type { CustomerQuotes } from '../live/customer-quotes';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';

const DAY_MS = 86_400_000;

/** A product of the investment store, in the sections that `CAT` names. */
export function storeProfile(clock: Clock, market: Market, quotes: CustomerQuotes): MetaHandler {
  return (request, { customer, language }) => {
    const key = request.SYM ?? '';
    const instrument = market.instruments.get(key);
    const quote = quotes.read(customer.feedLevels, key);
    if (!instrument || !quote || !isStoreProduct(instrument)) return { ...nothingFound, SYM: key };
    const start = periodStart(request.PRD, Math.floor(clock.now() / DAY_MS) * DAY_MS);
    const product = { instrument, quote, language, market };
    const sections = textsOf(request.APM?.['CAT']).map(name => [name, productSection(name, product, start)] as const);
    return { STC: PriceAnswerStatus.Good, SYM: key, ...Object.fromEntries(sections) };
  };
}
