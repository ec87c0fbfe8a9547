import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioColumn } from './portfolio-columns';

/** A column as the customer has left it. */
export interface KeptColumn {
  readonly id: number;
  readonly width?: number;
}

/** The columns in the customer's order, without those that say nothing of these rows if there are any. */
export function chosenHoldingColumns(
  all: readonly PortfolioColumn[],
  kept: readonly KeptColumn[],
  rows?: readonly HoldingRow[],
): readonly PortfolioColumn[] {
  const byId = new Map(all.map(column => [column.id, column]));
  const chosen = kept.flatMap(({ id, width }) => {
    const column = byId.get(id);
    return column ? [{ ...column, ...(width && { width }) }] : [];
  });
  return (chosen.length ? chosen : all).filter(column => !rows || isOfUse(column, rows));
}

/** Quantity, worth and gain are there longest, then price, percentage, cost, average cost and what is available. */
const importance: readonly number[] = [4, 9, 10, 7, 11, 8, 6, 5];

/**
 * Where a list is too narrow for all columns, those that say the least give way, also to the headers of the others. `taken`
 * pixels are not for them.
 */
export function givingWay(columns: readonly PortfolioColumn[], taken: number): readonly PortfolioColumn[] {
  const rankOf = ({ id }: PortfolioColumn) => (importance.includes(id) ? importance.indexOf(id) : importance.length);
  const ranked = columns.toSorted((one, other) => rankOf(one) - rankOf(other));
  let [least, needed] = [taken, taken];
  const fitsFrom = new Map(
    ranked.map(({ id, width = 0, minWidth = width }) => {
      [least, needed] = [least + minWidth, needed + width];
      return [id, importance.includes(id) ? least : needed];
    }),
  );
  return columns.map(column => ({ ...column, fitsFrom: fitsFrom.get(column.id) }));
}

/** Some columns say something of certain positions alone. */
export function isOfUse(column: PortfolioColumn, rows: readonly HoldingRow[]): boolean {
  if (column.isForBonds) return rows.some(row => row.accruedInterest > 0);
  if (column.enableOnlyForOptions) return rows.some(row => !!row.expireDate && !row.isCoveredCallMaster);
  if (column.isCoveredCall) return rows.some(row => row.totalCoveredCallHoldingQty > 0 || !!row.isCoveredCallMaster);
  return !column.isEnableForZyvMargin || rows.some(row => row.dayMarginNotifyLevel > 0);
}
