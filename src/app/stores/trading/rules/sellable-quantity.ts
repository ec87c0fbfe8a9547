import { HoldingFields } from '../holdings/holding-fields';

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
