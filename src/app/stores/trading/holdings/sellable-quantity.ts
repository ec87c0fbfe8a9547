import { sumOf } from '../money/amounts';
import { HoldingFields } from './holding-fields';

export interface SaleConditions {
  /** The order closes what was bought today. */
  readonly dayOrder?: boolean;
  /** The exchange keeps what settles today, tomorrow and later apart. */
  readonly splitHoldings?: boolean;
  readonly dayOrderInSplit?: boolean;
  /** The order sells what settles tomorrow. */
  readonly tPlusOneOrder?: boolean;
}

/** What can be sold of a position now. */
export function sellableQuantity(holding: HoldingFields | null | undefined, conditions: SaleConditions): number {
  if (!holding) return 0;
  const { qty, netDayHolding, sellPending, pledgedQty, tPlusOneNetHoldings } = holding;
  if (!conditions.splitHoldings) {
    return conditions.dayOrder ? netDayHolding - sellPending : qty - netDayHolding - sellPending - pledgedQty;
  }
  if (conditions.dayOrderInSplit) return netDayHolding - holding.daySellPending;
  return conditions.tPlusOneOrder
    ? tPlusOneNetHoldings - holding.tPlusOneSellPendings - holding.tPlusOnePendingHoldings
    : qty - netDayHolding - holding.tPlusPendingHoldings - sellPending - pledgedQty - tPlusOneNetHoldings;
}

/**
 * What of a long position new orders can sell, exercise or stand behind. Not every brokerage tells it, and those that do
 * may count what covers calls. What was bought within the day is closed by orders of its own: what else is on sale, or
 * covers calls, is none of it.
 */
export function freeQuantity(holding: HoldingFields | null | undefined, dayOrder = false): number {
  if (!holding) return 0;
  if (dayOrder) return Math.max(sumOf([holding.netDayHolding, -(holding.daySellPending || 0)]), 0);
  const { qty, sellPending, totalCoveredCallHoldingQty: covering, pendingOptionExerciseContracts: exercised } = holding;
  const told = holding.availableQtyForSell;
  const unsold = told === undefined ? sellableQuantity(holding, {}) : qty - sellPending;
  const free = sumOf([unsold, -(covering || 0), -(exercised || 0)]);
  return Math.max(Math.min(free, told ?? free), 0);
}

/** What of a short position new orders can still buy back. */
export function owedQuantity(holding: Pick<HoldingFields, 'buyPending' | 'qty'> | null | undefined): number {
  return holding ? Math.max(sumOf([Math.abs(holding.qty), -(holding.buyPending || 0)]), 0) : 0;
}
