/*
 * Describes the grid columns for the executions of an order, in full and in a shorter choice for
 * phones. A row is the execution widened by values of its order, because the texts need the
 * exchange that the order was placed on. The date column writes one value twice: in the cell by
 * the exchange of the page's clock, in the tooltip by that of the order.
 */
import { ExecutionRecord } from '@protocol/trade/history-records';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { StatusCellStyleHelper } from '@app/widget-framework/cells/status-cell-style-helper';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { code, dateTime, money, price, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/** An execution with what its texts need of the order. */
export interface ExecutionRow extends ExecutionRecord {
  /**
   * Read by marketTime for the tooltip of the date.
   */
  readonly exchangeCode: string;
  readonly currency: string | undefined;
  readonly stockEntity: StockEntity | null | undefined;
}

interface ExecutionCell extends Cell {
  readonly value?: string;
  readonly data?: ExecutionRow;
}

/** By the clock of the page, which the list of orders goes by; the order itself names the one of its market. */
function pageTime({ value = '', context }: ExecutionCell): string {
  // Without the service the cell stays empty instead of failing.
  const clock = serviceOf({ context }, PageClock);
  return clock?.writeTime(value, clock.exchangeCode) ?? '';
}

function marketTime({ value = '', data, context }: ExecutionCell): string {
  return serviceOf({ context }, PageClock)?.writeTime(value, data?.exchangeCode ?? '') ?? '';
}

export const executionColumns: readonly GridColumn<ExecutionRow>[] = [
  dateTime('transactionTime', 'DATE', {
    width: 150,
    initialSort: 'desc',
    valueFormatter: pageTime,
    tooltipValueGetter: marketTime,
  }),
  text('transactionId', 'TRANSACTION_ID', { width: 96, cellClass: 'sym' }),
  code('orderStatus', LocalizationKeyPrefix.OrderStatus, 'STATUS', {
    width: 100,
    cellClass: 'status',
    cellStyle: StatusCellStyleHelper.orderStatusStyle,
  }),
  price('lastPrice', 'LAST_PRICE', { width: 72 }),
  quantity('lastShare', 'FILLED_QTY', { width: 66 }),
  money('commission', 'COMMISSION', { width: 80 }),
];

/**
 * These are the columns' text keys, not their fields. A key that is changed in the full list has
 * to change here too, or the column vanishes from phones without an error.
 */
const shownOnPhones: ReadonlySet<string | undefined> = new Set(['DATE', 'LAST_PRICE', 'FILLED_QTY']);

/**
 * Filtering keeps the order of the full list and shares its column objects, so widths and
 * formatters hold for both.
 */
export const phoneExecutionColumns = executionColumns.filter(({ lanKey }) => shownOnPhones.has(lanKey));
