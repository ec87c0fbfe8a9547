import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { groupBy } from '@app/core/collections/group-by';
import { TranslationKey } from '@app/core/localization/translations';
import { TradeRow } from '@app/stores/trading/advanced-portfolio/trade-rows';
import { ShownInstrument } from './shown-instruments';

const { FilterAll, FilterAstCls, FilterExg, FilterSector, FilterSymbol } = PortfolioAnalysisOption;

interface DescribedTrade extends TradeRow, ShownInstrument {
  /** It has closed a position, or a part of one. */
  readonly isClosed: boolean;
}

/** Under `title` all trades of an instrument stand together. */
export type ShownTrade = DescribedTrade & { readonly title: string };

interface TradeFilter {
  readonly value: PortfolioAnalysisOption;
  readonly label: TranslationKey;
  /** By which the trades are told apart; without one all of them are shown. */
  readonly field?: 'astCls' | 'exchange' | 'sector' | 'title';
}

export const tradeFilters: readonly TradeFilter[] = [
  { value: FilterAll, label: 'ALL' },
  { value: FilterSymbol, label: 'SYMBOL', field: 'title' },
  { value: FilterSector, label: 'SECTOR', field: 'sector' },
  { value: FilterExg, label: 'EXCHANGE', field: 'exchange' },
  { value: FilterAstCls, label: 'AST_CLS', field: 'astCls' },
];

export function fieldOf(filter: PortfolioAnalysisOption): TradeFilter['field'] {
  return tradeFilters.find(({ value }) => value === filter)?.field;
}

/** What can be chosen of a field: whatever was traded. */
export function tradedValues(trades: readonly ShownTrade[], field: TradeFilter['field']): readonly string[] {
  return field ? [...new Set(trades.map(trade => trade[field]))].filter(Boolean).sort() : [];
}

/** A company that is listed twice has two instruments: their names tell them apart. */
export function withTitles(trades: readonly DescribedTrade[]): readonly ShownTrade[] {
  const alike = groupBy(trades, ({ description }) => description);
  return trades.map(trade => {
    const { description, name } = trade;
    const isShared = alike.get(description)?.some(other => other.name !== name);
    return { ...trade, title: isShared ? `${description} ${name}` : description };
  });
}
