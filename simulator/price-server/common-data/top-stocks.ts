/*
 * Ranks the shares of the requested exchanges by several measures and answers with one short list
 * for each. Shares and their quotes are gathered once, then each measure in the table goes over
 * the same array through `rank`. The name of a list ties things together: it is the key in the
 * answer and also decides the direction of sorting and the wanted sign.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Instrument } from '../../market/instrument';
import type { Market, Quote } from '../../market/market';
import type { CompanyBook } from '../../content/company-figures';
import { lacks } from '../../content/company-gaps';
import type { CustomerQuotes } from '../live/customer-quotes';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound } from '../meta/meta-handler';
import { sharesOf } from '../../content/shares';

const ROWS = 10;

interface Ranked {
  readonly instrument: Instrument;
  readonly quote: Readonly<Quote>;
}

type Measure = (stock: Ranked) => number;

/** Of these the lowest values stand first. */
const lowestFirst = new Set(['topLosers', 'topPERatio', 'topPBRatio']);

/** The best and worst shares of exchanges, from the figures that quotes show. */
export function topStocks(market: Market, quotes: CustomerQuotes, companies: CompanyBook): MetaHandler {
  // A share without ratios counts as 0, which `rank` drops, so missing figures never lead a list
  // where the lowest stands first.
  const ratio = (read: 'priceEarnings' | 'priceBook' | 'dividendYield') => (stock: Ranked) =>
    companies.ratiosOf(stock.instrument)?.[read] ?? 0;
  const lists: Readonly<Record<string, Measure>> = {
    // From percent to a fraction: a `perChange` of 2.5 is sent as 0.025.
    topGainers: ({ quote }) => quote.perChange / 100,
    topLosers: ({ quote }) => quote.perChange / 100,
    topPERatio: ratio('priceEarnings'),
    topPBRatio: ratio('priceBook'),
    topDivendYield: ratio('dividendYield'),
    // A share marked as lacking analysts gets 0 and so drops out, even if its figures hold an
    // upside.
    topUpsidePotential: ({ instrument }) =>
      lacks(instrument.key, 'analysts') ? 0 : (companies.figuresOf(instrument)?.upside ?? 0),
    topActiveByVolume: ({ quote }) => quote.volume,
    topActiveByTurnover: ({ quote }) => quote.turnover,
  };
  return (request, { customer }) => {
    const stocks = sharesOf(market, splitList(request.EXG)).flatMap(instrument => {
      // Shares whose quote the customer cannot read are left out before ranking and take up no
      // place among the rows.
      const quote = quotes.read(customer.feedLevels, instrument.key);
      return quote ? [{ instrument, quote }] : [];
    });
    // With shares but no match for a measure the answer is still good, and that list is empty.
    if (stocks.length === 0) return nothingFound;
    const ranked = Object.entries(lists).map(([name, measure]) => [
      name,
      rank(stocks, measure, lowestFirst.has(name), name === 'topLosers'),
    ]);
    return { STC: PriceAnswerStatus.Good, TOPSTOCKS: Object.fromEntries(ranked) as unknown };
  };
}

/** Gainers gained and losers lost: a share without a value of the right sign is in no list. */
function rank(
  stocks: readonly Ranked[],
  measure: Measure,
  isLowestFirst: boolean,
  isNegative: boolean,
): readonly unknown[] {
  // With -1 the comparison turns round: for 8 and 15 it gives (15 - 8) * -1 = -7, so 8 stays in
  // front.
  const order = isLowestFirst ? -1 : 1;
  // Rounding comes before the test of the sign: a gain of 0.00004 becomes 0 and is dropped rather
  // than listed as 0. The cut to `ROWS` must follow the sort, or it would keep the first shares
  // instead of the best.
  return stocks
    .map(stock => ({ stock, value: Number(measure(stock).toFixed(4)) }))
    .filter(({ value }) => (isNegative ? value < 0 : value > 0))
    .sort((one, other) => (other.value - one.value) * order)
    .slice(0, ROWS)
    .map(({ stock: { instrument }, value }) => ({
      exchangeCode: instrument.exchangeCode,
      symbolCode: instrument.symbolCode,
      value,
    }));
}
