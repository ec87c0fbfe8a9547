import { OptionStrategyType, hasTwoLegs, readStrategyId } from '@protocol/codes/options';
import { ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderTypes, TifTypes, hasStopPrice } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { multilegStrategyName, strategyLineName } from '../../market-data/price-helper/strategy-names';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { symbolName } from '../../market-data/quotes/symbol-name';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { OptionOrderEntity } from './option-order-entity';
import { OrderEntity } from './order-entity';
import { OrderTicketEntity } from './order-ticket-entity';
import { trailText } from './trailing-stop';

/** An order as the back end reported it. */
export type ReportedOrderEntity = OrderTicketEntity | OptionOrderEntity;

/** What the client knows of the order's instrument and exchange. */
export interface OrderSurroundings {
  readonly stock: StockEntity;
  readonly displayExchangeCode: string;
  readonly displayTradeSession: string;
}

type OrderIdentity = Pick<OrderRecord, 'clientOrderId' | 'optionStrategy'>;

/** Ids of orders for option strategies begin with this, no others do. */
const STRATEGY_ORDER = 'O';

/** Of the kind that the record tells, or the id alone. */
export function emptyOrderEntity(record: OrderIdentity): ReportedOrderEntity {
  return isForOptions(record) ? new OptionOrderEntity() : new OrderTicketEntity();
}

export function isOfKind(order: ReportedOrderEntity, record: OrderIdentity): boolean {
  return order instanceof OptionOrderEntity || !isForOptions(record);
}

function isForOptions({ clientOrderId, optionStrategy }: OrderIdentity): boolean {
  return !!optionStrategy || clientOrderId.startsWith(STRATEGY_ORDER);
}

/** What an amendment may take off an order: a record that leaves it out says that there is none (any longer). */
const NOT_ORDERED: Partial<OrderRecord> = {
  responseText: undefined,
  stopPrice: 0,
  maximumPrice: undefined,
  bracketStopLoss: undefined,
  bracketTakeProfit: undefined,
  trailValue: 0,
  minimumQuantity: 0,
  maximumFlow: 0,
  expireTime: undefined,
  conditionType: OrderConditionType.NONE,
  condOrderField: ConditionalOrderFields.None,
  condOrderValue: undefined,
};

/** News may tell only what has changed: what was ordered stays as it is known. */
export function isPartial({ orderType, symbol }: OrderRecord, known: ReportedOrderEntity): boolean {
  return !!known.clientOrderId && (!symbol || (!orderType && !!known.orderType));
}

/** What was told of fewer shares says nothing of all that are filled by now. */
export function outdatedFills({ filledQty }: OrderRecord, known: ReportedOrderEntity): Partial<OrderRecord> {
  const isFilledFurther = filledQty !== undefined && filledQty !== known.filledQty;
  return isFilledFurther ? { averagePrice: undefined, filledValue: undefined } : {};
}

/** The record with what follows from it. Every record takes this way, so that an order is the same wherever it is shown. */
export function orderValues(record: OrderRecord, surroundings: OrderSurroundings): object {
  const { exchange, symbol, tradeSession } = record;
  const { stock, displayExchangeCode, displayTradeSession } = surroundings;
  return {
    ...NOT_ORDERED,
    ...record,
    exchangeCode: exchange,
    symbolCode: symbol,
    displayExchangeCode,
    stockEntity: stock,
    displaySymbol: orderName(record, stock),
    tradeSessionRawValue: tradeSession,
    displayTradeSession,
    condOrderExpDate: readWallClock(record.condOrderExpDate),
    goodTillDateExpDate: record.tifType === TifTypes.GOOD_TILL_DATE ? readWallClock(record.expireTime) : null,
    formatedTrailValue: trailText(record, Math.max(stock.decimalPlaces, 0)),
    ...bracketValues(record),
    ...flags(record),
  };
}

type OrderedSymbol = Pick<OrderRecord, 'exchange' | 'optionStrategy' | 'symbol' | 'uniqueStrategyID'>;

/** What was ordered. Of a call and a put that are ordered together the record names one, and their id both strikes. */
export function orderName(order: OrderedSymbol, stock: StockEntity): string {
  const { exchange = '', symbol = '', optionStrategy: optionStrategyType, uniqueStrategyID } = order;
  const name = symbolName({ dispCode: stock.dispCode, symbolCode: symbol });
  if (!hasTwoLegs(optionStrategyType) || !isKnownText(stock.dispCode)) return name;
  const holdingsDisplayName = strangleName(uniqueStrategyID, stock) ?? `${name} Strangle`;
  return strategyLineName({ exchange, symbol, optionStrategyType, uniqueStrategyID, holdingsDisplayName }, stock);
}

function strangleName(id: OrderedSymbol['uniqueStrategyID'], stock: StockEntity): string | undefined {
  const { dispCode, optionSymbolGroupDescription } = stock;
  const legs = readStrategyId(id)?.strikes.map(formattedStrikePrice => {
    return { dispCode, optionSymbolGroupDescription, formattedStrikePrice };
  });
  const [lower, upper] = legs ?? [];
  return lower && upper && multilegStrategyName(lower, upper, OptionStrategyType.LongStrangle);
}

/** The price for which a stop order waits. Of other orders the same field may hold the stop loss of their bracket. */
export function ownStopPrice(order: Pick<OrderEntity, 'orderType' | 'stopPrice'>): number | undefined {
  return hasStopPrice(order.orderType) ? order.stopPrice : undefined;
}

/** A bracket may have one of its prices alone: the other one is reported as 0. */
function bracketValues(record: OrderRecord) {
  const { bracketStopLoss, bracketTakeProfit, stopPrice, maximumPrice, orderType } = record;
  const isBracket = Number(record.conditionType) === Number(OrderConditionType.BRACKET);
  const isOwnStop = hasStopPrice(orderType) || orderType === OrderTypes.TrailingStop;
  const stopLoss = bracketStopLoss ?? (isBracket || !isOwnStop ? stopPrice : undefined);
  const takeProfit = bracketTakeProfit ?? maximumPrice;
  return {
    stopLossVal: stopLoss === 0 ? undefined : stopLoss,
    takeProfitVal: takeProfit === 0 ? undefined : takeProfit,
    isBracketOrderSelected: [bracketStopLoss, bracketTakeProfit, ...(isBracket ? [stopLoss, takeProfit] : [])].some(
      Boolean,
    ),
  };
}

/** The back end writes them as 1 and 0. */
function flags({ dayOrder, isFractionalTrading, minimumQuantity, orderQuantity }: OrderRecord) {
  const isAllOrNoneSelected = Boolean(minimumQuantity) && minimumQuantity === orderQuantity;
  return {
    dayOrder: Boolean(dayOrder),
    isFractionalTrading: Boolean(isFractionalTrading),
    isAllOrNoneSelected,
    // The mark alone says it, or the order would stay so after an amendment has taken the mark off.
    ...(isAllOrNoneSelected ? { minimumQuantity: 0 } : {}),
  };
}

const WALL_CLOCK = /^(\d{4})(\d\d)(\d\d)(?:(\d\d)(\d\d)(\d\d))?$/;

/** Days and expiry times are the digits that the user sees: they are never shifted to another time zone. */
export function readWallClock(text: string | undefined): Date | null {
  const digits = WALL_CLOCK.exec(text ?? '');
  if (!digits) return null;
  const [year = 0, month = 0, day = 0, hours = 0, minutes = 0, seconds = 0] = digits
    .slice(1)
    .map(part => Number(part ?? 0));
  return new Date(year, month - 1, day, hours, minutes, seconds);
}
