/*
 * Takes segments and ticker definitions that subclasses pass in and spreads them over three
 * places: the raw tables in `metaSegments`, the entities of the exchange store, and the derived
 * maps in `masterData`. A segment is stored first and then given to its processor, if it has one.
 * Ticker definitions skip the tables: they go straight to the entities, and the codes are
 * remembered by exchange so that the next list can show which symbols have gone. Most derived maps
 * are changed in place and grow until `forgetMasterData` replaces them.
 */
import { InstrumentTypeCode } from '@protocol/codes/instruments';
import { OVERNIGHT_EXCHANGE } from '@protocol/codes/market-data';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { SymbolRecord } from '@protocol/price/records';
import { groupByExchange } from './by-exchange';
import { MasterDataLookups, emptyMasterData } from './master-data-lookups';
import { MasterDataType, ProcessedMasterData } from './master-data-type';
import {
  ExchangeRecord,
  IndexRecord,
  MarketSummaryRecord,
  ResearchCategoryRecord,
  ResearchSubCategoryRecord,
  SegmentRecord,
  SubMarketRecord,
  WatchlistTickersRecord,
} from './segment-records';
import { readTickBands } from './tick-bands';
import { addWatchlistTickers } from './watchlist-tickers';

/**
 * Ties each segment to the record type of its processor. All entries are optional: a segment
 * without one is only kept for look-ups.
 */
type Processors = {
  readonly [Segment in MasterDataSegment]?: (records: readonly SegmentRecord<Segment>[]) => void;
};

/** Brings reference data to the entities of exchanges and symbols, and into the forms that look-ups need. */
export abstract class MasterDataModel extends MasterDataLookups {
  /** Symbols that came from ticker definitions, by exchange. */
  private readonly definedTickers = new Map<string, ReadonlySet<string>>();

  private readonly processors: Processors = {
    [MasterDataSegment.Exchange]: records => {
      this.updateExchanges(records);
      // Has to follow the update of the entities, because the list of real markets is filtered by
      // their `isVirtualExg`.
      this.updateExchangeLists();
    },
    [MasterDataSegment.ExchangeFeatures]: records => {
      this.updateExchanges(records);
    },
    [MasterDataSegment.Index]: records => {
      this.updateAndGetIndexMarketData(records);
    },
    [MasterDataSegment.GlobalMarketSummary]: records => {
      this.updateMarketSummary(records);
    },
    [MasterDataSegment.PriceTick]: () => {
      this.updatePriceTicks();
    },
    [MasterDataSegment.PriceTickExchange]: () => {
      this.updatePriceTicks();
    },
    [MasterDataSegment.WatchListTickerDef]: records => {
      this.updateAndPredefinedWatchlistTickerDefinitions(records);
    },
    [MasterDataSegment.WatchListTickerDefEx]: records => {
      this.updateAndPredefinedWatchlistTickerDefinitions(records);
    },
    [MasterDataSegment.ResearchType]: records => {
      this.updateResearchCategories(records);
    },
    [MasterDataSegment.ReportType]: records => {
      this.updateResearchSubCategoriesMap(records);
    },
    [MasterDataSegment.SubMarket]: records => {
      this.updateSubMarkets(records);
    },
  };

  /** Keeps the records for look-ups and hands them to what depends on them. */
  protected applySegment(segment: string, records: readonly object[]): void {
    // Must come before the processor runs: `updatePriceTicks` ignores the records it is called for
    // and reads both of its segments from these tables.
    this.metaSegments.set(segment, records);
    const process = this.processors[segment as MasterDataSegment] as ((records: readonly object[]) => void) | undefined;
    process?.(records);
  }

  protected applyTickers(records: readonly SymbolRecord[]): void {
    for (const record of records) {
      this.exchangeDataStore.getOrAddStock([record.exchangeCode, record.symbolCode]).setReferenceData(record);
    }
    // Only exchanges that occur in the records are compared, so an empty answer, or one about
    // other exchanges, takes no symbols off.
    for (const [exchangeCode, tickers] of groupByExchange(records)) this.updateRemovedTickers(exchangeCode, tickers);
  }

  /** What the entities hold stays; everything that was made of texts goes. */
  protected forgetMasterData(): void {
    this.metaSegments.clear();
    this.masterData = emptyMasterData();
    // With no former definitions to compare with, the first list of an exchange after this removes
    // nothing.
    this.definedTickers.clear();
  }

  /** Exchanges of the user that are real markets, and those in which symbols are searched. */
  protected updateExchangeLists(): void {
    const { exchangeList } = this.userState;
    // An exchange that the store doesn't know yet counts as real, since only a set `isVirtualExg`
    // excludes it.
    const isReal = (code: string) => !this.exchangeDataStore.getExchange(code)?.isVirtualExg;
    this.userState.nonVirtualExchangeList = exchangeList.filter(isReal);
    // The overnight session trades symbols that the day's exchanges list already.
    this.userState.searchableExchangeList = exchangeList.filter(code => code !== OVERNIGHT_EXCHANGE);
  }

  /**
   * Takes symbols off the exchange that are no longer defined. Symbols that came from elsewhere stay, and so do the
   * entities of all others: open screens hold them.
   */
  private updateRemovedTickers(exchangeCode: string, tickers: readonly SymbolRecord[]): void {
    const { stockStore } = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    const defined = new Set(tickers.map(({ symbolCode }) => symbolCode));
    // Goes through the former definitions, not the whole store. If 1010 and 1020 were defined and
    // now only 1010 is, 1020 is deleted; a symbol that a search added was never in the set and
    // isn't looked at. Indices stay even when they were defined as tickers, as they also come with
    // their own segment.
    for (const symbolCode of this.definedTickers.get(exchangeCode) ?? []) {
      const isIndex = stockStore.get(symbolCode)?.instrumentType === Number(InstrumentTypeCode.INDEX);
      if (!defined.has(symbolCode) && !isIndex) stockStore.delete(symbolCode);
    }
    this.definedTickers.set(exchangeCode, defined);
  }

  private updateExchanges(records: readonly ExchangeRecord[]): void {
    for (const record of records) {
      this.exchangeDataStore.getOrAddExchange(record.exchangeCode).setValues(record);
    }
    this.exchangeDataStore.notifyExchangeMetaUpdate();
  }

  private updateAndGetIndexMarketData(records: readonly IndexRecord[]): ProcessedMasterData[MasterDataType.Index] {
    const { Index: indices, MainIndexMeta: mainIndices } = this.masterData;
    for (const record of records) {
      const { exchangeCode, symbolCode, constituentsExchange, isMainIndex } = record;
      const exchange = this.exchangeDataStore.getOrAddExchange(constituentsExchange);
      // Links an exchange to the one under which its index is quoted. For an index of US with
      // constituents from NSDQ, NSDQ gets the feed code US, and `getMainIndexForExchange('NSDQ')`
      // then finds the entry stored under US below.
      if (constituentsExchange !== exchangeCode) exchange.feedExchangeCode = exchangeCode;
      const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
      stock.setReferenceData(record);
      (indices[exchangeCode] ??= {})[symbolCode] = stock;
      // Overwrites a placeholder that a look-up may have left under this code; of several main
      // indices of one exchange the last wins.
      if (isMainIndex === '1') mainIndices[exchangeCode] = stock;
    }
    return indices;
  }

  private updateMarketSummary(records: readonly MarketSummaryRecord[]): void {
    for (const { exchangeCode, symbolCode, gmsDisplayCode, classification } of records) {
      this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).setValues({ gmsDisplayCode, classification });
    }
  }

  /** Every price that is shown may have other decimals now. */
  private updatePriceTicks(): void {
    const { PriceTick, PriceTickExchange } = MasterDataSegment;
    // Either segment may arrive alone, so the map is built from the stored records of both. Using
    // just the new ones would lose the bands of the other.
    this.priceTicks.map = readTickBands([
      ...this.metaSegments.get(PriceTick),
      ...this.metaSegments.get(PriceTickExchange),
    ]);
    for (const stock of this.exchangeDataStore.stocks()) stock.renewDecimals();
  }

  private updateAndPredefinedWatchlistTickerDefinitions(records: readonly WatchlistTickersRecord[]): void {
    const lists = this.masterData[MasterDataType.WatchListTickerDefs];
    // Both watchlist segments add to the same lists, so a later answer extends a list and doesn't
    // replace it. Records without an id are skipped.
    for (const record of records) if (record.id) addWatchlistTickers((lists[record.id] ??= []), record);
  }

  private updateResearchCategories(records: readonly ResearchCategoryRecord[]): void {
    const categories = this.masterData[MasterDataType.ResearchType];
    for (const record of records) {
      // Carries over the sub-categories gathered so far, which would be lost if the record simply
      // replaced the entry.
      categories[record.id] = { ...record, subCategoryMap: categories[record.id]?.subCategoryMap ?? {} };
    }
  }

  private updateResearchSubCategoriesMap(records: readonly ResearchSubCategoryRecord[]): void {
    const categories = this.masterData[MasterDataType.ResearchType];
    for (const record of records) {
      // A sub-category may come before its category. It then creates an entry with only the id,
      // which `updateResearchCategories` completes later.
      const category = (categories[record.companyId] ??= { id: record.companyId, subCategoryMap: {} });
      category.subCategoryMap[record.id] = record;
    }
  }

  private updateSubMarkets(records: readonly SubMarketRecord[]): void {
    const markets: Record<string, Record<string, SubMarketRecord>> = {};
    for (const record of records) (markets[record.exchangeCode] ??= {})[record.marketID] = record;
    // Unlike the other maps this one is replaced as a whole: sub-markets that the new records
    // don't contain are gone, also those of other exchanges.
    this.masterData = { ...this.masterData, [MasterDataType.SubMarket]: markets };
  }
}
