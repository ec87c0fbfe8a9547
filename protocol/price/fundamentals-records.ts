import { SymbolIdentity } from './records';
import { AdvisoryRecord } from './research-records';

/** Balance sheet of a quarter. Amounts are in whole currency units, here and below. */
export interface BalanceSheetRecord extends SymbolIdentity {
  readonly year: number;
  readonly quater: number;
  readonly totalAssets?: number;
  readonly totalLiabilities?: number;
  readonly debtToAsset?: number;
}

/** Earnings by year: quarters that are still to come are 0. */
export interface EarningsRecord extends SymbolIdentity {
  readonly year: number;
  readonly q1: number;
  readonly q2: number;
  readonly q3: number;
  readonly q4: number;
}

export interface IncomeStatementRecord extends SymbolIdentity {
  readonly year: number;
  readonly quater: number;
  readonly revenue?: number;
  readonly netIncome?: number;
  readonly profitMargin?: number;
}

export interface FinancialStatementRecord extends SymbolIdentity {
  readonly year: number;
  readonly quater: number;
  readonly currency?: string;
  readonly netIncome?: number;
  readonly eps?: number;
  readonly assets?: number;
  readonly liabilities?: number;
  readonly equity?: number;
}

export interface KeyStatisticsRecord extends SymbolIdentity {
  readonly avgMarketCap?: number;
  readonly percentageChange1Year?: number;
  readonly volume20Days?: number;
  readonly share?: number;
  readonly FFPERatio?: number;
}

/** Advice on when to buy or sell. */
export interface RealTimeAdvisoryRecord extends SymbolIdentity, AdvisoryRecord {
  readonly title?: string;
  /** "YYYYMMDDHHmmss" in UTC */
  readonly startDate?: string;
  readonly report?: string;
}

/** P/E, P/B and dividend yield in per cent; null where a company makes losses. */
export type ValuationRatios = readonly [
  priceEarnings: number | null,
  priceBook: number | null,
  dividendYield: number | null,
];

/** A company beside the average of its trade. */
export interface SectorRatiosRecord extends SymbolIdentity {
  readonly symbol: ValuationRatios;
  readonly sector: ValuationRatios;
}

/** A research report on the company. */
export interface CompanyReportRecord extends SymbolIdentity {
  /** "YYYYMMDDHHmmss" in UTC */
  readonly date: string;
  readonly title: string;
  readonly url: string;
}
