import { OrderOrExecution, ProfitLossFilter } from '@protocol/codes/reports';
import { ListFilterConstant } from '@app/constants/filters';
import { DaySpan, lastDays } from '@app/widget-framework/shared-controls/day-span';

/** What closed positions are searched by. */
export interface ClosedPositionSearch extends DaySpan {
  readonly selectedPortfolio: string;
  /** Empty texts stand for all symbols. */
  readonly selectedExchangeCode: string;
  readonly selectedSymbolCode: string;
  readonly selectedPLType: ProfitLossFilter;
  readonly selectedOEType: OrderOrExecution;
}

export function firstClosedPositionSearch(now: number): ClosedPositionSearch {
  return {
    ...lastDays(30, now),
    selectedPortfolio: ListFilterConstant.All,
    selectedExchangeCode: '',
    selectedSymbolCode: '',
    selectedPLType: ProfitLossFilter.All,
    selectedOEType: OrderOrExecution.Execution,
  };
}
