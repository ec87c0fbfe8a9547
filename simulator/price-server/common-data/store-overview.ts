/*
 * Builds one answer from a table of named parts, of which only the wanted ones are read. The
 * customer's quotes decide which products are seen at all; the condition in `FNC` then narrows
 * them for ranges and counts. The comparison is worked out before the table, since two parts draw
 * on it: one takes its records, the other its daily values. It lines up the customer's holdings,
 * an index and a few products of each kind, or holds a single entry when a symbol is given.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { Accounts } from '../../accounts/accounts';
import { ExpressionError } from '../../content/screener/expression';
import { BENCHMARK } from '../../content/store/product-profile';
import { isShare } from '../../content/shares';
import { isStoreProduct } from '../../content/store/product-terms';
import {
  compare,
  Compared,
  compareProduct,
  countBonds,
  countCurrencies,
  instrumentInfo,
  ranges,
} from '../../content/store/overview';
import { readStoreField, StoreProduct } from '../../content/store/store-fields';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { valuesSince } from '../../market/returns';
import { valuesTogether } from '../../market/values-together';
import type { CustomerQuotes } from '../live/customer-quotes';
import { Asker, failure, MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';
import { readCondition } from '../meta/screening';

const DAY_MS = 86_400_000;
/** Type of an index in the comparison. */
const INDEX_TYPE = 36;
/** Of each kind the comparison shows so many products. */
const SHOWN = 3;
/**
 * The order counts: products are compared kind by kind in this order, which also decides their
 * series ids.
 */
const comparedKinds = [AssetClassTypes.ETF, AssetClassTypes.InvestmentStrategy, AssetClassTypes.MutualFund];

/**
 * The overview of the investment store, or with a symbol how one more product or share compares. `CAT` may ask for parts; ranges and
 * counts are those of the products that meet the rules in `FNC`.
 */
export function storeOverview(market: Market, quotes: CustomerQuotes, accounts: Accounts): MetaHandler {
  return (request, asker) => {
    const products = readable(market, quotes, asker, isStoreProduct);
    // A share is accepted here too but does not join `products`, so ranges and counts stay those
    // of the store.
    const isAdded = (instrument: Instrument) =>
      instrument.key === request.SYM && (isStoreProduct(instrument) || isShare(instrument));
    const [added] = request.SYM ? readable(market, quotes, asker, isAdded) : [];
    // A symbol that is unknown, of another kind or without a readable quote ends here instead of
    // falling back to the general comparison.
    if (request.SYM && !added) return { ...nothingFound, SYM: request.SYM };
    // A rule that cannot be read comes back as an error value, not as an exception, so it must be
    // tested before `condition` is called.
    const condition = readCondition(request.APM?.['FNC']);
    if (condition instanceof ExpressionError) return failure(condition.message);
    const listed = products.filter(product => condition(field => readStoreField(product, field)));
    // This uses `products`, not `listed`: rules in `FNC` do not change what is compared.
    const compared = added
      ? [compareProduct(added)]
      : [
          ...compareHoldings(market, accounts, asker),
          ...compareIndex(market, request, asker),
          ...firstOfEachKind(products).map(compareProduct),
        ];
    const parts: Readonly<Record<string, () => unknown>> = {
      INSTRUMENT_INFO: () => instrumentInfo(products),
      COMPARISON: () => compared.map(({ record }) => record),
      PERF: () => performance(compared),
      MIN_MAX: () => ranges(listed),
      COUNTS: () => [...countBonds(listed), ...countCurrencies(listed)],
    };
    const wanted = textsOf(request.APM?.['CAT']);
    // Without `CAT` every part is shown; a name that is not in the table is passed over without an
    // error.
    const shown = Object.entries(parts).filter(([name]) => wanted.length === 0 || wanted.includes(name));
    return {
      STC: PriceAnswerStatus.Good,
      ...(added && { SYM: request.SYM }),
      ...Object.fromEntries(shown.map(([name, read]) => [name, read()])),
    };
  };
}

/** Those of which the customer may read the price. */
function readable(
  market: Market,
  quotes: CustomerQuotes,
  { customer, language }: Asker,
  isWanted: (instrument: Instrument) => boolean,
): readonly StoreProduct[] {
  const instruments = market.exchangeCodes.flatMap(code => market.symbolsOf(code)).filter(isWanted);
  return instruments.flatMap(instrument => {
    // An empty array makes `flatMap` drop an instrument whose quote the customer cannot read.
    const quote = quotes.read(customer.feedLevels, instrument.key);
    return quote ? [{ instrument, quote, language, market }] : [];
  });
}

function firstOfEachKind(products: readonly StoreProduct[]): readonly StoreProduct[] {
  // Of five ETFs the first three are taken, of two funds both, in the order in which the market
  // lists them.
  return comparedKinds.flatMap(kind =>
    products.filter(({ instrument }) => instrument.assetClass === Number(kind)).slice(0, SHOWN),
  );
}

function compareHoldings(market: Market, accounts: Accounts, { customer }: Asker): readonly Compared[] {
  const { all, equity } = accounts.reports.investments(customer.userId);
  const entries = [
    compare({ dispCode: 'ALL_HOLDINGS' }, valuesTogether(market, all)),
    compare({ dispCode: 'EQUITY_ONLY' }, valuesTogether(market, equity)),
  ];
  // Without holdings there are no values, and the entry would be a series with nothing to draw.
  return entries.filter(({ values }) => values.length > 0);
}

function compareIndex(market: Market, request: PriceRequest, { language }: Asker): readonly Compared[] {
  // The default applies when no key is given; a key that the market does not know yields no entry,
  // not the benchmark.
  const [key = BENCHMARK] = textsOf(request.APM?.['BENCHMARK']);
  const index = market.instruments.get(key);
  if (!index) return [];
  const { exchangeCode, symbolCode, dispCode, shortDesc } = index;
  const identity = { exchangeCode, symbolCode, dispCode, description: shortDesc[language], tcl2: INDEX_TYPE };
  return [compare(identity, valuesSince(market, key))];
}

/** A row a day with a value a series; each series begins at 100. */
function performance(compared: readonly Compared[]) {
  // Keyed by time, so that series with a value at the same moment share a row.
  const rows = new Map<number, Record<string, number>>();
  compared.forEach(({ values }, index) => {
    // The 1 only satisfies the type: a series without a first value has no turns in the loop
    // below.
    const first = values[0]?.close ?? 1;
    for (const { time, close } of values) {
      const row = rows.get(time) ?? { date: time / DAY_MS };
      // Closes of 50 and 55 become 100 and 110. A series without a value at this time leaves its
      // id out of the row.
      row[seriesId(index)] = Number(((close / first) * 100).toFixed(2));
      rows.set(time, row);
    }
  });
  // Ids come from the position in `compared` here and in the rows, so both must use the same
  // array. Rows are sorted because a later series may add earlier days.
  return {
    mappings: compared.map(({ record }, index) => ({ id: seriesId(index), value: record.dispCode })),
    data: [...rows].sort(([one], [other]) => one - other).map(([, row]) => row),
  };
}

function seriesId(index: number): string {
  return `S${index + 1}`;
}
