import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioColumn } from './portfolio-columns';

/** A column as the customer has left it. */
export interface KeptColumn {
  readonly id: number;
  readonly width?: number;
}

/** The columns in the customer's order, without those that say nothing of these rows if there are any. */
export function shownColumns(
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

function isOfUse(column: PortfolioColumn, rows: readonly HoldingRow[]): boolean {
  if (column.enableOnlyForOptions) return rows.some(row => !!row.expireDate && !row.isCoveredCallMaster);
  if (column.isCoveredCall) return rows.some(row => row.totalCoveredCallHoldingQty > 0 || !!row.isCoveredCallMaster);
  return !column.isEnableForZyvMargin || rows.some(row => row.dayMarginNotifyLevel > 0);
}
