import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { SymbolIdentity, SymbolRecord } from '@protocol/price/records';
import { TickBand } from '../quotes/price-ticks';

/** A code with its text in the language of the request. */
export interface DescriptionRecord {
  readonly id: string | number;
  readonly description: string;
}

export interface ExchangeRecord {
  readonly exchangeCode: string;
}

export interface IndexRecord extends SymbolRecord {
  readonly constituentsExchange: string;
  /** "1" or "0" */
  readonly isMainIndex: string;
}

/** A symbol in the overview of the world's markets. */
export interface MarketSummaryRecord extends SymbolIdentity {
  readonly category: MarketOverviewTab;
  readonly subCategory: MarketOverviewTab;
  readonly gmsDisplayCode: string;
  readonly classification: number;
}

export interface IndustryRecord {
  readonly code: string;
  readonly section: string;
  readonly shortDesc: string;
  readonly longDesc: string;
}

export interface SectorRecord extends ExchangeRecord, DescriptionRecord {}

export interface SubMarketRecord extends ExchangeRecord {
  readonly marketID: string;
  readonly longDesc: string;
  /** 1 for the one that screens open first. */
  readonly default: number;
}

export interface CountryRecord {
  readonly countryCode: string;
  readonly countryName: string;
}

export interface RegionRecord {
  readonly id: string;
  readonly description: string;
  /** Country codes joined by ",". */
  readonly countryList?: string;
}

export interface CurrencyRecord {
  readonly currency: string;
  readonly decimalPlaces: number;
}

export interface PriceFactorRecord {
  readonly priceCurrency: string;
  readonly settlementCurrency: string;
  readonly priceFactor: number;
}

export interface TimeZoneRecord {
  readonly timeZoneId: string;
  readonly timeZoneCode: string;
  readonly offsetMin: number;
  /** Added in summer, between the two days ("YYYYMMDD", of which the year does not count). Not every zone has one. */
  readonly adjustOffsetMin?: number | null;
  readonly startDate?: string | null;
  readonly endDate?: string | null;
}

export interface TickRecord extends ExchangeRecord, TickBand {
  readonly marketID: string;
}

export interface ResearchCategoryRecord {
  readonly id: string;
  readonly longDesc: string;
}

export interface ResearchSubCategoryRecord extends ResearchCategoryRecord {
  /** Id of the category. */
  readonly companyId: string;
}

export interface NewsSourceRecord {
  readonly id: string;
  readonly description: string;
  readonly longDesc: string;
}

/** Whose news belong to an exchange. */
export interface NewsProviderRecord extends ExchangeRecord {
  readonly provider: string;
  readonly description: string;
}

export interface NewsCategoryRecord extends DescriptionRecord {
  readonly id: string;
  /** "1" for those that are shown until the customer has chosen. */
  readonly defaultCat: string;
}

/** A watchlist that the brokerage offers to everybody. */
export interface DefinedWatchlistRecord extends DescriptionRecord {
  readonly id: string;
  readonly countryCode?: string;
}

export interface WatchlistTickersRecord {
  readonly id: string;
  readonly tickerExchange: string;
  /** Symbols of that exchange and keys of others, joined by ",". */
  readonly tickerList: string;
}

export interface StoreProviderRecord {
  readonly id: string;
  readonly shortDesc: string;
  readonly country: string;
}

/** The records of the segments that have a form of their own; all others describe codes. */
interface SpecialSegmentRecords {
  readonly [MasterDataSegment.Exchange]: ExchangeRecord;
  readonly [MasterDataSegment.ExchangeFeatures]: ExchangeRecord;
  readonly [MasterDataSegment.TickerDef]: SymbolRecord;
  readonly [MasterDataSegment.Index]: IndexRecord;
  readonly [MasterDataSegment.GlobalMarketSummary]: MarketSummaryRecord;
  readonly [MasterDataSegment.GICSL1]: IndustryRecord;
  readonly [MasterDataSegment.GICSL2]: IndustryRecord;
  readonly [MasterDataSegment.Sector]: SectorRecord;
  readonly [MasterDataSegment.SubMarket]: SubMarketRecord;
  readonly [MasterDataSegment.Country]: CountryRecord;
  readonly [MasterDataSegment.Region]: RegionRecord;
  readonly [MasterDataSegment.Currency]: CurrencyRecord;
  readonly [MasterDataSegment.CurrencyPriceFactors]: PriceFactorRecord;
  readonly [MasterDataSegment.TimeZone]: TimeZoneRecord;
  readonly [MasterDataSegment.PriceTick]: TickRecord;
  readonly [MasterDataSegment.PriceTickExchange]: TickRecord;
  readonly [MasterDataSegment.ResearchType]: ResearchCategoryRecord;
  readonly [MasterDataSegment.ReportType]: ResearchSubCategoryRecord;
  readonly [MasterDataSegment.NewsSources]: NewsSourceRecord;
  readonly [MasterDataSegment.NewsCategory]: NewsCategoryRecord;
  readonly [MasterDataSegment.NewsProviderDetails]: NewsProviderRecord;
  readonly [MasterDataSegment.WatchListDef]: DefinedWatchlistRecord;
  readonly [MasterDataSegment.WatchListDefEx]: DefinedWatchlistRecord;
  readonly [MasterDataSegment.WatchListTickerDef]: WatchlistTickersRecord;
  readonly [MasterDataSegment.WatchListTickerDefEx]: WatchlistTickersRecord;
  readonly [MasterDataSegment.StoreProviders]: StoreProviderRecord;
  readonly [MasterDataSegment.PrePostChartExchanges]: ExchangeRecord;
}

export type SegmentRecord<Segment extends MasterDataSegment> = Segment extends keyof SpecialSegmentRecords
  ? SpecialSegmentRecords[Segment]
  : DescriptionRecord;
