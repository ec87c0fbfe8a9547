import { SymbolPair } from '@protocol/price/symbol-key';
import { StockEntity } from '../quotes/stock-entity';
import { SubMarketRecord } from './segment-records';

/** What the store makes of segments beyond looking up codes. */
export enum MasterDataType {
  Index = 'Index',
  MainIndexMeta = 'MainIndexMeta',
  WatchListTickerDefs = 'WatchListTickerDefs',
  ResearchType = 'ResearchType',
  SubMarket = 'SubMarket',
}

export interface ResearchSubCategory {
  readonly id: string;
  readonly longDesc?: string;
}

export interface ResearchCategory extends ResearchSubCategory {
  readonly subCategoryMap: Record<string, ResearchSubCategory>;
}

export interface ProcessedMasterData {
  /** By exchange and symbol. */
  readonly [MasterDataType.Index]: Record<string, Record<string, StockEntity>>;
  /** By exchange. */
  readonly [MasterDataType.MainIndexMeta]: Record<string, StockEntity>;
  /** By watchlist. */
  readonly [MasterDataType.WatchListTickerDefs]: Record<string, SymbolPair[]>;
  /** By category. */
  readonly [MasterDataType.ResearchType]: Record<string, ResearchCategory>;
  /** By exchange and sub-market. */
  readonly [MasterDataType.SubMarket]: Record<string, Record<string, SubMarketRecord>>;
}
