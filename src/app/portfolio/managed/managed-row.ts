import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { wealthKind } from '@app/stores/trading/holdings/wealth-valuation';
import { percentageOf, sumOf } from '@app/stores/trading/money/amounts';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';

/** A position in a managed product, with what only these have. */
export interface ManagedRow extends HoldingRow {
  readonly stockObject: StockEntity | undefined;
  readonly isin: string | undefined;
  /** Of a bond its face value. */
  readonly investmentAmount: number;
  readonly wealthQuantity: number;
  /** With what the product has paid out, in per cent of what was paid for it. */
  readonly wealthTotalReturn: number;
}

export function managedRow(row: HoldingRow): ManagedRow {
  const { stockObject, investmentAmount, wealthQuantity, isin = stockObject?.isin } = row.holding;
  const wealthTotalReturn = totalReturnOf(row);
  return { ...row, stockObject, isin, investmentAmount, wealthQuantity, wealthTotalReturn };
}

/** Funds and strategies change with what the back end tells, everything else with its price. */
function totalReturnOf({ holding, gainLoss, costValue }: HoldingRow): number {
  if (wealthKind(holding) === 'investment') return holding.wealthTotalReturn;
  return percentageOf(sumOf([gainLoss, holding.cashDividends]), costValue);
}
