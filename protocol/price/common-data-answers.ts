import { CommonDataRequestKind as Kind } from '../codes/common-data';
import { isObject } from '../json';
import { recordsIn } from './answer-sections';
import { AnnouncementRecord, NewsCountryRecord, NewsDetailRecord, NewsRecord } from './news-records';
import { SymbolIdentity, SymbolRecord } from './records';
import {
  AnalystPeerRecord,
  AnalystViewRecord,
  CompanyOverviewRecord,
  FinancialRatioRecord,
  HoldingRatiosSection,
  IndexPerformanceSection,
  NewsSentimentDayRecord,
  NewsSentimentRecord,
  PeerTrendRecord,
  PriceTargetRecord,
  ResearchRecord,
  SignalsSection,
  StockRecommendationRecord,
  StrategyResultRecord,
  TechnicalIndicatorsRecord,
  TopStocksSection,
} from './research-records';
import {
  BondHistoryPoint,
  BondProfileRecord,
  PriceAndYield,
  PriceBand,
  StoreAllocationRecord,
  StoreBenchmarkRecord,
  StoreChartSection,
  StoreComparisonRecord,
  StoreCountRecord,
  StoreDocumentRecord,
  StoreGrowthRecord,
  StoreHoldingRecord,
  StoreInstrumentInfo,
  StorePerformanceRecord,
  StoreRangeRecord,
  StoreRealTimeSection,
  StoreRiskSection,
  StoreRow,
  StoreTickerSection,
  StoreYearlyReturnRecord,
} from './store-records';

/** Gives a section in its own type; undefined when it is missing or something else. */
type SectionReader<Section> = (section: unknown) => Section | undefined;

const listOf =
  <Entry extends object>(): SectionReader<readonly Entry[]> =>
  section =>
    Array.isArray(section) ? recordsIn<Entry>(section) : undefined;

const recordOf =
  <Section extends object>(): SectionReader<Section> =>
  section =>
    typeof section === 'object' && section !== null && !Array.isArray(section) ? (section as Section) : undefined;

/** The sections of the answer to each kind of common data. */
const sectionReaders = {
  [Kind.ResearchReports]: { RESEARCH: listOf<ResearchRecord>() },
  [Kind.BackLogTopStocks]: { TOPSTOCKS: recordOf<Partial<TopStocksSection>>() },
  [Kind.BackLogSignal]: { SIGNALS: recordOf<Partial<SignalsSection>>() },
  [Kind.HoldingRatios]: { RATIOS: recordOf<HoldingRatiosSection>() },
  [Kind.PerformanceRatios]: {
    INDEX_PER: recordOf<NonNullable<IndexPerformanceSection['INDEX_PER']>>(),
    INDEX_PER_HIST: listOf<NonNullable<IndexPerformanceSection['INDEX_PER_HIST']>[number]>(),
  },
  [Kind.TradingStrategies]: {
    TRADE_STRATEGY_RESULTS: listOf<StrategyResultRecord>(),
    TRADE_STRATEGY_CHARTS: listOf(),
  },
  /** Its token tells what an answer is about: a product, the overview, contracts, price bands or a list of products. */
  [Kind.Store]: {
    SYMS: listOf<SymbolRecord>(),
    CONTRACT_SPEC: listOf<SymbolIdentity>(),
    BANDS: listOf<PriceBand>(),
    INSTRUMENT_INFO: recordOf<Readonly<Record<string, StoreInstrumentInfo>>>(),
    COMPARISON: listOf<StoreComparisonRecord>(),
    PERF: recordOf<StoreChartSection>(),
    MIN_MAX: listOf<StoreRangeRecord>(),
    COUNTS: listOf<StoreCountRecord>(),
    REAL_TIME: recordOf<StoreRealTimeSection>(),
    TICKERS: recordOf<StoreTickerSection>(),
    FACT_SHEET: recordOf<StoreTickerSection>(),
    RISK_OVERVIEW: recordOf<StoreRiskSection>(),
    ASSET_BY_INDUSTRY: listOf<StoreAllocationRecord>(),
    ASSET_BY_COUNTRY: listOf<StoreAllocationRecord>(),
    ASSET_BY_REGION: listOf<StoreAllocationRecord>(),
    ASSET_BY_CLASS: listOf<StoreAllocationRecord>(),
    PERFORMANCE: listOf<StorePerformanceRecord>(),
    EXPECTED_GROWTH: listOf<StoreGrowthRecord>(),
    TOP_HOLDINGS: listOf<StoreHoldingRecord>(),
    ANNUALIZED_RETURN: listOf<StoreYearlyReturnRecord>(),
    ACC_CASH_DEVIDEND: listOf(),
    BENCHMARK: listOf<StoreBenchmarkRecord>(),
    PROSPECT: listOf<StoreDocumentRecord>(),
  },
  [Kind.StoreScreener]: { WATCHLIST: listOf<StoreRow>() },
  [Kind.StoreFixedIncomeProfile]: {
    PROFILE: recordOf<BondProfileRecord>(),
    midPriceChartData: listOf<BondHistoryPoint>(),
    midYTMChartData: listOf<BondHistoryPoint>(),
    YTM_PRICE: recordOf<PriceAndYield>(),
  },
  [Kind.UsStockAnalysts]: {
    ANALYST_VIEW: recordOf<AnalystViewRecord>(),
    LSR: recordOf<StockRecommendationRecord>(),
    PT: recordOf<PriceTargetRecord>(),
    TECH: recordOf<TechnicalIndicatorsRecord>(),
    NEWS_SENTIMENT: recordOf<NewsSentimentRecord>(),
    NEWS_SENTIMENT_HISTORY: listOf<NewsSentimentDayRecord>(),
    PEERS: listOf<AnalystPeerRecord>(),
    FR_VAL: listOf<FinancialRatioRecord>(),
    FR_PROF: listOf<FinancialRatioRecord>(),
    FR_FINSTRENGTH: listOf<FinancialRatioRecord>(),
    FR_LIQ: listOf<FinancialRatioRecord>(),
    FR_EFFI: listOf<FinancialRatioRecord>(),
    FR_GROW: listOf<FinancialRatioRecord>(),
    frGrowthFooter: listOf<{ readonly companyCount: number }>(),
  },
  [Kind.MarketNews]: { NEWS_SEARCH: listOf<NewsRecord>(), ANNS: listOf<AnnouncementRecord>() },
  [Kind.UsCompanyProfile]: { OVERVIEW: recordOf<CompanyOverviewRecord>() },
  [Kind.DetailMarketNews]: { NEWS_DETAILS: listOf<NewsDetailRecord>() },
  [Kind.PeerPerfomance]: {
    /** Days and values by symbol, joined by a pipe. */
    PERFORMANCE: recordOf<Readonly<Record<string, readonly string[]>>>(),
    TREND: listOf<PeerTrendRecord>(),
  },
  /** What `CONTENT` holds hangs on the operation that the token names. */
  [Kind.Alerts]: { CONTENT: listOf(), DELETE: listOf() },
  [Kind.NewsFilterCountryList]: { NEWS_COUNTRY_LIST: listOf<NewsCountryRecord>() },
} as const;

type Readers = typeof sectionReaders;

/** The kinds of common data that have an answer. */
export type AnsweredKind = keyof Readers;

export type CommonDataSections<K extends AnsweredKind> = {
  readonly [Name in keyof Readers[K]]?: Readers[K][Name] extends SectionReader<infer Section> ? Section : never;
};

/** Checks the sections of an answer: behind this door they are what their type says. */
export function readCommonData<K extends AnsweredKind>(
  kind: K,
  answer: Readonly<Record<string, unknown>>,
): CommonDataSections<K> {
  const readers: Readonly<Record<string, SectionReader<unknown>>> = sectionReaders[kind];
  const sections = Object.entries(readers).map(([name, read]) => [name, read(answer[name])] as const);
  return Object.fromEntries(sections) as CommonDataSections<K>;
}

const allKinds = Object.keys(sectionReaders).map(Number) as AnsweredKind[];

/** The kind to which the sections of an answer belong, of those that come into question. */
export function kindOfSections(
  answer: Readonly<Record<string, unknown>>,
  kinds: readonly Kind[] = allKinds,
): Kind | undefined {
  const isOf = (kind: Kind) =>
    kind in sectionReaders && Object.values(readCommonData(kind as AnsweredKind, answer)).some(isObject);
  return kinds.find(isOf);
}
