import { SymbolIdentity } from './records';

/** A bond's profile. Prices, interest and payments are for 100 of its face value. */
export interface BondProfileRecord extends SymbolIdentity {
  readonly tcl1?: number;
  readonly bondName?: string;
  readonly dispCode?: string;
  readonly isin?: string;
  readonly figi?: string;
  readonly currency?: string;
  readonly parValue?: number;
  readonly faceValue?: number;
  readonly minInvest?: number;
  readonly minIncrement?: number;
  readonly bidPercentage?: number;
  readonly askPercentage?: number;
  readonly lastPercentage?: number;
  readonly ytm?: number;
  /** Built up since the last coupon; a buyer pays it on top of the price. */
  readonly accruedInterest?: number;
  readonly issuer?: string;
  /** 10 for the safest down to 1. */
  readonly rating?: number;
  /** "YYYYMMDD", when the issuer may pay it back early: the yield counts up to then. */
  readonly nextCallDate?: string;
  readonly cashFlow?: readonly BondPayment[];
  readonly manager?: string;
  readonly symbolCompanyId?: string;
  readonly lastUpdated?: string;
  readonly indicativeAsk?: number;
  readonly indicativeBi?: number;
  readonly headerData?: { readonly shortDesc: string };
}

/** Names of the sections of a store product; a request names those it wants in `CAT`. */
export type StoreSection =
  | 'REAL_TIME'
  | 'TICKERS'
  | 'FACT_SHEET'
  | 'RISK_OVERVIEW'
  | 'ASSET_BY_INDUSTRY'
  | 'ASSET_BY_COUNTRY'
  | 'ASSET_BY_REGION'
  | 'ASSET_BY_CLASS'
  | 'PERFORMANCE'
  | 'EXPECTED_GROWTH'
  | 'TOP_HOLDINGS'
  | 'ANNUALIZED_RETURN'
  | 'ACC_CASH_DEVIDEND'
  | 'BENCHMARK'
  | 'PROSPECT';

/** Facts about a product. Settlement periods are texts for display. */
export interface StoreTickerSection {
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly currency?: string;
  readonly dispExgCode?: string;
  readonly manager?: string;
  readonly fees?: string;
  /** Country codes joined by ",". */
  readonly domicile?: string;
  readonly strategy?: number | string;
  readonly aum?: number;
  readonly avg20D?: number;
  readonly goal?: number | string;
  readonly latestFactSheet?: string;
  readonly displayBuySettle?: string;
  readonly displaySellSettle?: string;
}

/** Changes in per cent. */
export interface StoreRealTimeSection {
  readonly shortDesc: string;
  readonly lastTradePrice: number;
  readonly percentageChange: number;
  readonly percentageChange3Months: number;
  readonly percentageChange1Year: number;
}

export interface StoreRiskSection {
  readonly minInvest: number;
  /** 1 low to 5 high */
  readonly risk: number;
  readonly riskClass: number;
}

export interface StoreAllocationRecord {
  readonly assetClass: string;
  readonly percentage: number;
}

/** `date` is a day number. */
export interface StorePerformanceRecord {
  readonly date: number;
  readonly strategy: number;
  readonly benchmark: number;
}

/** What 100 may have become after so many years: when things go badly, as expected, and well. */
export interface StoreGrowthRecord {
  readonly year: number;
  readonly low: number;
  readonly average: number;
  readonly high: number;
}

/** Return of one year in per cent, on average over the last ones. */
export interface StoreYearlyReturnRecord {
  readonly years: number;
  readonly strategy: number;
  readonly benchmark: number;
}

/** One of the largest holdings of a product; what no exchange here trades has no codes. */
export interface StoreHoldingRecord {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly dispCode: string;
  readonly description: string;
  readonly percentage: number;
}

export interface StoreBenchmarkRecord {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly description?: string;
}

/** What customers can read about a product. */
export interface StoreDocumentRecord {
  readonly title: string;
  readonly link: string;
}

/** A product in the comparison of risk and return; both are fractions. Own holdings come without an exchange. */
export interface StoreComparisonRecord {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly dispCode: string;
  readonly description?: string;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly decimalPlaces?: number;
  readonly riskClass?: number;
  readonly return: number;
  readonly risk: number;
}

/** The best and the worst product of a kind over a year; returns are fractions. */
export interface StoreInstrumentInfo {
  readonly bestReturn: number;
  readonly worstReturn: number;
  readonly bestDescription: string;
  readonly worstDescription: string;
  readonly bestExchange: string;
  readonly bestSymbol: string;
  readonly worstExchange: string;
  readonly worstSymbol: string;
  /** Code of the kind as text. */
  readonly type: string;
  /** How many products there are of it. */
  readonly count: number;
}

/** Between which values a column of the screener lies. */
export interface StoreRangeRecord {
  readonly id: string;
  readonly min: number;
  readonly max: number;
}

/** How many bonds an option of the screener would leave, or how many products there are in a currency. Some types end in a blank. */
export interface StoreCountRecord {
  readonly type: string;
  readonly id: string;
  readonly count: number;
}

/** A row of the store's screener: the columns that the request has named. */
export type StoreRow = Readonly<Record<string, unknown>> & { readonly _exchange: string; readonly _symbol: string };

/** A point of a bond's history; `date` in minutes since 1970. */
export interface BondHistoryPoint {
  readonly date: number;
  readonly value: number;
}

/** What a bond still pays on a day; `date` in minutes since 1970. */
export interface BondPayment {
  readonly date: number;
  readonly interest: number;
  readonly principal: number;
}

/** The price and the yield of a bond that belong together. */
export interface PriceAndYield {
  readonly price: number;
  readonly ytm: number;
}

/** Lines of the store's overview, and whose they are. */
export interface StoreChartSection {
  readonly data?: unknown;
  readonly mappings?: unknown;
}

export enum PriceBandType {
  Support = 0,
  Resistance = 1,
}

/** A range in which a price has turned before. */
export interface PriceBand {
  readonly type: PriceBandType;
  readonly min: number;
  readonly max: number;
  readonly levelValue: number;
}
