import type {
  StoreAllocationRecord,
  StorePerformanceRecord,
  StoreRealTimeSection,
  StoreRiskSection,
  StoreSection,
  StoreTickerSection,
} from '@protocol/price/store-records';
import { wireDate } from '../../accounts/times';
import { SeededRandom } from '../../clock/random';
import type { Instrument } from '../../market/instrument';
import type { Bar } from '../../market/market';
import { sharesOf } from '../shares';
import { readStoreField, StoreProduct, termsOf } from './store-fields';

const SEED = 577;
const DAY_MS = 86_400_000;
const YEAR_BARS = 252;
const random = new SeededRandom(SEED);

/** The index beside which products are measured. */
export const BENCHMARK = 'US~SPX5';

const allocationCodes = {
  ASSET_BY_INDUSTRY: ['10', '20', '35', '40', '45', 'Others'],
  ASSET_BY_COUNTRY: ['US', 'GB', 'JP', 'SA', 'KW', 'Others'],
  ASSET_BY_REGION: ['NAM', 'EUR', 'ASIA', 'GCC'],
  ASSET_BY_CLASS: ['1', '6', '9'],
} as const;

type Section = (product: StoreProduct, start: number) => unknown;

/** What each section of a product's profile says. */
const sections: Readonly<Record<StoreSection, Section>> = {
  REAL_TIME: product => realTime(product),
  TICKERS: ({ instrument }) => tickers(instrument),
  FACT_SHEET: product => factSheet(product),
  RISK_OVERVIEW: product => riskOverview(product),
  ASSET_BY_INDUSTRY: ({ instrument }) => allocation(instrument, 'ASSET_BY_INDUSTRY'),
  ASSET_BY_COUNTRY: ({ instrument }) => allocation(instrument, 'ASSET_BY_COUNTRY'),
  ASSET_BY_REGION: ({ instrument }) => allocation(instrument, 'ASSET_BY_REGION'),
  ASSET_BY_CLASS: ({ instrument }) => allocation(instrument, 'ASSET_BY_CLASS'),
  PERFORMANCE: (product, start) => performance(product, start),
  EXPECTED_GROWTH: product => expectedGrowth(product),
  ANNUALIZED_RETURN: product => annualizedReturns(product),
  ACC_CASH_DEVIDEND: product => dividends(product),
  TOP_HOLDINGS: product => topHoldings(product),
  BENCHMARK: ({ market, language }) => {
    const [exchangeCode, symbolCode] = BENCHMARK.split('~');
    return [{ exchangeCode, symbolCode, description: market.instruments.get(BENCHMARK)?.shortDesc[language] }];
  },
  PROSPECT: ({ instrument, language }) => [{ title: instrument.longDesc[language], link: '' }],
};

/** `start` is the first moment of the performance. */
export function productSection(section: string, product: StoreProduct, start: number): unknown {
  return Object.hasOwn(sections, section) ? sections[section as StoreSection](product, start) : undefined;
}

function realTime(product: StoreProduct): StoreRealTimeSection {
  const { instrument, language, quote } = product;
  return {
    shortDesc: instrument.shortDesc[language],
    lastTradePrice: quote.lastTradePrice,
    percentageChange: quote.perChange,
    percentageChange3Months: Number(readStoreField(product, '_perChg3M')),
    percentageChange1Year: rounded(Number(readStoreField(product, '_return1Y')) * 100),
  };
}

function tickers({ tcl1, tcl2, tcl3, settlementCurrency, exchangeCode }: Instrument): StoreTickerSection {
  return { tcl1, tcl2, tcl3, currency: settlementCurrency, dispExgCode: exchangeCode };
}

function factSheet({ instrument, quote }: StoreProduct): StoreTickerSection {
  const { manager, style, goal, assets } = termsOf(instrument);
  return {
    manager,
    fees: '0.25 %',
    domicile: instrument.country,
    strategy: style,
    goal,
    aum: assets,
    avg20D: quote.avgVolume30D,
    latestFactSheet: quote.marketDate,
    displayBuySettle: 'T+2',
    displaySellSettle: 'T+2',
  };
}

function riskOverview(product: StoreProduct): StoreRiskSection {
  const { riskClass } = termsOf(product.instrument);
  return { minInvest: Number(readStoreField(product, '_minInvest')), risk: riskClass, riskClass };
}

/** Parts in per cent that add up to the whole. */
function allocation({ key }: Instrument, kind: keyof typeof allocationCodes): readonly StoreAllocationRecord[] {
  const drawn = random.fork(key + kind);
  const codes = allocationCodes[kind];
  const weights = codes.map(() => drawn.between(0.2, 1));
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  const shares = weights.slice(1).map(weight => rounded((weight / total) * 100));
  const first = rounded(100 - shares.reduce((sum, share) => sum + share, 0));
  return codes.map((assetClass, index) => ({ assetClass, percentage: index === 0 ? first : (shares[index - 1] ?? 0) }));
}

/** Return since the start in per cent, beside that of the benchmark. */
function performance({ market, instrument }: StoreProduct, start: number): readonly StorePerformanceRecord[] {
  const benchmark = new Map(market.dayBars(BENCHMARK).map(bar => [bar.time, bar.close]));
  const days = market.dayBars(instrument.key).filter(({ time }) => time >= start && benchmark.has(time));
  const [first] = days;
  if (!first) return [];
  const since = (close: number, from: number) => rounded((close / from - 1) * 100);
  const level = (time: number) => benchmark.get(time) ?? 1;
  return days.map(({ time, close }) => ({
    date: time / DAY_MS,
    strategy: since(close, first.close),
    benchmark: since(level(time), level(first.time)),
  }));
}

/** Value of 100 over ten years when things go badly, as expected, and well. */
function expectedGrowth(product: StoreProduct): readonly object[] {
  const risk = termsOf(product.instrument).riskClass;
  const rate = 0.02 + risk * 0.012;
  return Array.from({ length: 11 }, (_, year) => ({
    year,
    low: rounded(100 * (1 + rate - risk * 0.01) ** year),
    average: rounded(100 * (1 + rate) ** year),
    high: rounded(100 * (1 + rate + risk * 0.01) ** year),
  }));
}

function annualizedReturns({ market, instrument }: StoreProduct): readonly object[] {
  const [own, benchmark] = [market.dayBars(instrument.key), market.dayBars(BENCHMARK)];
  return [1, 2].map(years => ({
    years,
    strategy: yearlyReturn(own, years),
    benchmark: yearlyReturn(benchmark, years),
  }));
}

function yearlyReturn(bars: readonly Bar[], years: number): number {
  const start = bars.at(-years * YEAR_BARS) ?? bars[0];
  const last = bars.at(-1);
  return start && last ? rounded(((last.close / start.close) ** (1 / years) - 1) * 100) : 0;
}

/** Paid so far, on one unit. */
function dividends({ market, instrument, quote }: StoreProduct): readonly object[] {
  let total = 0;
  return market
    .corporateActions(instrument.key)
    .filter(({ dividendAmount, paid }) => dividendAmount && wireDate(paid) <= quote.marketDate)
    .toReversed()
    .map(({ dividendAmount = 0, paid }) => ({ date: paid / DAY_MS, value: rounded((total += dividendAmount)) }));
}

function topHoldings({ market, instrument, language }: StoreProduct): readonly object[] {
  const drawn = random.fork(`${instrument.key} holdings`);
  const shares = sharesOf(market, ['NSDQ']);
  const held = new Set(Array.from({ length: 8 }, () => drawn.pick(shares)));
  return [...held].map(({ exchangeCode, symbolCode, dispCode, shortDesc }, index) => ({
    exchangeCode,
    symbolCode,
    dispCode,
    description: shortDesc[language],
    percentage: rounded(9 - index * 0.8),
  }));
}

function rounded(value: number): number {
  return Number(value.toFixed(2));
}
