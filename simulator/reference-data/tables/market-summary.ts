import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { BilingualRecord } from '../text';

/** Members of `MarketOverviewTab`. */
const tabs = { summary: 0, indices: 1, commodities: 2, currencies: 3, crypto: 4, middleEast: 6, us: 8 } as const;

const INDEX_ASSET_CLASS = 8;
const middleEast = new Set(['KW', 'SA', 'AE', 'QA', 'BH', 'OM']);
const SUMMARY_ROWS = 3;

/** `GMSX`: the world's markets at a glance. The summary repeats the head of each list. */
export function marketSummary(market: Market): BilingualRecord[] {
  const lists: readonly (readonly [category: number, instruments: readonly Instrument[]])[] = [
    [tabs.indices, [...market.instruments.values()].filter(({ assetClass }) => assetClass === INDEX_ASSET_CLASS)],
    [tabs.commodities, market.symbolsOf('ZURAVER')],
    [tabs.currencies, market.symbolsOf('STFX')],
    [tabs.crypto, market.symbolsOf('BINANCE')],
  ];
  return lists.flatMap(([category, instruments]) => [
    ...instruments.slice(0, SUMMARY_ROWS).map(instrument => row(tabs.summary, category, instrument)),
    ...instruments.map(instrument => row(category, subCategory(category, instrument), instrument)),
  ]);
}

function subCategory(category: number, { country }: Instrument): number {
  if (category !== tabs.indices) return category;
  return middleEast.has(country) ? tabs.middleEast : tabs.us;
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
