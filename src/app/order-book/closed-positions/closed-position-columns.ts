import { GridDisplayMode } from '@app/constants/grids';
import { ClosedPositionRecord } from '@protocol/trade/history-records';
import { dateTime, money, moneyWithCurrency, percent, price, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { TradedRow } from '@app/widget-framework/widget/traded-rows';

export interface ClosedPositionRow extends TradedRow<ClosedPositionRecord> {
  readonly description: string;
}

const { ClosedPositionsDescription, ClosedPositionsSymbolExchangeCode } = GridDisplayMode;
const symbolCell = (mode: GridDisplayMode) => ({ cellRenderer: 'symbol', cellRendererParams: { mode } });

/** A phone has room for the symbol, the quantity and the results, each in its currency. `decimals` are those of amounts. */
export function closedPositionColumns(
  decimals: number | undefined,
  isPhone: boolean,
): readonly GridColumn<ClosedPositionRow>[] {
  const result = { width: 104, decimals, isColoured: true };
  return [
    dateTime('transactionDateTime', 'CLOSING_DATE', { width: 84, initialSort: 'desc', fitsFrom: 500 }),
    text('symbol', 'SYMBOL', {
      width: 130,
      cellClass: 'has-two-lines',
      ...symbolCell(ClosedPositionsSymbolExchangeCode),
    }),
    text('description', 'COMPANY', { width: 150, ...symbolCell(ClosedPositionsDescription), fitsFrom: 900 }),
    quantity('qty', 'QUANTITY', { width: 72, minWidth: 46, fitsFrom: 330 }),
    price('avgCost', 'WEIGHTED_AV_COST', { width: 84, fitsFrom: 700 }),
    price('orderPrice', 'CLOSING_PRICE', { width: 84, fitsFrom: 500 }),
    money('netAverageCost', 'WA_COST', { width: 104, decimals, fitsFrom: 800 }),
    money('netOrdVal', 'NET_CLOSING_VALUE', { width: 104, decimals, fitsFrom: 600 }),
    isPhone
      ? moneyWithCurrency('realProfOrLoss', 'REALIZED_PL', { ...result, cellClass: 'num has-two-lines' })
      : money('realProfOrLoss', 'REALIZED_PL', result),
    percent('realProfOrLossPerc', 'REALIZED_PL_PER', { width: 88, isColoured: true }),
    text('currency', 'CURRENCY', { width: 64, fitsFrom: 500 }),
  ];
}
