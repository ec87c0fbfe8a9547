/*
 * Defines the grid columns for the three kinds of history. All three share one row type, so the
 * same column helpers and the same grid serve each of them, and settings used more than once stand
 * in constants ahead of the lists.
 */
import { ExecutionRecord, TransactionRecord } from '@protocol/trade/history-records';
import { OrderRecord } from '@protocol/trade/records';
import {
  dateTime,
  money,
  moneyWithCurrency,
  price,
  quantity,
  side,
  symbol,
  text,
} from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { TradedRow } from '@app/widget-framework/widget/traded-rows';

/**
 * Each field is optional, because a record is of one kind and lacks what only the others have.
 * Code that reads a row has to reckon with undefined.
 */
export type HistoryRecord = Partial<ExecutionRecord> & Partial<OrderRecord> & Partial<TransactionRecord>;
export type HistoryRow = TradedRow<HistoryRecord>;
type HistoryColumns = readonly GridColumn<HistoryRow>[];

/**
 * Each list opens with its date column, sorted so that the latest entry comes first. `as const`
 * keeps 'desc' a literal type instead of any string.
 */
const day = { width: 84, initialSort: 'desc' } as const;
const sideWidth = { width: 88, minWidth: 58, cellClass: 'has-two-lines' };
const number = { width: 110, cellClass: 'sym', fitsFrom: 500 };

/** Accounts in several currencies stand in one list. */
const amount = { width: 140, minWidth: 84, cellClass: 'num has-two-lines' } as const;

/**
 * `displaySymbol` and `averagePrice` are those that `HistoricalDataComponent` puts on the row. The
 * five columns without `fitsFrom` have widths of 84 + 104 + 88 + 64 + 70 = 410, all nine together
 * 772.
 */
const oldFilledOrders: HistoryColumns = [
  dateTime('orderDate', 'DATE', day),
  text('clientOrderId', 'ORDER_NO', number),
  symbol('displaySymbol', 'SYMBOL', { width: 104, minWidth: 84, cellClass: 'strong sym has-two-lines' }),
  side('side', 'SIDE', sideWidth),
  quantity('filledQty', 'QUANTITY', { width: 64, minWidth: 46 }),
  price('averagePrice', 'PRICE', { width: 70, minWidth: 46 }),
  money('filledValue', 'VALUE', { width: 104, fitsFrom: 500 }),
  money('commission', 'COMMISSION', { width: 84, fitsFrom: 600 }),
  text('currency', 'CURRENCY', { width: 64, fitsFrom: 500 }),
];

/**
 * Here quantity and price are those of the single execution, `lastShare` and `lastPrice`, not the
 * filled quantity and average price of the order.
 */
const oldExecutedTrade: HistoryColumns = [
  dateTime('transactionTime', 'DATE', day),
  text('transactionId', 'TRANSACTION_ID', number),
  symbol('displaySymbol', 'SYMBOL', { width: 104, minWidth: 84, cellClass: 'strong sym has-two-lines' }),
  side('side', 'SIDE', sideWidth),
  quantity('lastShare', 'QUANTITY', { width: 64, minWidth: 46 }),
  price('lastPrice', 'PRICE', { width: 70, minWidth: 46 }),
  money('commission', 'COMMISSION', { width: 84, fitsFrom: 500 }),
  text('currency', 'CURRENCY', { width: 64, fitsFrom: 500 }),
];

/**
 * Movements of cash have no symbol or side. The currency stands with each amount, so it needs no
 * column of its own as in the other two lists.
 */
const oldTrxHistory: HistoryColumns = [
  dateTime('transactionTime', 'DATE', day),
  text('description', 'DESCRIPTION', { width: 160, minWidth: 110, cellClass: 'has-two-lines' }),
  moneyWithCurrency('amount', 'AMOUNT', { ...amount, isColoured: true }),
  moneyWithCurrency('balance', 'BALANCE', { ...amount, fitsFrom: 500 }),
  text('cashAccountNumber', 'CASH_ACCOUNT', number),
];

export const historicalData = { oldFilledOrders, oldExecutedTrade, oldTrxHistory } as const;
