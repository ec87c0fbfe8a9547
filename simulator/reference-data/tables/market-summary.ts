/*
 * Builds the overview of world markets from four lists of instruments: indices, commodities,
 * currencies and crypto. Each list is written twice, first its head under the summary tab and then
 * in full under its own tab. The records are made anew from the market at each call, and their
 * texts stay bilingual until the caller translates them.
 */
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { BilingualRecord } from '../text';

/**
 * Decides both the tab of an index and the region of every row; a country outside the set counts
 * as US and `NAM`.
 */
const middleEast = new Set(['KW', 'SA', 'AE', 'QA', 'BH', 'OM']);
const SUMMARY_ROWS = 3;

/** `GMSX`: the world's markets at a glance. The summary repeats the head of each list. */
export function marketSummary(market: Market): BilingualRecord[] {
  const lists: readonly (readonly [category: MarketOverviewTab, instruments: readonly Instrument[]])[] = [
    [
      MarketOverviewTab.Indices,
      [...market.instruments.values()].filter(({ assetClass }) => assetClass === Number(AssetClassTypes.Index)),
    ],
    [MarketOverviewTab.Commodities, market.symbolsOf('ZURAVER')],
    [MarketOverviewTab.Currencies, market.symbolsOf('STFX')],
    [MarketOverviewTab.Crypto, market.symbolsOf('BINANCE')],
  ];
  // A list of five gives eight rows, three for the summary and five of its own; a list of two
  // gives four. In summary rows the sub-category names the list that the instrument came from.
  return lists.flatMap(([category, instruments]) => [
    ...instruments.slice(0, SUMMARY_ROWS).map(instrument => row(MarketOverviewTab.Summary, category, instrument)),
    ...instruments.map(instrument => row(category, subCategory(category, instrument), instrument)),
  ]);
}

function subCategory(category: MarketOverviewTab, { country }: Instrument): number {
  // Only indices are split by place. The other lists repeat their category as the sub-category.
  if (category !== MarketOverviewTab.Indices) return category;
  return middleEast.has(country) ? MarketOverviewTab.MiddleEast : MarketOverviewTab.US;
}

function row(category: number, subCategoryId: number, instrument: Instrument): BilingualRecord {
  return {
    category,
    subCategory: subCategoryId,
    region: middleEast.has(instrument.country) ? 'MENA' : 'NAM',
    exchangeCode: instrument.exchangeCode,
    symbolCode: instrument.symbolCode,
    gmsDisplayCode: instrument.shortDesc,
    classification: category,
  };
}
