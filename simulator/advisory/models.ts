import { AssetClassTypes } from '@protocol/codes/instruments';
import { isShare } from '../content/shares';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';

/** What a portfolio consists of, in per cent; what is missing to 100 is cash. */
export interface Mix {
  readonly weights: Readonly<Record<SymbolKey, number>>;
  readonly benchmark: SymbolKey;
}

export interface Model extends Mix {
  readonly id: string;
  readonly name: string;
  /** "ALL" for all countries. */
  readonly country: string;
  /** "0" for all sectors. */
  readonly sector: string;
}

export const BENCHMARK = 'US~SPX5';
const EXCHANGES = ['NSDQ', 'NYSE'];
const MODELS = [
  { id: 'M1', name: 'Global balanced', country: 'ALL', sector: '0', cash: 5, shares: 4, funds: 6 },
  { id: 'M2', name: 'American growth', country: 'US', sector: '0', cash: 2, shares: 10, funds: 0 },
  { id: 'M3', name: 'Technology leaders', country: 'US', sector: '45', cash: 3, shares: 6, funds: 0 },
  { id: 'M4', name: 'Health and care', country: 'US', sector: '35', cash: 4, shares: 6, funds: 0 },
  { id: 'M5', name: 'Calm income', country: 'ALL', sector: '0', cash: 5, shares: 2, funds: 8 },
  { id: 'M6', name: 'Banks and insurers', country: 'US', sector: '40', cash: 3, shares: 6, funds: 0 },
] as const;

/** Ready-made portfolios of what is traded most. */
export function modelPortfolios(market: Market): readonly Model[] {
  const busiest = busiestOf(market);
  const funds = busiest.filter(({ assetClass }) => assetClass === Number(AssetClassTypes.ETF));
  return MODELS.map(({ cash, shares: count, funds: fundCount, ...model }) => {
    const fitting = busiest.filter(
      share => isShare(share) && (model.sector === '0' || share.sectorCode === model.sector),
    );
    const members = [...fitting.slice(0, count), ...funds.slice(0, fundCount)];
    return { ...model, benchmark: BENCHMARK, weights: spread(members, 100 - cash) };
  });
}

/** The heavier the earlier: 100 in all, in whole per cent. */
export function spread(members: readonly Instrument[], total: number): Readonly<Record<SymbolKey, number>> {
  const parts = members.map((_, index) => members.length - index);
  const sum = parts.reduce((all, part) => all + part, 0);
  const weights = parts.map(part => Math.floor((part / sum) * total));
  const rest = total - weights.reduce((all, weight) => all + weight, 0);
  return Object.fromEntries(members.map(({ key }, index) => [key, (weights[index] ?? 0) + (index === 0 ? rest : 0)]));
}

/** Not by the volume of the last weeks: a portfolio would consist of other shares every week. */
export function busiestOf(market: Market): readonly Instrument[] {
  return EXCHANGES.flatMap(code => market.symbolsOf(code)).toSorted(
    (one, other) => market.usualVolume(other.key) - market.usualVolume(one.key),
  );
}
