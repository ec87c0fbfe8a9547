import { ITooltipParams, ValueFormatterParams, ValueGetterParams } from 'ag-grid-community';
import { isPurchase } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { writeDate } from '@app/core/formatting/date-pattern';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { isMissing, isZero } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput, formatNumber, getNumberOfDecimalPlaces } from '@app/core/formatting/number-text';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK } from '@app/core/platform/browser';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { StatusCellStyleHelper } from '@app/widget-framework/cells/status-cell-style-helper';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridContext } from '@app/widget-framework/grid/grid-owner';

/** What cells read of an order. */
export interface OrderRow extends Pick<OrderEntity, ShownField> {
  readonly stockEntity?: Pick<StockEntity, 'decimalPlaces'> | null;
}

export type OrderColumn = GridColumn<OrderRow>;

type ShownField =
  | 'averagePrice'
  | 'clientOrderId'
  | 'commission'
  | 'currency'
  | 'displaySymbol'
  | 'exchangeCode'
  | 'filledQty'
  | 'formatedTrailStopEstimatedPrice'
  | 'formatedTrailValue'
  | 'netOrderValue'
  | 'orderDate'
  | 'orderPrice'
  | 'orderQuantity'
  | 'orderStatus'
  | 'orderType'
  | 'orderVal'
  | 'responseText'
  | 'securityAccountNumber'
  | 'side'
  | 'stampDuty'
  | 'stopPrice'
  | 'tifType';
type Cell = Pick<ValueFormatterParams<OrderRow, unknown, GridContext>, 'data' | 'value'>;

const SHORT_TIF = 'TIF_SHORT_';
const STATUS_WIDTH = 112;
const LEAST_STATUS_WIDTH = 100;
const QUANTITY_WIDTH = 68;
/** Pixels of a digit or comma, on average. */
const CHARACTER_WIDTH = 6.2;
const CELL_PADDING = 18;
const SHORT_DAY = 'DD-MM-YY';
const DAY = 'DD-MM-YYYY';
const TIME = 'HH:mm:ss';

const isGiven = (value: unknown) => !isMissing(value) && !isZero(value as NumberInput);
const isEmptyCell = ({ value }: { readonly value?: unknown }) => !isGiven(value);
const number: OrderColumn = { headerClass: 'num', cellClass: 'num', cellClassRules: { muted: isEmptyCell } };

/** What a narrow cell doesn't show whole; a tooltip that repeats the cell is in the way. */
function cutText({ value, column }: Pick<ITooltipParams<OrderRow>, 'value' | 'column'>): string | undefined {
  const text = String(value);
  const room = column && 'getActualWidth' in column ? column.getActualWidth() - CELL_PADDING : Infinity;
  return text.length * CHARACTER_WIDTH > room ? text : undefined;
}

/** The text of a code: cells are sorted by what the user reads. */
function textOf(field: ShownField, ...prefixes: readonly string[]): OrderColumn {
  return {
    colId: field,
    tooltipValueGetter: cutText,
    valueGetter: ({ data, context }: ValueGetterParams<OrderRow>) => {
      const { baseGridComponent } = context as GridContext;
      const texts = baseGridComponent?.injector.get(LocalizationService).language;
      const suffix = getLocalizationKeySuffix(data?.[field]);
      return prefixes.map(prefix => texts?.[prefix + suffix]).find(Boolean) ?? NO_NUMBER;
    },
  };
}

/** Fractions of a share show all their digits. */
export function quantityText(value: NumberInput): string {
  return formatNumber(value, getNumberOfDecimalPlaces(value));
}

function quantity({ value }: Cell): string {
  return quantityText(value as NumberInput);
}

/** In the unit and with the decimals in which the exchange quotes; a market order has no price. */
function price(cell: Cell): string {
  const decimals = cell.data?.stockEntity?.decimalPlaces ?? -1;
  const value = cell.value as NumberInput;
  return isEmptyCell(cell) ? NO_NUMBER : formatNumber(value, decimals < 0 ? getNumberOfDecimalPlaces(value) : decimals);
}

function amount({ data, value, context }: ValueFormatterParams<OrderRow, unknown, GridContext>): string {
  const currencies = context.baseGridComponent?.injector.get(PriceHelperService);
  return formatNumber(value as NumberInput, currencies?.getDecimalPlacesFromCurrency(data?.currency ?? '') ?? 2);
}

type TimeCell = Pick<ITooltipParams<OrderRow, unknown, GridContext>, 'data' | 'value' | 'context'>;

/** On the clocks of the exchange. */
function exchangeTime({ data, context }: TimeCell, utcTime: unknown, format: string): string {
  const times = context.baseGridComponent?.injector.get(PriceHelperService);
  return times && typeof utcTime === 'string' ? times.formatDateByExchange(utcTime, format, data?.exchangeCode) : '';
}

/** An order of another day shows that day. */
function orderTime(cell: TimeCell): string {
  const { value, context } = cell;
  if (isMissing(value)) return NO_NUMBER;
  const now = context.baseGridComponent?.injector.get(CLOCK).now() ?? 0;
  const isToday = exchangeTime(cell, value, DAY) === exchangeTime(cell, writeDate(now, 'YYYYMMDDHHmmss'), DAY);
  return exchangeTime(cell, value, isToday ? TIME : SHORT_DAY);
}

/** Where there is little room, the columns with the greatest `fitsFrom` give way first. */
const columns: readonly OrderColumn[] = [
  {
    lanKey: 'STATUS',
    width: STATUS_WIDTH,
    ...textOf('orderStatus', LocalizationKeyPrefix.OrderStatus),
    cellClass: 'status',
    cellStyle: StatusCellStyleHelper.orderStatusStyle,
    tooltipValueGetter: cell => [cell.data?.responseText, cutText(cell)].find(Boolean),
  },
  {
    lanKey: 'SIDE',
    width: 56,
    ...textOf('side', LocalizationKeyPrefix.OrderSide),
    cellClassRules: {
      'green-text': ({ data }) => isPurchase(data?.side),
      'red-text': ({ data }) => !isPurchase(data?.side),
    },
  },
  { field: 'displaySymbol', lanKey: 'SYMBOL', width: 60, cellClass: 'strong sym', tooltipValueGetter: cutText },
  { field: 'orderQuantity', lanKey: 'QUANTITY', width: QUANTITY_WIDTH, ...number, valueFormatter: quantity },
  { field: 'filledQty', lanKey: 'FILLED_QTY', width: 64, ...number, valueFormatter: quantity, fitsFrom: 420 },
  {
    colId: 'orderPrice',
    valueGetter: ({ data }: ValueGetterParams<OrderRow>) => [data?.orderPrice, data?.stopPrice].find(isGiven),
    lanKey: 'PRICE',
    width: 64,
    ...number,
    valueFormatter: price,
  },
  { field: 'averagePrice', lanKey: 'AVERAGE', width: 66, ...number, valueFormatter: price, fitsFrom: 560 },
  { lanKey: 'ORD_TYPE', width: 72, ...textOf('orderType', LocalizationKeyPrefix.OrderType), fitsFrom: 630 },
  { lanKey: 'GOOD_TILL', width: 80, ...textOf('tifType', SHORT_TIF, LocalizationKeyPrefix.TifType), fitsFrom: 700 },
  {
    field: 'orderDate',
    lanKey: 'TIME',
    width: 70,
    ...number,
    cellClass: 'num muted',
    valueFormatter: orderTime,
    tooltipValueGetter: cell => exchangeTime(cell, cell.value, `${DAY} ${TIME}`),
    initialSort: 'desc',
    fitsFrom: 490,
  },
];

const moreColumns: readonly OrderColumn[] = [
  { field: 'clientOrderId', lanKey: 'ORDER_NO', width: 110, cellClass: 'sym' },
  { field: 'securityAccountNumber', lanKey: 'PORTFOLIO', width: 90, cellClass: 'sym' },
  { field: 'orderVal', lanKey: 'VALUE', width: 100, ...number, valueFormatter: amount },
  { field: 'commission', lanKey: 'COMMISSION', width: 90, ...number, valueFormatter: amount },
  { field: 'stampDuty', lanKey: 'STMP_DUTY', width: 90, ...number, valueFormatter: amount },
  { field: 'netOrderValue', lanKey: 'NET_VALUE', width: 100, ...number, valueFormatter: amount },
  { field: 'responseText', lanKey: 'REASON', width: 220, tooltipField: 'responseText' },
];

/** Of orders whose stop price follows the market. */
const condisionalColumnDefs: readonly OrderColumn[] = [
  { field: 'formatedTrailValue', lanKey: 'TRAILING_BY', width: 80, headerClass: 'num', cellClass: 'num' },
  {
    field: 'formatedTrailStopEstimatedPrice',
    lanKey: 'ESTIMATED_PRICE',
    width: 104,
    headerClass: 'num',
    cellClass: 'num',
    cellRenderer: 'text',
  },
];

export interface OrderColumnNeeds {
  /** Characters of the longest quantity: figures are never cut. */
  readonly quantityLength: number;
  readonly isFullScreen: boolean;
  readonly hasTrailingOrders: boolean;
  readonly hasStampDuty: boolean;
}

export function orderColumns(needs: OrderColumnNeeds): OrderColumn[] {
  const shown = [
    ...columns,
    ...(needs.isFullScreen ? moreColumns : []),
    ...(needs.hasTrailingOrders ? condisionalColumnDefs : []),
  ];
  const widths = widthsFor(needs.quantityLength);
  return shown
    .filter(({ lanKey }) => needs.hasStampDuty || lanKey !== 'STMP_DUTY')
    .map(column => ({ ...column, width: widths[column.lanKey ?? ''] ?? column.width }));
}

/** Room for long quantities comes from the states, as far as they can spare it. */
function widthsFor(quantityLength: number): Readonly<Record<string, number>> {
  const quantity = Math.max(QUANTITY_WIDTH, quantityLength * CHARACTER_WIDTH + CELL_PADDING);
  return { QUANTITY: quantity, STATUS: Math.max(LEAST_STATUS_WIDTH, STATUS_WIDTH + QUANTITY_WIDTH - quantity) };
}
