import { OrderConditionType } from '@protocol/codes/order-conditions';
import { ALL_TRADING_SESSIONS, OrderCategory, TradingSession, hasPrice, hasStopPrice } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { OrderMessage } from '../order-terms';
import {
  account,
  amendedExpiry,
  bracket,
  condition,
  wireExpiry,
  flag,
  minimumQuantity,
  pick,
  stopPrice,
  numberOrNothing,
  trail,
} from './order-parts';
import { OrderToSend } from './order-to-send';

const cancelTypes: Readonly<Partial<Record<OrderCategory, TradingRequestTypes>>> = {
  [OrderCategory.NORMAL]: TradingRequestTypes.CancelOrder,
  [OrderCategory.SPOT_ORDER]: TradingRequestTypes.CancelOrder,
  [OrderCategory.FUTURES_ORDER]: TradingRequestTypes.CancelFuturesOrder,
  [OrderCategory.CFD_ORDER]: TradingRequestTypes.CancelCFDOrder,
  [OrderCategory.OPTION_ORDER]: TradingRequestTypes.CancelOptionsOrder,
  [OrderCategory.FUND_ORDER]: TradingRequestTypes.CancelFundOrder,
  [OrderCategory.FIXED_INCOME]: TradingRequestTypes.CancelFixedIncomeOrder,
  [OrderCategory.CRYPTO]: TradingRequestTypes.CancelCryptoOrder,
  [OrderCategory.FOREX]: TradingRequestTypes.CancelForexOrder,
};

export function populateNormalOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.NormalOrder,
    ...account(order),
    ...quantity(order),
    ...price(order),
    ...bracket(order),
    ...trail(order),
    ...pick(order, 'orderType', 'symbolCode', 'tifType', 'maximumFlow', 'exchangeCode'),
    ...pick(order, 'conditionType', 'clientOrderId', 'side', 'orderCategory'),
    minimumQuantity: minimumQuantity(order),
    dayOrder: flag(order.dayOrder),
    expireTime: wireExpiry(order.goodTillDateExpDate),
    consentEnabled: flag(order.consentEnabled),
    ...hours(order),
  };
}

export function populateConditionalOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  const normal = populateNormalOrder(model, order);
  return {
    ...normal,
    messageType: TradingRequestTypes.ConditionalOrder,
    ...(order.condOrderExpDate ? { expireTime: wireExpiry(order.condOrderExpDate) } : {}),
    ...condition(order),
    ...(isBracket(order) ? { stopPrice: normal.bracketStopLoss } : { conditionType: OrderConditionType.NORMAL2 }),
  };
}

export function populateAmendOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.AmendOrder,
    ...pick(order, 'orderType', 'side', 'symbolCode', 'exchangeCode'),
    orgClientOrderId: order.clientOrderId,
    orderQuantity: numberOrNothing(order.orderQuantity),
    orderPrice: numberOrNothing(order.orderPrice),
    tifType: numberOrNothing(order.tifType),
    minimumQuantity: numberOrNothing(minimumQuantity(order)),
    maximumFlow: numberOrNothing(order.maximumFlow),
    conditionType: numberOrNothing(order.conditionType),
    expireTime: amendedExpiry(order),
    portfolioID: order.securityAccountNumber,
    dayOrder: flag(order.dayOrder),
    ...trail(order),
    maximumPrice: order.takeProfitVal,
    stopPrice: isBracket(order) || !hasStopPrice(order.orderType) ? order.stopLossVal : order.stopPrice,
    ...(order.isFractionalTrading ? { agreedToFractionalTrading: 1 } : {}),
    consentEnabled: flag(order.consentEnabled),
  };
}

/** Its stop loss travels as the stop price, also where the order waits for that as a stop order does. */
function isBracket({ conditionType }: OrderToSend): boolean {
  return conditionType === OrderConditionType.BRACKET;
}

export function populateCancelOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  const { orderCategory = OrderCategory.CONDITIONAL, orderType, clientOrderId, securityAccountNumber } = order;
  return {
    ...model,
    messageType: cancelTypes[orderCategory] ?? TradingRequestTypes.CancelConditionalOrder,
    orderType,
    orgClientOrderId: clientOrderId,
    portfolioID: securityAccountNumber,
  };
}

export function populateSpotOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.SpotOrder,
    ...account(order),
    ...price(order),
    ...stopPrice(order),
    ...trail(order),
    ...pick(order, 'orderQuantity', 'orderType', 'side', 'symbolCode', 'tifType', 'maximumFlow'),
    ...pick(order, 'exchangeCode', 'conditionType'),
    expireTime: wireExpiry(order.goodTillDateExpDate),
    minimumQuantity: minimumQuantity(order),
    dayOrder: flag(order.dayOrder),
  };
}

function quantity(order: OrderToSend): OrderMessage {
  if (!order.isFractionalTrading) return pick(order, 'orderQuantity');
  const ordered = order.byOrderQuantity ? pick(order, 'orderQuantity') : { orderValue: order.orderVal };
  return { ...ordered, agreedToFractionalTrading: 1 };
}

function price({ orderType, orderPrice }: OrderToSend): OrderMessage {
  return hasPrice(orderType) ? { orderPrice } : {};
}

/** The night has a session and a flag: a brokerage may read either. */
function hours(order: OrderToSend): OrderMessage {
  const { isOutsideRTH, isOutsideRTHEnabledExchange, isOvernightSession, tradeSession } = order;
  if (isOutsideRTH && isOutsideRTHEnabledExchange) return { tradeSession: ALL_TRADING_SESSIONS, isOvernightSession: 0 };
  const isNight = !!isOvernightSession || tradeSession === TradingSession.OVN_MARKET;
  return { tradeSession: isNight ? TradingSession.OVN_MARKET : tradeSession, isOvernightSession: flag(isNight) };
}
