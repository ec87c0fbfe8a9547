import { AnalystRating, TrendStrength } from '@protocol/codes/research';
import { DayValueRecord, SymbolIdentity } from './records';

/** When to buy or sell at which prices. Those are quoted like the symbol itself. */
export interface AdvisoryRecord {
  readonly action?: 'BUY' | 'SELL';
  readonly entryPrice?: number;
  readonly takeProfit?: number;
  readonly stopLoss?: number;
}

/** A research report of `RESEARCH`. Those of category "5" are advisories. */
export interface ResearchRecord extends AdvisoryRecord {
  readonly url: string;
  readonly title: string;
  readonly imgURL?: string;
  readonly displaySymbol?: string;
  readonly type?: string;
  readonly cat?: string;
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly availableInPortfolio?: boolean;
  /** "YYYYMMDDHHmmss" in UTC */
  readonly date?: string;
}

export interface TopStockRecord extends SymbolIdentity {
  readonly value: number;
}

/** Section `TOPSTOCKS`; gainers, losers, dividend yields and upside are fractions. */
export interface TopStocksSection {
  readonly topGainers: readonly TopStockRecord[];
  readonly topLosers: readonly TopStockRecord[];
  readonly topPERatio: readonly TopStockRecord[];
  readonly topPBRatio: readonly TopStockRecord[];
  readonly topDivendYield: readonly TopStockRecord[];
  readonly topUpsidePotential: readonly TopStockRecord[];
  readonly topActiveByVolume: readonly TopStockRecord[];
  readonly topActiveByTurnover: readonly TopStockRecord[];
}

/** Indicators are joined by commas; where none says so, the list may be missing. */
export interface SignalRecord extends TopStockRecord {
  readonly buyIndicatorsLastSession?: string;
  readonly sellIndicatorsLastSession?: string;
  readonly buyIndicatorsPrevSession?: string;
  readonly sellIndicatorsPrevSession?: string;
}

export interface SignalsSection {
  readonly recentDailyBullishSignals: readonly SignalRecord[];
  readonly recentDailyBearishSignals: readonly SignalRecord[];
  readonly recentHourlyBullishSignals: readonly SignalRecord[];
  readonly recentHourlyBearishSignals: readonly SignalRecord[];
  readonly totalSignalCount: number;
}

/** Ratios of the portfolio and of its exchange; yields are fractions. */
export interface HoldingRatiosSection {
  readonly portfolioPER: number;
  readonly portfolioPBR: number;
  readonly portfolioDY: number;
  readonly exchangePER: number;
  readonly exchangePBR: number;
  readonly exchangeDY: number;
}

export interface IndexPerformanceSection {
  readonly INDEX_PER?: { readonly indexRatio: number; readonly startingDate: string; readonly endDate: string };
  readonly INDEX_PER_HIST?: readonly DayValueRecord[];
}

export interface AnalystViewRecord {
  /** Missing without analysts. */
  readonly consensus?: AnalystRating;
  readonly analystCount: number;
  readonly consensusLastUpdated?: string;
  readonly averageRecommendation?: number;
  readonly concensusDisplay?: number;
}

export interface StockRecommendationRecord {
  readonly strongBuyRecommendations: number;
  readonly buy: number;
  readonly holdings: number;
  readonly sell: number;
  readonly strongSellRecommendations: number;
}

export interface PriceTargetRecord {
  readonly lastUpdatedDate?: string;
  readonly low: number;
  readonly average: number;
  readonly high: number;
}

export interface TechnicalIndicatorsRecord {
  readonly score: readonly { readonly score: TrendStrength; readonly scoreStatement: string }[];
  readonly indicators: readonly {
    readonly name: string;
    readonly value: number;
    readonly action: 'BUY' | 'SELL' | 'NEUTRAL';
  }[];
}

/** Percentages are fractions. Of a company that is hardly written about there are only the counts. */
export interface NewsSentimentRecord {
  readonly buzz?: number;
  /** Shown as it comes. */
  readonly buzzWeeklyAverage?: number;
  readonly buzzArticleLastWeek?: number;
  readonly companyNewsScore?: number;
  readonly newsSentimentBearishPercent?: number;
  readonly newsSentimentBulishPersent?: number;
  readonly sectorAverageBulishPersent?: number;
  readonly sectorCode?: string;
  readonly oneMonthCount?: number;
  readonly threeMonthCount?: number;
  readonly isFHDataAvailable?: boolean | number;
}

/** Averages and limits are those of the trade; losses count in neither. */
export interface FinancialRatioRecord {
  readonly ratio: string;
  /** Below 0 for the price of a company that makes losses. */
  readonly value: number;
  readonly averageValue: number;
  readonly absoluteMinLimit: number;
  readonly absoluteMaxLimit: number;
  /** The company has a bar beside the average; also where this is left out. */
  readonly drawChart?: boolean;
}

/** Section `OVERVIEW` of a company. */
export interface CompanyOverviewRecord {
  readonly name: string;
  readonly country?: string;
  readonly description?: string;
  readonly gicsl1?: string;
  readonly gicsl2?: string;
  readonly isin?: string;
  readonly logoUrl?: string;
  readonly shareOutstanding?: number;
  readonly cusip?: string;
  readonly sedol?: string;
  /** "YYYYMMDD", empty where nobody knows it. */
  readonly ipoDate?: string;
  readonly financialYearEnd?: number;
  readonly employeeTotal?: number;
  readonly webURL?: string;
}

/** How a company did beside its peers, in per cent. */
export interface PeerTrendRecord extends SymbolIdentity {
  readonly name: string;
  readonly week: number;
  readonly month: number;
  readonly year: number;
}

/** A company of the same trade, with the quartiles of each ratio among all of them. */
export interface AnalystPeerRecord extends SymbolIdentity {
  readonly name?: string;
  /** An `AnalystRating`; empty without analysts. */
  readonly consensus?: AnalystRating | string;
  /** A `TrendStrength`. */
  readonly score?: TrendStrength | string;
  /** Below 0 for a company that makes losses. */
  readonly PERatio?: number;
  readonly averagePER?: number;
  readonly perQ1?: number;
  readonly perQ2?: number;
  readonly PBRatio?: number;
  readonly averagePBR?: number;
  readonly pbrQ1?: number;
  readonly pbrQ2?: number;
  readonly DY?: number;
  readonly averageDY?: number;
  readonly dyQ1?: number;
  readonly dyQ2?: number;
}

/** Both are fractions. `date` is a day number. */
export interface NewsSentimentDayRecord {
  readonly date: number;
  readonly company: number;
  readonly sector: number;
  readonly buzz: number;
  readonly stories: number;
}

/** Sections of what analysts, news and indicators say of a company, by the category that asks for them. */
export interface AnalystSections {
  readonly ANALYST_VIEW?: AnalystViewRecord;
  readonly LSR?: StockRecommendationRecord;
  readonly PT?: PriceTargetRecord;
  readonly TECH?: TechnicalIndicatorsRecord;
  readonly NEWS_SENTIMENT?: NewsSentimentRecord;
  readonly NEWS_SENTIMENT_HISTORY?: readonly NewsSentimentDayRecord[];
  readonly PEERS?: readonly AnalystPeerRecord[];
  readonly FR_VAL?: readonly FinancialRatioRecord[];
  readonly FR_PROF?: readonly FinancialRatioRecord[];
  readonly FR_FINSTRENGTH?: readonly FinancialRatioRecord[];
  readonly FR_LIQ?: readonly FinancialRatioRecord[];
  readonly FR_EFFI?: readonly FinancialRatioRecord[];
  readonly FR_GROW?: readonly FinancialRatioRecord[];
  readonly frGrowthFooter?: readonly { readonly companyCount: number }[];
}

/** How a trading strategy would have done. */
export interface StrategyResultRecord {
  readonly trades?: number;
  readonly wins?: number;
  readonly losses?: number;
  readonly commission?: number;
  readonly grossPercentage?: number;
  readonly netPercentage?: number;
}
