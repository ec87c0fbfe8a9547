import { OrderGroup, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import type { TradeRecord } from '../accounts/accounts';
import { brokerOf } from '../accounts/customer-records';
import { feeFields, totalFees } from '../accounts/fees';
import { kindOf } from '../accounts/instrument-kind';
import { major, tidy } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import { wireTime } from '../accounts/times';
import type { Instrument } from '../market/instrument';
import { BUILT_PORTFOLIOS, isOffMarket } from './off-market-symbols';
import { isOpen, type Order, type Ticket } from './order';
import type { Pricing } from './pricing';

/** Writes an order as a whole record; what does not apply is left out. */
export function orderRecord(order: Order, instrument: Instrument | undefined, pricing: Pricing): TradeRecord {
  const { ticket } = order;
  const [exchange = '', symbol = ''] = ticket.key.split('~');
  return {
    clientOrderId: order.id,
    orgClientOrderId: order.originalId,
    securityAccountNumber: ticket.account,
    exchange,
    symbol: exchange === BUILT_PORTFOLIOS ? `${symbol}.${exchange}` : symbol,
    isin: instrument && kindOf(instrument) === 'bond' ? instrument.isin : undefined,
    side: ticket.side,
    orderType: ticket.orderType,
    tifType: ticket.tif,
    orderStatus: statusOf(order),
    responseText: order.reason,
    orderQuantity: ticket.quantity,
    filledQty: order.filled,
    orderDate: wireTime(order.placedAt),
    lastUpdatedTime: wireTime(order.changedAt),
    brokerId: brokerOf(exchange, ticket.account),
    ...priceFields(order),
    ...instructionFields(ticket),
    ...strategyFields(order),
    ...(instrument ? moneyFields(order, instrument, pricing) : {}),
    ...ticket.extra,
    // An amount has no price of its own.
    ...(isOffMarket(ticket.key) ? { orderType: OrderTypes.Market, orderPrice: undefined } : {}),
  };
}

/** Bond orders count as new until their first fill, also while they wait in the book. */
export function statusOf({ kind, status }: Order): OrderStatus {
  return kind === 'bond' && status === OrderStatus.QUEUED ? OrderStatus.PENDING_NEW : status;
}

function priceFields({ ticket, trailingStop }: Order): TradeRecord {
  const isBracket = ticket.stopLoss > 0 || ticket.takeProfit > 0;
  return {
    orderPrice: ticket.price,
    stopPrice: trailingStop ?? (ticket.stopPrice || ticket.stopLoss || undefined),
    maximumPrice: ticket.takeProfit || undefined,
    bracketStopLoss: isBracket ? ticket.stopLoss : undefined,
    bracketTakeProfit: isBracket ? ticket.takeProfit : undefined,
    trailType: ticket.trail?.type,
    trailValue: ticket.trail?.value,
  };
}

function instructionFields(ticket: Ticket): TradeRecord {
  return {
    expireTime: ticket.expireTime,
    tradeSession: ticket.session,
    orderCategory: ticket.category,
    conditionType: ticket.conditionType,
    condOrderField: ticket.condition?.field,
    condOrderOpperator: ticket.condition?.operator,
    condOrderValue: ticket.condition?.value,
    condOrderExpDate: ticket.condition && ticket.expireTime,
    minimumQuantity: ticket.minimumQuantity,
    maximumFlow: ticket.maximumFlow,
    dayOrder: ticket.dayOrder ? 1 : 0,
    isFractionalTrading: ticket.isFractional ? 1 : 0,
  };
}

function strategyFields({ id, kind, ticket }: Order): TradeRecord {
  const isInvestment = kind === 'fund' || kind === 'strategy';
  return {
    optionStrategy: ticket.optionStrategy,
    uniqueStrategyID: ticket.optionStrategy ? (ticket.strategyId ?? 'NONE') : undefined,
    multilegOrderId: kind === 'optionStrategy' ? id : undefined,
    orderGroup: kind === 'optionStrategy' ? OrderGroup.Strategy : OrderGroup.None,
    investmentRequestType: ticket.investmentRequest,
    investmentAmount: kind === 'bond' ? ticket.quantity : ticket.amount,
    investmentId: isInvestment ? ticket.lotId : undefined,
    positionId: isInvestment ? undefined : ticket.lotId,
  };
}

function moneyFields(order: Order, instrument: Instrument, pricing: Pricing): TradeRecord {
  const { settlementCurrency: currency } = instrument;
  const { value, fees, interest } = amountsOf(order, instrument, pricing);
  const net = value + interest + (isBuying(order.ticket.side) ? totalFees(fees) : -totalFees(fees));
  return {
    currency,
    orderVal: major(value, currency),
    netOrderValue: major(net, currency),
    accruedInterest: order.kind === 'bond' ? major(interest, currency) : undefined,
    filledValue: major(order.filledValue, currency),
    averagePrice: averagePrice(order),
    ...feeFields(fees, currency),
  };
}

/** Of an order that ended with a part filled, that part alone; of others also what they would still trade. */
function amountsOf(order: Order, instrument: Instrument, pricing: Pricing) {
  const { filledValue, fees, interest = 0 } = order;
  if (order.filled > 0 && !isOpen(order)) return { value: filledValue, fees, interest };
  return {
    value: filledValue + pricing.restValue(order, instrument),
    fees: pricing.fees(order, instrument),
    interest: pricing.interest(order, instrument),
  };
}

/** Of a strategy: what all its contracts have cost together. */
function averagePrice({ executions, filled, kind }: Order): number {
  const quantity =
    kind === 'optionStrategy' ? filled : executions.reduce((sum, execution) => sum + execution.quantity, 0);
  const total = executions.reduce((sum, execution) => sum + execution.quantity * execution.price, 0);
  return quantity > 0 ? tidy(total / quantity) : 0;
}
