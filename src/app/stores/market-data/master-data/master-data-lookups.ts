import { inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { UserState } from '@auth/user-state';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { PriceTickMap, PriceTicks } from '../quotes/price-ticks';
import { StockEntity } from '../quotes/stock-entity';
import { StoreScreenerCriteria, fixedIncomeCriteria } from './fixed-income-criteria';
import { MasterDataType, ProcessedMasterData, ResearchCategory } from './master-data-type';
import * as records from './segment-records';
import { generateKey } from '@app/core/formatting/keys';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { SegmentTables } from './segment-tables';

const PLACEHOLDER = 'DEFAULT_DUMMY';

/** Symbols of the overview of the world's markets, by kind and sub-kind. */
export type GlobalMarketSummary = Readonly<Record<number, Readonly<Record<number, readonly StockEntity[]>>>>;

/** Answers what the reference data says of a code. Nothing here changes it. */
export abstract class MasterDataLookups {
  protected readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly priceTicks = inject(PriceTicks);
  protected readonly userState = UserState.getInstance();
  /** The segments as they were received. */
  readonly metaSegments = new SegmentTables();
  protected masterData = emptyMasterData();

  /** Keys of the shares that comply with Islamic law, gathered anew each time: a row asks its stock for `isSharia`. */
  get shariaEnabledSymbolList(): readonly string[] {
    return [...this.exchangeDataStore.stocks()].filter(({ isSharia }) => isSharia).map(({ exgStock }) => exgStock);
  }

  /** Undefined until the back end has named bands. */
  getPriceTickMap(): PriceTickMap | undefined {
    return this.priceTicks.map;
  }

  /** Country names by code; undefined until they are there. */
  getCountryMeta(): Readonly<Record<string, string>> | undefined {
    if (!this.metaSegments.has(MasterDataSegment.Country)) return undefined;
    const countries = this.metaSegments.get(MasterDataSegment.Country);
    return Object.fromEntries(countries.map(({ countryCode, countryName }) => [countryCode, countryName]));
  }

  getRegionMeta(): readonly records.RegionRecord[] {
    return this.metaSegments.get(MasterDataSegment.Region);
  }

  getTimeZoneMeta(): ReadonlyMap<string, records.TimeZoneRecord> {
    return this.metaSegments.indexBy(MasterDataSegment.TimeZone, 'timeZoneId');
  }

  getCurrencyDecimals(currency: string): number | undefined {
    return this.metaSegments.find(MasterDataSegment.Currency, 'currency', currency)?.decimalPlaces;
  }

  /** How many units of the price currency make one of the settlement currency, by both joined by "~". */
  getCurrencyPriceFactorMeta(): ReadonlyMap<string, number> {
    const factors = this.metaSegments.get(MasterDataSegment.CurrencyPriceFactors);
    return new Map(
      factors.map(factor => [generateKey(factor.priceCurrency, factor.settlementCurrency), factor.priceFactor]),
    );
  }

  /** How prices in a currency lead to amounts; undefined for a currency that is its own major one. */
  getPriceFactor(priceCurrency: string): records.PriceFactorRecord | undefined {
    const segment = MasterDataSegment.CurrencyPriceFactors;
    const factor = this.metaSegments.find(segment, 'priceCurrency', priceCurrency);
    // Codes of currencies begin with their country: fils are paid in dinars, whatever else they can be changed into.
    const isHome = ({ settlementCurrency }: records.PriceFactorRecord) =>
      settlementCurrency.startsWith(priceCurrency.slice(0, 2));
    if (!factor || isHome(factor)) return factor;
    return (
      this.metaSegments.get(segment).find(other => other.priceCurrency === priceCurrency && isHome(other)) ?? factor
    );
  }

  getAssetClassDesc(assetClass: AssetClassTypes | number): string {
    return this.describe(MasterDataSegment.AssetClass, assetClass) ?? NO_NUMBER;
  }

  getAssetClassList(): Readonly<Record<number, string>> {
    const classes = this.metaSegments.get(MasterDataSegment.AssetClass);
    return Object.fromEntries(classes.map(({ id, description }) => [id, description]));
  }

  getLevel2Desc(type: number | string): string | undefined {
    return this.describe(MasterDataSegment.Level2Type, type);
  }

  getLevel3Desc(type: number | string): string | undefined {
    return this.describe(MasterDataSegment.Level3Type, type);
  }

  getStrategyDesc(style: number | string): string | undefined {
    return this.describe(MasterDataSegment.InvestmentStrategies, style);
  }

  getGoalsDesc(goal: number | string): string | undefined {
    return this.describe(MasterDataSegment.InvestmentGoals, goal);
  }

  getCorporateActionType(code: number | string): string | undefined {
    return this.describe(MasterDataSegment.CorporateActionTypes, code);
  }

  /** How often dividends of the kind are paid. */
  getDividendPeriod(code: number | string): string | undefined {
    return this.describe(MasterDataSegment.DividendPeriods, code);
  }

  getAnalystGrades(code: number | string): string | undefined {
    return this.describe(MasterDataSegment.AnalystGrades, code);
  }

  getAnalystCompanyName(code: number | string): string | undefined {
    return this.describe(MasterDataSegment.AnalystCompany, code);
  }

  /** Of an indicator that signals and technical views name by its code. */
  getIndicatorName(code: string): string | undefined {
    return this.describe(MasterDataSegment.TechIndicator, code);
  }

  getStoreManagersObj(providerId: string): records.StoreProviderRecord | undefined {
    return this.metaSegments.find(MasterDataSegment.StoreProviders, 'id', providerId);
  }

  getGicsL1Data(code: string): records.IndustryRecord | undefined {
    return this.metaSegments.find(MasterDataSegment.GICSL1, 'code', code);
  }

  getGicsL2Data(code: string): records.IndustryRecord | undefined {
    return this.metaSegments.find(MasterDataSegment.GICSL2, 'code', code);
  }

  /** The sectors by code. */
  getAllGicsL1Data(): Readonly<Record<string, records.IndustryRecord>> {
    return Object.fromEntries(this.metaSegments.indexBy(MasterDataSegment.GICSL1, 'code'));
  }

  getGicsL1List(): readonly records.IndustryRecord[] {
    return this.metaSegments.get(MasterDataSegment.GICSL1);
  }

  getSectors(exchangeCode: string): readonly records.SectorRecord[] {
    const sectors = this.metaSegments.get(MasterDataSegment.Sector);
    return sectors.filter(sector => sector.exchangeCode === exchangeCode);
  }

  getNewsCategories(): readonly records.NewsCategoryRecord[] {
    return this.metaSegments.get(MasterDataSegment.NewsCategory);
  }

  getNewsProviders(): readonly records.NewsProviderRecord[] {
    return this.metaSegments.get(MasterDataSegment.NewsProviderDetails);
  }

  getNewsSources(): readonly records.NewsSourceRecord[] {
    return this.metaSegments.get(MasterDataSegment.NewsSources);
  }

  /** The world's markets, without those of which the customer gets no prices. */
  getGMSData(): GlobalMarketSummary {
    const summary: Record<number, Record<number, StockEntity[]>> = {};
    const { exchangeList } = this.userState;
    const rows = this.metaSegments.get(MasterDataSegment.GlobalMarketSummary);
    for (const { category, subCategory, exchangeCode, symbolCode } of rows) {
      if (!exchangeList.includes(exchangeCode)) continue;
      const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
      ((summary[category] ??= {})[subCategory] ??= []).push(stock);
    }
    return summary;
  }

  /** Also redraws who reads them before they are there, or in another language. */
  getResearchCategoryData(): Readonly<Record<string, ResearchCategory>> {
    this.metaSegments.get(MasterDataSegment.ResearchType);
    return this.getMasterDataByType(MasterDataType.ResearchType);
  }

  /** Criteria of the store's screener for the institution's bonds; undefined when it has none. */
  getDefinedFixedIncomeExchanges(symbols: readonly string[] = []): StoreScreenerCriteria | undefined {
    const { fixedIncomeExchangeList } = this.userState;
    return fixedIncomeExchangeList.length ? fixedIncomeCriteria(fixedIncomeExchangeList, symbols) : undefined;
  }

  getMasterDataByType<Type extends MasterDataType>(type: Type): ProcessedMasterData[Type] {
    return this.masterData[type];
  }

  isPrePostChartDataAvaialbeForExchange(exchangeCode: string): boolean {
    return !!this.metaSegments.find(MasterDataSegment.PrePostChartExchanges, 'exchangeCode', exchangeCode);
  }

  /** A placeholder for an exchange without one, so that callers always get an entity. */
  getMainIndexForExchange(exchangeCode: string): StockEntity {
    const mainIndices = this.masterData[MasterDataType.MainIndexMeta];
    const { feedExchangeCode } = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    return (
      mainIndices[feedExchangeCode] ??
      (mainIndices[exchangeCode] = this.exchangeDataStore.getOrAddStock([PLACEHOLDER, PLACEHOLDER]))
    );
  }

  /** Texts in the language of the segment. */
  private describe(segment: DescribingSegment, code: number | string): string | undefined {
    return this.metaSegments.find(segment, 'id', code)?.description;
  }
}

type DescribingSegment =
  | MasterDataSegment.AssetClass
  | MasterDataSegment.Level2Type
  | MasterDataSegment.Level3Type
  | MasterDataSegment.InvestmentStrategies
  | MasterDataSegment.InvestmentGoals
  | MasterDataSegment.CorporateActionTypes
  | MasterDataSegment.DividendPeriods
  | MasterDataSegment.AnalystGrades
  | MasterDataSegment.AnalystCompany
  | MasterDataSegment.TechIndicator;

export function emptyMasterData(): ProcessedMasterData {
  return {
    [MasterDataType.Index]: {},
    [MasterDataType.MainIndexMeta]: {},
    [MasterDataType.WatchListTickerDefs]: {},
    [MasterDataType.ResearchType]: {},
    [MasterDataType.SubMarket]: {},
  };
}
