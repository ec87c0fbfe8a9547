import { PortfolioAnalysisOption } from '@app/constants/portfolio';
import { TranslationKey } from '@app/core/localization/translations';
import { TradeRow } from '@app/stores/trading/advanced-portfolio/trade-rows';

const { FilterAll, FilterAstCls, FilterExg, FilterSector, FilterSymbol } = PortfolioAnalysisOption;

interface TradeFilter {
  readonly value: PortfolioAnalysisOption;
  readonly label: TranslationKey;
  /** By which the trades are told apart; without one all of them are shown. */
  readonly field?: 'astCls' | 'exchange' | 'sector' | 'symbol';
}

export const tradeFilters: readonly TradeFilter[] = [
  { value: FilterAll, label: 'ALL' },
  { value: FilterSymbol, label: 'SYMBOL', field: 'symbol' },
  { value: FilterSector, label: 'SECTOR', field: 'sector' },
  { value: FilterExg, label: 'EXCHANGE', field: 'exchange' },
  { value: FilterAstCls, label: 'AST_CLS', field: 'astCls' },
];

export function fieldOf(filter: PortfolioAnalysisOption): TradeFilter['field'] {
  return tradeFilters.find(({ value }) => value === filter)?.field;
}

/** What can be chosen of a field: whatever was traded. */
export function tradedValues(trades: readonly TradeRow[], field: TradeFilter['field']): readonly string[] {
  return field ? [...new Set(trades.map(trade => trade[field]))].filter(Boolean).sort() : [];
}
