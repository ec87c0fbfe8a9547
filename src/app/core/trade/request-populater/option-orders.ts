import { OptionStrategyType, hasTwoLegs } from '@protocol/codes/options';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderGroup, TifTypes, TradingSession, hasPrice } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { OptionOrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderMessage } from '../order-terms';
import {
  account,
  amendedExpiry,
  condition,
  goodTillDate,
  wireExpiry,
  minimumQuantity,
  stopPrice,
  pick,
  trail,
} from './order-parts';
import { OrderLeg, OrderWriter, OrderToSend } from './order-to-send';

const steps: Readonly<Record<OptionOrderSubmissionType, OrderWriter>> = {
  [OptionOrderSubmissionType.orderSubmit]: populateOptionSubmitOrder,
  [OptionOrderSubmissionType.conditionalOptionOrder]: populateOptionConditionalOrder,
  [OptionOrderSubmissionType.amendOrder]: populateOptionAmendOrder,
  [OptionOrderSubmissionType.cancelOrder]: populateOptionCancelOrder,
};

/** Nothing for an order that doesn't say what is to happen with it. */
export function populateOptionOrder(model: OrderMessage, order: OrderToSend): OrderMessage | undefined {
  const step = (steps as Readonly<Record<number, OrderWriter | undefined>>)[order.orderSubmissionType ?? 0];
  return step?.({ ...model, messageGroup: TradeMetaGroups.Trading }, order);
}

export function populateOptionSubmitOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  const { baseObject } = order.optionEntity ?? {};
  const legs = order.legsList ?? [];
  return {
    ...model,
    messageType: TradingRequestTypes.OptionOrder,
    ...strategyTerms(order),
    baseSymbol: baseObject?.symbolCode,
    exchangeCode: baseObject?.exchangeCode,
    ...expiry(order),
    legList: legs.filter(leg => !leg.isUnderlineStock).map(leg => populateLegs({}, leg, order)),
  };
}

/** Of a ticket for any symbol, which knows the contract alone. */
export function populateCoveredCall(model: OrderMessage, order: OrderToSend): OrderMessage {
  const { side: orderSide, stockEntity } = order;
  const baseObject = { exchangeCode: stockEntity?.underlyingExchange, symbolCode: stockEntity?.underlingStock };
  const option = populateOptionSubmitOrder(model, {
    ...order,
    selectedStrategy: OptionStrategyType.CoveredCall,
    optionEntity: { baseObject },
    legsList: [{ orderSide, stockEntity }],
  });
  return { ...option, ...trail(order) };
}

/** Quantity, price and type of a leg are those of the whole strategy. */
export function populateLegs(model: OrderMessage, leg: OrderLeg, order: OrderToSend): OrderMessage {
  return {
    ...model,
    ...strategyTerms(order),
    baseExchange: order.optionEntity?.baseObject?.exchangeCode,
    side: leg.orderSide,
    symbolCode: leg.stockEntity?.symbolCode,
    exchangeCode: leg.stockEntity?.exchangeCode,
  };
}

/** Travels as a normal order whose category says that it has a condition. */
export function populateOptionConditionalOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.NormalOrder,
    ...account(order),
    ...pick(order, 'orderQuantity', 'orderType', 'symbolCode', 'tifType', 'maximumFlow', 'exchangeCode'),
    minimumQuantity: minimumQuantity(order),
    ...price(order),
    conditionType: OrderConditionType.NONE,
    side: order.orderSide,
    orderCategory: order.orderCategory,
    expireTime: wireExpiry(order.condOrderExpDate ?? goodTillDate(order)),
    tradeSession: TradingSession.MARKET_HOURS,
    ...condition(order),
  };
}

export function populateOptionAmendOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: isSingleOrder(order) ? TradingRequestTypes.AmendOrder : TradingRequestTypes.AmendOptionOrder,
    ...placedStrategy(order),
    ...pick(order, 'orderQuantity', 'tifType'),
    ...price(order),
    expireTime: amendedExpiry(order),
  };
}

export function populateOptionCancelOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  const messageType = isSingleOrder(order)
    ? TradingRequestTypes.CancelOptionsOrder
    : TradingRequestTypes.CancelOptionOrder;
  return { ...model, messageType, ...placedStrategy(order) };
}

export function populateOptionExercise(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.OptionExercise,
    portfolioID: order.securityAccountNumber,
    uniqueStrategyID: order.strategyId,
    ...pick(order, 'exchangeCode', 'symbolCode', 'orderQuantity'),
  };
}

/** Tickets write "--" as the price of a market order. */
function price(order: OrderToSend): OrderMessage {
  return { ...(hasPrice(order.orderType) ? pick(order, 'orderPrice') : {}), ...stopPrice(order) };
}

/** Without it an order that is good till a day would live until it is cancelled. */
function expiry(order: OrderToSend): OrderMessage {
  return order.tifType === TifTypes.GOOD_TILL_DATE ? { expireTime: wireExpiry(order.goodTillDateExpDate) } : {};
}

function strategyTerms(order: OrderToSend): OrderMessage {
  return {
    optionStrategy: order.selectedStrategy,
    ...account(order),
    ...pick(order, 'orderQuantity', 'orderType', 'tifType'),
    ...price(order),
  };
}

function placedStrategy(order: OrderToSend): OrderMessage {
  // As the ticket calls it, and as the list of orders does.
  const { selectedStrategy: optionStrategy = order.optionStrategy, clientOrderId, multilegOrderId, orderType } = order;
  return {
    ...account(order),
    optionStrategy,
    orderType,
    orgClientOrderId: clientOrderId,
    orgOptionMasterOrderId: hasTwoLegs(optionStrategy) ? multilegOrderId : clientOrderId,
  };
}

function isSingleOrder({ orderGroup }: OrderToSend): boolean {
  return orderGroup === OrderGroup.None;
}
