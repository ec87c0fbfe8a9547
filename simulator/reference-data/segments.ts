/*
 * Maps each segment code to a function that yields its records in one language. Three kinds of
 * source stand behind the codes: fixed tables that are translated once when the module loads,
 * lists built anew from the market on every call, and time zones that follow the clock.
 * `ReferenceData` looks a code up in the system segments first and in the trend segments after
 * that, then calls the source it finds. Only the system segments are walked for versions, so a
 * code moved between the two maps enters or leaves that answer.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import * as assetTypes from './tables/asset-types';
import { corporateActionTypes, dividendPeriods } from './tables/corporate-actions';
import { currencies, priceFactors } from './tables/currencies';
import * as exchangeTables from './tables/exchange-tables';
import { marketSummary } from './tables/market-summary';
import { newsCategories, newsProviders, newsSources } from './tables/news';
import { countries, investmentRegions, issuerCountries, regions } from './tables/places';
import * as research from './tables/research';
import { industryGroups, sectors, sectorsByExchange } from './tables/sectors';
import * as store from './tables/store';
import * as watchlists from './tables/watchlists';
import { symbolRecord } from './symbol-record';
import { BilingualRecord, inLanguage, Language } from './text';

/**
 * Every source takes the same three arguments, so a caller need not know which of them a segment
 * uses. Records come back with their language already chosen.
 */
export type SegmentSource = (market: Market, clock: Clock, language: Language) => readonly BilingualRecord[];

const table = (records: readonly BilingualRecord[]): SegmentSource => {
  // Both languages are prepared up front, because a fixed table needs neither market nor clock.
  // Callers of one language therefore share one array: changing it would change later answers and
  // the version computed from them.
  const byLanguage = {
    EN: records.map(record => inLanguage(record, 'EN')),
    AR: records.map(record => inLanguage(record, 'AR')),
  };
  return (_market, _clock, language) => byLanguage[language];
};
/**
 * The source runs on each call rather than at load, as no market exists yet when this module is
 * evaluated. Its records may hold bilingual texts, which are resolved here.
 */
const fromMarket =
  (source: (market: Market) => readonly BilingualRecord[]): SegmentSource =>
  (market, _clock, language) =>
    source(market).map(record => inLanguage(record, language));

/**
 * `symbolRecord` chooses the language itself, so the result needs no second pass through
 * `inLanguage`.
 */
const indices: SegmentSource = (market, _clock, language) =>
  [...market.instruments.values()]
    .filter(instrument => instrument.assetClass === Number(AssetClassTypes.Index))
    .map(instrument => symbolRecord(instrument, language));

/** Segments that belong to the whole brokerage; `TD` belongs to single exchanges. */
export const systemSegments: Readonly<Record<string, SegmentSource>> = {
  EXG: table(exchangeTables.exchangeRecords),
  EXGFE: table(exchangeTables.exchangeFeatures),
  ID: indices,
  GMSX: fromMarket(marketSummary),
  AST: table(assetTypes.assetClasses),
  ASTX: table(assetTypes.assetClassMapping),
  TCL1: table(assetTypes.levelOneTypes),
  TCL2: table(assetTypes.levelTwoTypes),
  TCL3: table(assetTypes.levelThreeTypes),
  GICSL1: table(sectors),
  GICSL2: table(industryGroups),
  SECT: table(sectorsByExchange(exchangeTables.shareExchangeCodes)),
  SUBM: table(exchangeTables.subMarkets),
  CNT: table(countries),
  RD: table(regions),
  CD: table(currencies),
  CDX: table(priceFactors),
  // The year is the UTC year of the clock passed in, not of the machine, so the summer time dates
  // move on when that clock enters a new year. Both languages get the same records.
  TZD: (_market, clock) => exchangeTables.timeZoneRecords(new Date(clock.now()).getUTCFullYear()),
  TICK: table(exchangeTables.tickBands),
  TICKZ: table([]),
  DCAT: table(research.researchCategories),
  DSCAT: table(research.researchSubCategories),
  IND: table(research.technicalIndicators),
  NEWS_SRC: table(newsSources),
  NPD: table(newsProviders(exchangeTables.shareExchangeCodes)),
  NEWS_CAT: table(newsCategories),
  WLD: table(watchlists.definedWatchlists),
  WLTD: fromMarket(watchlists.definedWatchlistSymbols),
  WLDX: table(watchlists.mixedWatchlists),
  WLTDX: fromMarket(watchlists.mixedWatchlistSymbols),
  RISK: table(store.riskClasses),
  REG: table(investmentRegions),
  STRG_GOAL: table(store.investmentGoals),
  STRG_STYLE: table(store.strategyStyles),
  MGR_PRV: table(store.storeProviders),
  RATING: table(store.bondRatings),
  CMP_TYPE: table(store.issuerTypes),
  ISSUER: table(store.issuers),
  ISUR_CNT: table(issuerCountries),
  CAT: table(corporateActionTypes),
  PRDT: table(dividendPeriods),
  PREPOST: table(exchangeTables.prePostExchanges),
};

/** Segments about analysts, asked for when their screen opens. */
export const trendSegments: Readonly<Record<string, SegmentSource>> = {
  AC: table(research.analystFirms),
  AA: table(research.analystActions),
  AG: table(research.analystGrades),
};
