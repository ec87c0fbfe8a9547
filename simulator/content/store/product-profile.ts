/*
 * Answers for one section of a product's profile at a time. `productSection` looks the name up in
 * a table of functions; these take the product and, where the section depends on the request, also
 * the question with its first day or document address. Figures come from the market's past values,
 * the store's fields and the product's terms, and are shaped here into the records of the answer.
 */
import type {
  StorePerformanceRecord,
  StoreRealTimeSection,
  StoreRiskSection,
  StoreSection,
  StoreTickerSection,
} from '@protocol/price/store-records';
import { commissionText } from '../../accounts/fees';
import { wireDate } from '../../accounts/times';
import type { Text } from '../../market/exchange';
import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Market } from '../../market/market';
import { figuresOver, valuesSince, yearFigures } from '../../market/returns';
import { storeProviders } from '../../reference-data/tables/store';
import { managedProductOf } from '../../seed/managed-products';
import { allocationOf } from './allocations';
import { productDocuments } from './product-documents';
import { topHoldings } from './product-holdings';
import { riskClassOf, termsOf } from './product-terms';
import { readStoreField, StoreProduct } from './store-fields';
import { rounded } from '../../market/rounded';

/**
 * Times are in milliseconds; divided by this they become day numbers, the form of the dates in the
 * performance and dividend rows.
 */
const DAY_MS = 86_400_000;
/** Yearly return that is expected without risk, and on top of it for each part of risk. */
const EXPECTED_RETURN = 0.02;
const RETURN_FOR_RISK = 0.4;
/** Deviations from what is expected that one year in ten goes beyond, half of them below. */
const UNUSUAL = 1.65;

const unitsArrive: Text = { EN: 'On the same day', AR: 'في اليوم نفسه' };
const moneyArrives: Text = { EN: 'After 2 trading days', AR: 'بعد يومي تداول' };

/** The index beside which products are measured. */
export const BENCHMARK = 'US~SPX5';

/** What an answer needs to know beside the product. */
export interface ProfileQuestion {
  /** First day of the performance, found from the last one. */
  readonly startOf: (today: number) => number;
  /** Where documents are served. */
  readonly address: string;
}

type Section = (product: StoreProduct, question: ProfileQuestion) => unknown;

/** What each section of a product's profile says. */
const sections: Readonly<Record<StoreSection, Section>> = {
  REAL_TIME: product => realTime(product),
  TICKERS: ({ instrument }) => tickers(instrument),
  FACT_SHEET: product => factSheet(product),
  RISK_OVERVIEW: product => riskOverview(product),
  ASSET_BY_INDUSTRY: ({ instrument }) => allocationOf(instrument, 'ASSET_BY_INDUSTRY'),
  ASSET_BY_COUNTRY: ({ instrument }) => allocationOf(instrument, 'ASSET_BY_COUNTRY'),
  ASSET_BY_REGION: ({ instrument }) => allocationOf(instrument, 'ASSET_BY_REGION'),
  ASSET_BY_CLASS: ({ instrument }) => allocationOf(instrument, 'ASSET_BY_CLASS'),
  PERFORMANCE: (product, question) => performance(product, question),
  EXPECTED_GROWTH: product => expectedGrowth(product),
  ANNUALIZED_RETURN: product => annualizedReturns(product),
  ACC_CASH_DEVIDEND: product => dividends(product),
  TOP_HOLDINGS: ({ market, instrument, language }) => topHoldings(market, instrument, language),
  BENCHMARK: ({ market, language }) => {
    // Taken from the key itself, so the section names the benchmark even when the market has no
    // such instrument; only the description is missing then.
    const [exchangeCode, symbolCode] = BENCHMARK.split('~');
    return [{ exchangeCode, symbolCode, description: market.instruments.get(BENCHMARK)?.shortDesc[language] }];
  },
  PROSPECT: ({ instrument, language }, { address }) =>
    productDocuments.map(({ name, title }) => ({
      title: title[language],
      link: `${address}/products/${instrument.exchangeCode}/${instrument.symbolCode}/${name}.pdf`,
    })),
};

/**
 * The name comes in as plain text, so own keys are checked before the cast; an unknown section
 * gives undefined.
 */
export function productSection(section: string, product: StoreProduct, question: ProfileQuestion): unknown {
  return Object.hasOwn(sections, section) ? sections[section as StoreSection](product, question) : undefined;
}

/**
 * The two longer changes differ in scale: `_return1Y` is a fraction, so 0.125 becomes 12.5, while
 * `_perChg3M` is passed on as read.
 */
function realTime(product: StoreProduct): StoreRealTimeSection {
  const { instrument, language, quote } = product;
  return {
    shortDesc: instrument.shortDesc[language],
    lastTradePrice: quote.lastTradePrice,
    percentageChange: quote.perChange,
    percentageChange3Months: Number(readStoreField(product, '_perChg3M')),
    percentageChange1Year: rounded(Number(readStoreField(product, '_return1Y')) * 100, 2),
  };
}

function tickers({ tcl1, tcl2, tcl3, settlementCurrency, exchangeCode }: Instrument): StoreTickerSection {
  return { tcl1, tcl2, tcl3, currency: settlementCurrency, dispExgCode: exchangeCode };
}

function factSheet(storeProduct: StoreProduct): StoreTickerSection {
  const { instrument, quote, language } = storeProduct;
  const product = managedProductOf(instrument);
  const { manager, style, goal, assets } = termsOf(instrument);
  // Products of kind `etf` skip the provider lookup and take the country of the instrument, as do
  // products whose manager is not in the table.
  const registeredAt = product?.kind === 'etf' ? undefined : storeProviders.find(({ id }) => id === manager);
  return {
    manager,
    fees: commissionText(instrument)[language],
    domicile: registeredAt?.country ?? instrument.country,
    strategy: style,
    goal,
    aum: assets,
    avg20D: Number(readStoreField(storeProduct, '_avgTurnover20d')),
    latestFactSheet: lastOfMonthBefore(quote.marketDate),
    displayBuySettle: unitsArrive[language],
    displaySellSettle: moneyArrives[language],
  };
}

function riskOverview(product: StoreProduct): StoreRiskSection {
  const riskClass = riskClassOf(product.market, product.instrument);
  return { minInvest: Number(readStoreField(product, '_minInvest')), risk: riskClass, riskClass };
}

/** Return since the start in per cent, beside that of the benchmark. */
function performance(
  { market, instrument }: StoreProduct,
  { startOf }: ProfileQuestion,
): readonly StorePerformanceRecord[] {
  const own = valuesSince(market, instrument.key, startOf);
  const benchmark = valuesSince(market, BENCHMARK, startOf);
  // Each series is measured from its own first close: 50 and then 55 give 0 and 10. Without a
  // first close the value is measured against itself, which gives 0.
  const since = (close: number, from = close) => rounded((close / from - 1) * 100, 2);
  // Rows follow the product's days; where the benchmark has no value on a day, its latest earlier
  // one stands.
  return own.map(({ time, close }) => ({
    date: time / DAY_MS,
    strategy: since(close, own[0]?.close),
    benchmark: since(benchmark.findLast(day => day.time <= time)?.close ?? 1, benchmark[0]?.close),
  }));
}

/** Value of 100 over ten years when things go badly, as expected, and well; the more the value moves, the wider apart. */
function expectedGrowth({ market, instrument }: StoreProduct): readonly object[] {
  const { risk } = yearFigures(market, instrument.key);
  // A yearly rate for continuous growth, so that `exp(rate * year)` compounds it: a risk of 0.1
  // expects 0.02 + 0.04, and the average is 106 after one year.
  const rate = Math.log(1 + EXPECTED_RETURN + risk * RETURN_FOR_RISK);
  return Array.from({ length: 11 }, (_, year) => {
    // Growth adds up with the years, deviations only with their square root. With a risk of 0.1,
    // year 1 runs from 89.88 to 125.02 around 106; year 0 is 100 in all three, which is why ten
    // years need eleven rows.
    const valueAt = (deviations: number) =>
      rounded(100 * Math.exp(rate * year + deviations * risk * Math.sqrt(year)), 2);
    return { year, low: valueAt(-UNUSUAL), average: valueAt(0), high: valueAt(UNUSUAL) };
  });
}

function annualizedReturns({ market, instrument }: StoreProduct): readonly object[] {
  return [1, 2].map(years => ({
    years,
    strategy: yearlyReturn(market, instrument.key, years),
    benchmark: yearlyReturn(market, BENCHMARK, years),
  }));
}

function yearlyReturn(market: Market, key: SymbolKey, years: number): number {
  // Growth over the whole span is brought down to one year by the root: 0.21 over two years gives
  // 10 per cent a year, not 10.5.
  const { return: growth } = figuresOver(market, key, 12 * years);
  return rounded(((1 + growth) ** (1 / years) - 1) * 100, 2);
}

/** Fact sheets appear once a month; "YYYYMMDD". */
function lastOfMonthBefore(date: string): string {
  // Months count from 0 here, and day 0 is the last day of the month before: March becomes index 2
  // and yields the end of February, January the end of December of the previous year.
  return wireDate(Date.UTC(Number(date.slice(0, 4)), Number(date.slice(4, 6)) - 1, 0));
}

/** Paid so far, on one unit. */
function dividends({ market, instrument, quote }: StoreProduct): readonly object[] {
  // A running total, so the order of the rows matters: the market's list is reversed before adding
  // up, and amounts of 0.5 and then 0.25 show as 0.5 and 0.75. Payments after the quote's market
  // date are left out; both dates are year, month, day texts, which compare in order of time.
  let total = 0;
  return market
    .corporateActions(instrument.key)
    .filter(({ dividendAmount, paid }) => dividendAmount && wireDate(paid) <= quote.marketDate)
    .toReversed()
    .map(({ dividendAmount = 0, paid }) => ({ date: paid / DAY_MS, value: rounded((total += dividendAmount), 2) }));
}
