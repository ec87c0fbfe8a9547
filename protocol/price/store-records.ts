import { SymbolIdentity } from './records';

/** A bond's profile. `date` of its lines is in minutes since 1970. */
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
