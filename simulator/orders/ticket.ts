import { strategyId } from '@protocol/codes/options';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import {
  InvestmentRequestType,
  OrderCategory,
  OrderSides,
  OrderTypes,
  TifTypes,
  TradingSession,
} from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { OrderKind } from '@protocol/trade/order-messages';
import type { TradeRecord } from '../accounts/accounts';
import { Fields } from './fields';
import type { Leg, Ticket } from './order';

export const categoryByKind: Readonly<Record<OrderKind, OrderCategory>> = {
  normal: OrderCategory.NORMAL,
  conditional: OrderCategory.CONDITIONAL,
  futures: OrderCategory.FUTURES_ORDER,
  option: OrderCategory.OPTION_ORDER,
  optionStrategy: OrderCategory.OPTION_ORDER,
  cfd: OrderCategory.CFD_ORDER,
  fund: OrderCategory.FUND_ORDER,
  spot: OrderCategory.SPOT_ORDER,
  strategy: OrderCategory.INVESTMENT_STRATEGY,
  bond: OrderCategory.FIXED_INCOME,
  crypto: OrderCategory.CRYPTO,
  forex: OrderCategory.FOREX,
  treasuryBill: OrderCategory.US_Treasury,
  exercise: OrderCategory.OPTION_ORDER,
};

const KEPT = ['settlementDate', 'masterId', 'principal', 'marketCode', 'quantityMethod', 'bookKeeperCode', 'currency'];
const REDEMPTIONS: readonly number[] = [TradingRequestTypes.RedeemFundOrder, TradingRequestTypes.RedeemInvestmentOrder];
const TOP_UPS: readonly number[] = [TradingRequestTypes.TopUpFundOrder, TradingRequestTypes.TopUpInvestmentOrder];
/** Kinds that are ordered by an amount of money. */
const BY_AMOUNT: readonly OrderKind[] = ['fund', 'strategy', 'treasuryBill'];

/** Reads the `DAT` of a new order. */
export function readTicket(kind: OrderKind, type: number, data: TradeRecord): Ticket {
  const fields = new Fields(data);
  const legs = readLegs(fields);
  const [leg] = legs;
  const ticket: Ticket = {
    ...readInstructions(fields),
    account: fields.text('securityAccountNumber') || fields.text('portfolioID'),
    key: leg?.key ?? `${fields.text('exchangeCode')}~${fields.text('investmentStrategy') || fields.text('symbolCode')}`,
    side: leg?.side ?? (fields.text('side') || fields.text('orderSide') || defaultSide(type)),
    category: categoryOf(kind, fields),
    extra: fields.pick(KEPT),
  };
  return withKindFields(kind, type, fields, legs.length > 1 ? { ...ticket, legs } : ticket);
}

function readInstructions(fields: Fields): Omit<Ticket, 'account' | 'key' | 'side' | 'category' | 'extra'> {
  const bracket = readBracket(fields);
  return {
    orderType: fields.text('orderType') || OrderTypes.Market,
    tif: fields.number('tifType'),
    quantity: fields.number('orderQuantity'),
    price: fields.number('orderPrice'),
    ...bracket,
    minimumQuantity: fields.number('minimumQuantity'),
    maximumFlow: fields.number('maximumFlow'),
    dayOrder: fields.flag('dayOrder'),
    session: fields.flag('isOvernightSession')
      ? TradingSession.OVN_MARKET
      : fields.text('tradeSession') || TradingSession.MARKET_HOURS,
    conditionType: fields.number('conditionType'),
    isFractional: fields.flag('agreedToFractionalTrading'),
    ...readCondition(fields),
    ...readTrail(fields),
    ...(fields.text('expireTime') ? { expireTime: fields.text('expireTime') } : {}),
  };
}

/** A stop order's own price and the prices of a bracket travel in the same field. */
function readBracket(fields: Fields): Pick<Ticket, 'stopPrice' | 'stopLoss' | 'takeProfit'> {
  const isStop = [OrderTypes.Stop, OrderTypes.StopLimit].includes(fields.text('orderType') as OrderTypes);
  const isBracket = fields.number('conditionType') === Number(OrderConditionType.BRACKET);
  return {
    stopPrice: isStop && !isBracket ? fields.number('stopPrice') : 0,
    stopLoss: fields.number('bracketStopLoss') || (isStop && !isBracket ? 0 : fields.number('stopPrice')),
    takeProfit: fields.number('bracketTakeProfit') || fields.number('maximumPrice'),
  };
}

function readCondition(fields: Fields): Pick<Ticket, 'condition'> {
  const field = fields.number('condOrderField');
  if (field === 0 || fields.number('conditionType') === Number(OrderConditionType.BRACKET)) return {};
  const operator = fields.number(
    fields.has('condOrderOpperatorType') ? 'condOrderOpperatorType' : 'condOrderOpperator',
  );
  return { condition: { field, operator, value: fields.number('condOrderValue') } };
}

function readTrail(fields: Fields): Pick<Ticket, 'trail'> {
  return fields.text('orderType') === (OrderTypes.TrailingStop as string)
    ? { trail: { type: fields.number('trailType'), value: fields.number('trailValue') } }
    : {};
}

function readLegs(fields: Fields): readonly Leg[] {
  return fields.list('legList').map(leg => ({
    key: `${leg.text('exchangeCode') || 'OPRA'}~${leg.text('symbolCode')}`,
    side: leg.text('side') || leg.text('orderSide'),
  }));
}

function categoryOf(kind: OrderKind, fields: Fields): number {
  return (kind === 'normal' && fields.number('orderCategory')) || categoryByKind[kind];
}

function defaultSide(type: number): string {
  return REDEMPTIONS.includes(type) ? OrderSides.Sell : OrderSides.Buy;
}

function withKindFields(kind: OrderKind, type: number, fields: Fields, ticket: Ticket): Ticket {
  const lotId = fields.text('investmentId') || fields.text('positionId');
  const lot = lotId ? { lotId } : {};
  if (kind === 'bond') return { ...ticket, ...lot, quantity: fields.number('investmentAmount') };
  if (kind === 'option' || kind === 'optionStrategy') return { ...ticket, ...strategyFields(fields, ticket) };
  if (kind === 'exercise') return { ...ticket, side: OrderSides.Sell };
  if (BY_AMOUNT.includes(kind)) {
    const amount = fields.number('investmentAmount');
    const request = REDEMPTIONS.includes(type) || ticket.side === (OrderSides.Sell as string) ? 'REDEEM' : 'SUBSCRIBE';
    const investmentRequest = InvestmentRequestType[TOP_UPS.includes(type) ? 'TOPUP' : request];
    return { ...ticket, ...lot, tif: TifTypes.DAY_ORDER, investmentRequest, ...(amount ? { amount } : {}) };
  }
  const value = fields.number('orderValue');
  return ticket.isFractional && value && !ticket.quantity ? { ...ticket, amount: value } : ticket;
}

function strategyFields(fields: Fields, ticket: Ticket): Pick<Ticket, 'optionStrategy' | 'strategyId'> {
  const optionStrategy = fields.number('optionStrategy');
  if (!optionStrategy) return {};
  const contracts = (ticket.legs ?? [ticket]).map(({ key }) => key.slice(key.indexOf('~') + 1));
  const id = strategyId(optionStrategy, fields.text('baseSymbol'), contracts);
  return { optionStrategy, ...(id ? { strategyId: id } : {}) };
}

const AMENDED_NUMBERS = { orderQuantity: 'quantity', orderPrice: 'price', tifType: 'tif' } as const;
const AMENDED_EXTRAS = { minimumQuantity: 'minimumQuantity', maximumFlow: 'maximumFlow' } as const;

/** Fields that must be numbers wherever they are sent. */
export const ticketNumbers: readonly string[] = [
  ...Object.keys(AMENDED_NUMBERS),
  ...Object.keys(AMENDED_EXTRAS),
  'orderValue',
  'investmentAmount',
  'stopPrice',
  'maximumPrice',
  'bracketStopLoss',
  'bracketTakeProfit',
  'trailValue',
  'condOrderValue',
];

/** Applies an amendment: an absent field means unchanged, null means removed. */
export function amendTicket(ticket: Ticket, kind: OrderKind, data: TradeRecord): Ticket {
  const fields = new Fields(data);
  const numbers = Object.entries({ ...AMENDED_NUMBERS, ...AMENDED_EXTRAS })
    .filter(([name]) => fields.has(name))
    .map(([name, field]) => [field, fields.number(name)]);
  const orderType = fields.text('orderType') || ticket.orderType;
  const changed: Ticket = { ...ticket, ...(Object.fromEntries(numbers) as Partial<Ticket>), orderType };
  const amended = {
    ...changed,
    ...amendedPrices(fields, changed),
    ...(fields.has('dayOrder') ? { dayOrder: fields.flag('dayOrder') } : {}),
    ...(fields.has('trailValue') ? readTrail(new Fields({ trailType: ticket.trail?.type, ...data, orderType })) : {}),
    ...(kind === 'bond' && fields.has('investmentAmount') ? { quantity: fields.number('investmentAmount') } : {}),
  };
  if (!fields.has('expireTime')) return amended;
  const { expireTime: _expireTime, ...unlimited } = amended;
  return fields.text('expireTime') ? { ...unlimited, expireTime: fields.text('expireTime') } : unlimited;
}

function amendedPrices(fields: Fields, ticket: Ticket): Partial<Ticket> {
  const isBracket = ticket.conditionType === Number(OrderConditionType.BRACKET);
  const isStop = [OrderTypes.Stop, OrderTypes.StopLimit].includes(ticket.orderType as OrderTypes) && !isBracket;
  const stopField = fields.has('bracketStopLoss') ? 'bracketStopLoss' : 'stopPrice';
  const profitField = fields.has('bracketTakeProfit') ? 'bracketTakeProfit' : 'maximumPrice';
  return {
    ...(isStop && fields.has('stopPrice') ? { stopPrice: fields.number('stopPrice') } : {}),
    ...(!isStop && fields.has(stopField) ? { stopLoss: fields.number(stopField) } : {}),
    ...(fields.has(profitField) ? { takeProfit: fields.number(profitField) } : {}),
  };
}
