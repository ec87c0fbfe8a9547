import { OrderSides, hasPrice } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { UserSettings } from '@app/config/user-settings';
import { OrderMessage } from '../order-terms';
import { goodTillDate, wireExpiry, pick } from './order-parts';
import { OrderToSend } from './order-to-send';

const NO_POSITION: string = UserSettings.marketData.defaultStringInitializer;

/** Puts money into a managed strategy. */
export function populateNewInvestmentOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.NewInvestmentOrder,
    ...strategy(order),
    // The portfolio builder gives the amount as a quantity, the ticket of the store under its own name.
    investmentAmount: Number(order.orderQuantity) > 0 ? order.orderQuantity : order.investmentAmount,
  };
}

export function populateTopUpInvestmentOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.TopUpInvestmentOrder,
    ...strategy(order),
    ...pick(order, 'investmentAmount', 'investmentId'),
  };
}

export function populateRedeemInvestmentOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.RedeemInvestmentOrder,
    ...strategy(order),
    investmentAmount: order.orderQuantity,
    investmentId: order.investmentId,
  };
}

export function populateNewFundOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.NewFundOrder,
    ...fund(order),
    investmentAmount: order.investmentAmount,
  };
}

export function populateTopUpFundOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.TopUpFundOrder,
    orgClientOrderId: order.investmentId,
    ...fund(order),
    ...pick(order, 'investmentAmount', 'investmentId'),
  };
}

/** Funds are bought by amount, but given back by units. */
export function populateRedeemFundOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.RedeemFundOrder,
    ...fund(order),
    ...pick(order, 'orderQuantity', 'isPartialRedeem', 'investmentId'),
  };
}

export function populateFixedIncomeOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  const { side, positionId } = order;
  const closesPosition = side === OrderSides.Sell && !!positionId && positionId !== NO_POSITION;
  return {
    ...model,
    messageType: TradingRequestTypes.FixedIncomeOrder,
    ...bond(order),
    ...(closesPosition ? { positionId } : {}),
  };
}

export function populateAmendFixedIncomeOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.AmendFixedIncomeOrder,
    orgClientOrderId: order.clientOrderId,
    ...bond(order),
  };
}

export function populateTreasuryBillOrder(model: OrderMessage, order: OrderToSend): OrderMessage {
  return {
    ...model,
    messageType: TradingRequestTypes.TreasuryBillOrder,
    portfolioID: order.securityAccountNumber,
    ...pick(order, 'exchangeCode', 'symbolCode', 'side', 'investmentAmount'),
  };
}

function strategy(order: OrderToSend): OrderMessage {
  return {
    investmentStrategy: order.symbolCode,
    portfolioID: order.securityAccountNumber,
    exchangeCode: order.exchangeCode,
    orderSide: order.side,
    ...narration(order),
  };
}

function fund(order: OrderToSend): OrderMessage {
  return {
    portfolioID: order.securityAccountNumber,
    ...pick(order, 'symbolCode', 'exchangeCode', 'side'),
    ...narration(order),
  };
}

/** The store's narration says that the customer was warned. */
function narration({ warningMode, storeNarration, currency }: OrderToSend): OrderMessage {
  return { ...(warningMode ? { storeNarration } : {}), ...(currency ? { currency } : {}) };
}

function bond(order: OrderToSend): OrderMessage {
  return {
    portfolioID: order.securityAccountNumber,
    ...pick(order, 'symbolCode', 'exchangeCode', 'side', 'investmentAmount', 'settlementDate'),
    ...(hasPrice(order.orderType) ? pick(order, 'orderPrice') : {}),
    ...pick(order, 'quantityMethod', 'masterId', 'principal', 'orderType', 'tifType', 'marketCode'),
    expireTime: wireExpiry(goodTillDate(order)),
  };
}
