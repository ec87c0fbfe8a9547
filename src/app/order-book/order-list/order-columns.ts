import { ITooltipParams } from 'ag-grid-community';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderCategory, hasPrice } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { isMissing, isZero } from '@app/core/formatting/number-display';
import { NumberInput, formatQtyValue } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { sumOf } from '@app/stores/trading/money/amounts';
import { ownStopPrice } from '@app/stores/trading/orders/order-records';
import { AveragePrices } from '@app/stores/trading/tickets/average-prices.service';
import { isProtectiveSale, shownTif } from '@app/stores/trading/tickets/order-terms';
import { StatusCellStyleHelper } from '@app/widget-framework/cells/status-cell-style-helper';
import { Cell, orderedPriceText, priceText, serviceOf } from '@app/widget-framework/texts/cell-texts';
import {
  code,
  dateTime,
  money,
  price,
  quantity,
  shortSide,
  side,
  symbol,
  text,
} from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { stackedColumns } from './narrow-columns';

/** What cells read of an order. */
export interface OrderRow extends Pick<OrderEntity, ShownField>, Partial<Pick<OrderEntity, 'orgClientOrderId'>> {
  readonly stockEntity?: StockEntity | null;
}

export type OrderColumn = GridColumn<OrderRow>;

interface OrderCell extends Cell {
  readonly data?: OrderRow;
}

type ShownField =
  | 'averagePrice'
  | 'clientOrderId'
  | 'commission'
  | 'conditionType'
  | 'currency'
  | 'displaySymbol'
  | 'exchangeCode'
  | 'filledQty'
  | 'filledValue'
  | 'formatedTrailStopEstimatedPrice'
  | 'formatedTrailValue'
  | 'investmentRequestType'
  | 'netOrderValue'
  | 'optionStrategy'
  | 'orderCategory'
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
  | 'stopLossVal'
  | 'stopPrice'
  | 'symbolCode'
  | 'tifType';

const SHORT_TIF = 'TIF_SHORT_';
const STATUS_WIDTH = 112;
const LEAST_STATUS_WIDTH = 100;
const QUANTITY_WIDTH = 68;
const SIDE_WIDTH = 56;
/** Where more is bought of a fund. */
const REQUEST_WIDTH = 66;
/** "Sell to close" is another thing than "Sell to open". */
const CONTRACT_SIDE_WIDTH = 88;
const SYMBOL_WIDTH = 60;
/** Of the four together. */
const USUAL_WIDTH = STATUS_WIDTH + SIDE_WIDTH + SYMBOL_WIDTH + QUANTITY_WIDTH;
/** "ACME 15 Jan 2027 Strangle 100/105" is whole. */
const MOST_NAME_WIDTH = 232;
/** Phones write states, sides and contracts in two lines, or no quantity would fit beside them. */
const MOST_WRAPPED_NAME_WIDTH = 140;
const LEAST_NAME_WIDTH = 76;
const WRAPPED_STATUS_WIDTH = 78;
const WRAPPED_SIDE_WIDTH = 58;
/** Pixels of a digit or comma, on average. */
const CHARACTER_WIDTH = 6.2;
const CELL_PADDING = 18;

const isGiven = (value: unknown) => !isMissing(value) && !isZero(value as NumberInput);
const isEmptyCell = ({ value }: { readonly value?: unknown }) => !isGiven(value);
/** Zeros and gaps step back. */
const cellClassRules = { muted: isEmptyCell };
/** As narrow as its figures where there is little room. */
const number = { cellClassRules, minWidth: 46 };

/** What a narrow cell doesn't show whole; a tooltip that repeats the cell is in the way. */
function cutText({ value, column }: Pick<ITooltipParams<OrderRow>, 'value' | 'column'>): string | undefined {
  const text = String(value);
  const room = column && 'getActualWidth' in column ? column.getActualWidth() - CELL_PADDING : Infinity;
  return text.length * CHARACTER_WIDTH > room ? text : undefined;
}

const cut = { tooltipValueGetter: cutText };

/** Orders without a limit tell what they were filled at. */
function isAtAverage(order: OrderRow): boolean {
  const isLimited = hasPrice(order.orderType) && !isProtectiveSale(order);
  return !isLimited && isGiven(order.filledQty);
}

function averagePrice({ data, context }: OrderCell): number | undefined {
  return data && serviceOf({ context }, AveragePrices)?.of(data);
}

/** What protects a holding waits for its stop loss. */
function shownPrice(cell: OrderCell): number | string | null | undefined {
  const { data: order } = cell;
  if (!order) return undefined;
  if (isAtAverage(order)) return averagePrice(cell);
  return [isProtectiveSale(order) ? order.stopLossVal : order.orderPrice, ownStopPrice(order)].find(isGiven);
}

const isRequest = ({ data }: { readonly data?: OrderRow | undefined }) => !!data?.investmentRequestType;
const tightChip = { marginInline: '3px', paddingInline: '3px' };

/**
 * Where there is little room, the columns with the greatest `fitsFrom` give way first. Without quantity and price two
 * orders would read the same: these slide.
 */
const columns: readonly OrderColumn[] = [
  code('orderStatus', LocalizationKeyPrefix.OrderStatus, 'STATUS', {
    width: STATUS_WIDTH,
    minWidth: 92,
    cellClass: 'status',
    cellStyle: StatusCellStyleHelper.orderStatusStyle,
    tooltipValueGetter: cell => [cell.data?.responseText, cutText(cell)].find(Boolean),
  }),
  shortSide('side', 'SIDE', {
    width: SIDE_WIDTH,
    minWidth: 47,
    cellClass: cell => (isRequest(cell) ? 'status' : 'has-two-lines'),
    cellStyle: cell =>
      isRequest(cell) ? { ...StatusCellStyleHelper.strategiesOrderSideStyle(cell), ...tightChip } : undefined,
  }),
  symbol('displaySymbol', 'SYMBOL', { width: SYMBOL_WIDTH, cellClass: 'strong sym has-two-lines', ...cut }),
  quantity('orderQuantity', 'QUANTITY', { width: QUANTITY_WIDTH, ...number }),
  quantity('filledQty', 'FILLED_QTY', { width: 64, cellClassRules, fitsFrom: 420 }),
  price('orderPrice', 'PRICE', {
    width: 64,
    ...number,
    valueGetter: shownPrice,
    // Of several prices the average has any number of decimals.
    valueFormatter: ({ value, data }) =>
      (data && isAtAverage(data) ? priceText : orderedPriceText)(value as NumberInput, data),
  }),
  price('averagePrice', 'AVERAGE', { width: 66, valueGetter: averagePrice, cellClassRules, fitsFrom: 700 }),
  code('orderType', LocalizationKeyPrefix.OrderType, 'ORD_TYPE', { width: 72, minWidth: 64, ...cut, fitsFrom: 640 }),
  code('tifType', [SHORT_TIF, LocalizationKeyPrefix.TifType], 'GOOD_TILL', {
    width: 80,
    codeOf: shownTif,
    minWidth: 66,
    ...cut,
    fitsFrom: 570,
  }),
  dateTime('orderDate', 'TIME', {
    width: 70,
    headerClass: 'num',
    cellClass: 'num muted',
    initialSort: 'desc',
    fitsFrom: 490,
  }),
];

const moreColumns: readonly OrderColumn[] = [
  text('clientOrderId', 'ORDER_NO', { width: 110, cellClass: 'sym' }),
  text('securityAccountNumber', 'PORTFOLIO', { width: 90, cellClass: 'sym' }),
  money('orderVal', 'VALUE', { width: 100, cellClassRules }),
  money('commission', 'COMMISSION', { width: 90, cellClassRules }),
  money('stampDuty', 'STMP_DUTY', { width: 90, cellClassRules }),
  money('netOrderValue', 'NET_VALUE', { width: 100, cellClassRules }),
  text('responseText', 'REASON', { width: 220, tooltipField: 'responseText' }),
];

const written = { headerClass: 'num', cellClass: 'num' };
/** Of orders whose stop price follows the market. Where there is little room, what all orders have comes first. */
const trailingColumns: readonly OrderColumn[] = [
  text('formatedTrailValue', 'TRAILING_BY', { width: 80, ...written, fitsFrom: 780 }),
  text('formatedTrailStopEstimatedPrice', 'ESTIMATED_PRICE', { width: 116, ...written, fitsFrom: 860 }),
];

const notSearched: ReadonlySet<string | undefined> = new Set(['AVERAGE', 'ORD_TYPE', 'GOOD_TILL', 'TIME']);

/** Of orders that a search has found; a phone has room for those of today's list. */
const foundColumns: readonly OrderColumn[] = [
  text('clientOrderId', 'ORDER_NO', { width: 96, cellClass: 'sym', fitsFrom: 500 }),
  ...columns.filter(({ lanKey }) => !notSearched.has(lanKey)),
  money('orderVal', 'VALUE', { width: 100, cellClassRules, fitsFrom: 710 }),
  dateTime('orderDate', 'DATE', {
    width: 84,
    headerClass: 'num',
    cellClass: 'num muted',
    initialSort: 'desc',
    fitsFrom: 500,
  }),
];

export function searchColumns(room: OrderRoom, isPhone: boolean, isNarrow: boolean): OrderColumn[] {
  const shown = withRoomFor(foundColumns, room, isPhone);
  return isNarrow ? stackedColumns(shown) : shown;
}

export interface OrderColumnNeeds {
  readonly room: OrderRoom;
  readonly isPhone: boolean;
  readonly isNarrow: boolean;
  readonly isFullScreen: boolean;
  readonly hasTrailingOrders: boolean;
  readonly hasStampDuty: boolean;
}

export function orderColumns(needs: OrderColumnNeeds): OrderColumn[] {
  const shown = [
    ...columns,
    ...(needs.isFullScreen ? moreColumns : []),
    ...(needs.hasTrailingOrders ? trailingColumns : []),
  ];
  const wanted = shown.filter(({ lanKey }) => needs.hasStampDuty || lanKey !== 'STMP_DUTY');
  const fitted = withRoomFor(wanted, needs.room, needs.isPhone);
  return needs.isNarrow ? stackedColumns(fitted) : fitted;
}

/** What the orders of a list need of its columns. */
export interface OrderRoom {
  /** Characters of the longest quantity: figures are never cut. */
  readonly quantityLength: number;
  /** Of the longest name: cut, two strangles, or bonds of one issuer, would read the same. */
  readonly nameLength: number;
  readonly hasContracts: boolean;
  /** "Buy more" is longer than "Buy". */
  readonly hasRequests: boolean;
}

type RoomField = 'investmentRequestType' | 'orderQuantity';

/** With a condition, an order for a contract is of another kind; what its symbol is may come later. */
export function areForContracts(orders: readonly Pick<OrderEntity, 'orderCategory' | 'stockEntity'>[]): boolean {
  return orders.some(
    ({ orderCategory, stockEntity }) =>
      orderCategory === OrderCategory.OPTION_ORDER ||
      stockEntity?.live().assetClass === Number(AssetClassTypes.Options),
  );
}

/** Names, too, may come later. */
export function longestName(orders: readonly Pick<OrderEntity, 'displaySymbol'>[]): number {
  return orders.reduce((longest, { displaySymbol }) => Math.max(longest, displaySymbol.length), 0);
}

export function roomFor(
  orders: readonly Pick<OrderEntity, RoomField>[],
  names: Pick<OrderRoom, 'hasContracts' | 'nameLength'>,
): OrderRoom {
  const quantities = new Set(orders.map(({ orderQuantity }) => orderQuantity));
  return {
    ...names,
    quantityLength: Math.max(0, ...[...quantities].map(quantity => formatQtyValue(quantity).length)),
    hasRequests: orders.some(({ investmentRequestType }) => !!investmentRequestType),
  };
}

export function isSameRoom(one: OrderRoom, other: OrderRoom): boolean {
  const names = ['quantityLength', 'nameLength', 'hasContracts', 'hasRequests'] as const;
  return names.every(name => one[name] === other[name]);
}

const { valueGetter, tooltipValueGetter } = side<OrderRow>('side');
const wholeSide: Partial<OrderColumn> = { minWidth: CONTRACT_SIDE_WIDTH, valueGetter, tooltipValueGetter };
const wrapped: Readonly<Record<string, Partial<OrderColumn>>> = {
  STATUS: { width: WRAPPED_STATUS_WIDTH, minWidth: WRAPPED_STATUS_WIDTH, cellClass: 'status has-two-lines' },
  SIDE: { width: WRAPPED_SIDE_WIDTH, minWidth: WRAPPED_SIDE_WIDTH, cellClass: 'has-two-lines' },
};
/** A phone has no room for the frame around what is asked of a fund. */
const plainSide: Partial<OrderColumn> = { cellClass: '', cellStyle: undefined };

function withRoomFor(shown: readonly OrderColumn[], room: OrderRoom, isPhone: boolean): OrderColumn[] {
  const { hasContracts, hasRequests } = room;
  const widths = widthsFor(room, isPhone);
  // Names come before columns that can give way.
  const wider = sumOf([...widths.values()]) - USUAL_WIDTH;
  return shown.map(column => ({
    ...column,
    width: widths.get(column.lanKey) ?? column.width,
    ...(column.lanKey === 'SYMBOL' && { minWidth: Math.min(LEAST_NAME_WIDTH, widths.get('SYMBOL') ?? SYMBOL_WIDTH) }),
    ...(hasRequests && column.lanKey === 'SIDE' && { minWidth: REQUEST_WIDTH }),
    ...(hasContracts && column.lanKey === 'SIDE' && wholeSide),
    ...(isPhone && column.lanKey === 'SIDE' && plainSide),
    ...(hasContracts && isPhone && wrapped[column.lanKey ?? '']),
    ...(column.fitsFrom && { fitsFrom: column.fitsFrom + wider }),
  }));
}

/** Room for long quantities comes from the states, as far as they can spare it. */
function widthsFor(
  { quantityLength, nameLength, hasContracts, hasRequests }: OrderRoom,
  isPhone: boolean,
): ReadonlyMap<string | undefined, number> {
  const quantity = Math.max(QUANTITY_WIDTH, quantityLength * CHARACTER_WIDTH + CELL_PADDING);
  const sideWidth = hasContracts ? CONTRACT_SIDE_WIDTH : hasRequests ? REQUEST_WIDTH : SIDE_WIDTH;
  const spare = QUANTITY_WIDTH - quantity + SIDE_WIDTH - sideWidth;
  const mostNameWidth = isPhone ? MOST_WRAPPED_NAME_WIDTH : MOST_NAME_WIDTH;
  return new Map([
    ['SYMBOL', Math.min(mostNameWidth, Math.max(SYMBOL_WIDTH, nameLength * CHARACTER_WIDTH + CELL_PADDING))],
    ['QUANTITY', quantity],
    ['SIDE', sideWidth],
    ['STATUS', Math.max(LEAST_STATUS_WIDTH, STATUS_WIDTH + spare)],
  ]);
}
