/*
 * Gives the simulator its orders at the start by two routes. Booked trades and treasury bills are
 * written straight into the store as filled orders, and so is one expired order. The others are
 * sent as requests through `orders.handle`, so that their state comes out of ordinary order
 * handling. Prices of these are shares of the last trade price, so the market has to have quotes
 * before the seed runs. Ids returned by `handle` are what the later cancel, amend and fill steps
 * work on.
 */
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { OrderSides, OrderStatus, OrderTypes, TifTypes, TradingSession } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import type { OrderKind } from '@protocol/trade/order-messages';
import type { TradeRecord } from '../accounts/accounts';
import { addFees, NO_FEES, toldCommission } from '../accounts/fees';
import { kindOf, type InstrumentKind } from '../accounts/instrument-kind';
import { major } from '../accounts/money';
import type { BookedTrade, TreasuryBill } from '../accounts/state';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { newOrder, type Order, type Ticket } from '../orders/order';
import type { OrderSeed, OrderSeedParts } from '../orders/order-seed';
import { onTick } from '../orders/pricing';
import { categoryByKind } from '../orders/ticket';

const DAY_MS = 86_400_000;
/**
 * Has to stay the id of a customer in the customer seed: the option and bond orders are sent in
 * this name for accounts S1002 and S1004.
 */
const SARA = '700123';
/** Share of the market's price at which nobody sells. */
const FAR_BELOW = 0.3;
/** Nothing is awaited of an order that is over. */
const settled = { requestId: '', isConditionMet: true, isStopMet: true } as const;

/** Past executions as filled orders, and for some customers an order in every state that lasts. */
export const orderSeed: OrderSeed = parts => {
  const { bills, securities, trades } = parts.accounts.books.data();
  for (const trade of trades) parts.store.add(pastOrder(trade, kindOfOrder(parts.market, trade.key)));
  // A bill names its account but not its customer, so the owner is looked up among the securities
  // accounts. An account that is absent there leaves the user id empty.
  for (const bill of bills) parts.store.add(billOrder(bill, securities[bill.account]?.userId ?? ''));
  // Three customers get the same set of orders. User and account are listed as pairs because a
  // request carries both.
  for (const [userId, account] of [
    [SARA, 'S1001'],
    ['700125', 'S1201'],
    ['700128', 'S1501'],
  ] as const) {
    addOrders(parts, userId, account);
  }
  addContracts(parts);
  addBond(parts);
};

/**
 * A kind without an entry, such as a share, falls back to `normal` in `kindOfOrder`.
 */
const KINDS: Partial<Record<InstrumentKind, OrderKind>> = {
  option: 'option',
  fund: 'fund',
  strategy: 'strategy',
  bond: 'bond',
  crypto: 'crypto',
  future: 'futures',
  cfd: 'cfd',
  currency: 'forex',
};

function kindOfOrder(market: Market, key: SymbolKey): OrderKind {
  const instrument = market.instruments.get(key);
  // An instrument that the market doesn't list counts as `normal` too, so an old trade still
  // becomes an order.
  return (instrument && KINDS[kindOf(instrument)]) ?? 'normal';
}

/**
 * The few fields that a booked trade, a treasury bill and the expired order can all supply;
 * `ticketOf` fills in the rest.
 */
type TradedFields = Pick<BookedTrade, 'account' | 'key' | 'side' | 'quantity' | 'price'>;

/**
 * Writes every order as a plain limit order for the day, whatever led to the trade. Only the
 * category depends on the kind, so a caller that leaves the kind out gets the category of a normal
 * order.
 */
function ticketOf({ account, key, side, quantity, price }: TradedFields, kind: OrderKind = 'normal'): Ticket {
  return {
    account,
    key,
    side,
    orderType: OrderTypes.Limit,
    tif: TifTypes.DAY_ORDER,
    quantity,
    price,
    stopPrice: 0,
    stopLoss: 0,
    takeProfit: 0,
    minimumQuantity: 0,
    maximumFlow: 0,
    dayOrder: false,
    session: TradingSession.MARKET_HOURS,
    category: categoryByKind[kind],
    conditionType: 0,
    isFractional: false,
    extra: {},
  };
}

/**
 * The trade counts as one single execution, whose quantity equals the filled quantity set by
 * `filledOrder`. Value and fees come from the booking instead of being worked out again, so that
 * order and books agree. They stand after the spread, which would otherwise overwrite them.
 */
function pastOrder(trade: BookedTrade, kind: OrderKind): Order {
  const { time, price, quantity, orderId, userId, value, fees } = trade;
  return {
    ...filledOrder({ id: orderId, userId, kind, ticket: ticketOf(trade, kind) }, time),
    filledValue: value,
    fees: addFees(NO_FEES, fees),
    executions: [{ id: trade.id, time, price, quantity, commission: toldCommission(fees) }],
  };
}

function filledOrder(values: Pick<Order, 'id' | 'userId' | 'kind' | 'ticket'>, time: number): Order {
  // The filled quantity is taken from the ticket, so nothing of the order is left open.
  const { quantity: filled } = values.ticket;
  const status = OrderStatus.FILLED;
  return newOrder({ ...values, ...settled, status, filled }, time);
}

function billOrder({ id, account, key, amount, boughtAt }: TreasuryBill, userId: string): Order {
  // The amount becomes the quantity at a price of 1, so that quantity times price is the money
  // invested. `filledValue` keeps the amount as it was booked, before the conversion by `major`.
  const quantity = major(amount, 'USD');
  const kind = 'treasuryBill';
  const ticket = { ...ticketOf({ account, key, side: OrderSides.Buy, quantity, price: 1 }, kind), amount: quantity };
  return { ...filledOrder({ id, userId, kind, ticket }, boughtAt), filledValue: amount };
}

/** An option and a straddle on a share, for a fraction of what they cost. */
function addContracts({ orders, market }: OrderSeedParts): void {
  const underlying = 'ACME';
  const contracts = market.symbolsOf('OPRA').filter(({ extra }) => extra['underlingStock'] === underlying);
  // The last matching call sets date and strike; the put must have both in common with it, or the
  // two wouldn't make a straddle.
  const call = contracts.findLast(({ extra }) => extra['optionType'] === Number(OptionType.Call));
  const put = contracts.find(
    ({ extra }) =>
      extra['optionType'] === Number(OptionType.Put) &&
      extra['optionDate'] === call?.extra['optionDate'] &&
      extra['strikePrice'] === call?.extra['strikePrice'],
  );
  // Without a matching pair neither order is sent, not even the one for the call alone.
  if (!call || !put) return;
  const order = (optionStrategy: OptionStrategyType, symbols: readonly Instrument[]): void => {
    // Adds up the last prices of the legs: 4 and 3 make 7, and 30 % of that is 2.1 before rounding
    // to a tick. A leg without a quote adds 0. The tick size is that of the call for both orders.
    const price = symbols.reduce((sum, { key }) => sum + (market.quote(key)?.lastTradePrice ?? 0), 0) * FAR_BELOW;
    orders.handle({
      userId: SARA,
      type: TradingRequestTypes.OptionOrder,
      requestId: '',
      data: {
        portfolioID: 'S1002',
        exchangeCode: 'NSDQ',
        baseSymbol: underlying,
        optionStrategy,
        orderQuantity: 1,
        orderType: OrderTypes.Limit,
        tifType: TifTypes.GOOD_TILL_CANCEL,
        orderPrice: onTick(price, market.tickSize(call.key, price), 1),
        legList: symbols.map(({ exchangeCode, symbolCode }) => ({ exchangeCode, symbolCode, side: OrderSides.Buy })),
      },
    });
  };
  order(OptionStrategyType.LongCall, [call]);
  order(OptionStrategyType.LongStraddle, [call, put]);
}

function addBond({ orders, market }: OrderSeedParts): void {
  // Must name the same bond as the exchange and symbol codes in the request below, since the price
  // is looked up by this key.
  const key = 'BOND~B2';
  // A tenth below the last price: 100 gives 90 before rounding. The request states an amount to
  // invest instead of a quantity.
  const price = (market.quote(key)?.lastTradePrice ?? 0) * 0.9;
  orders.handle({
    userId: SARA,
    type: TradingRequestTypes.FixedIncomeOrder,
    requestId: '',
    data: {
      portfolioID: 'S1004',
      exchangeCode: 'BOND',
      symbolCode: 'B2',
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      tifType: TifTypes.GOOD_TILL_CANCEL,
      investmentAmount: 10_000,
      orderPrice: onTick(price, market.tickSize(key, price), 1),
    },
  });
}

/**
 * Sends one order after another for an account, each meant to rest in a different state. Prices
 * are taken from the market at the moment of the call.
 */
function addOrders(parts: OrderSeedParts, userId: string, account: string): void {
  const { orders, store, market, now } = parts;
  /** Far enough from the market to stay as it is for a while. */
  const priceAt = (symbolCode: string, share: number): number => {
    const key = `GLF~${symbolCode}`;
    const price = (market.quote(key)?.lastTradePrice ?? 0) * share;
    return onTick(price, market.tickSize(key, price), 1);
  };
  // Returns the id that the order was given, which cancel, amend and fill need to find it again.
  const send = (type: TradingRequestTypes, data: TradeRecord): string => {
    const answer = orders.handle({ userId, type, requestId: '', data });
    return String(answer.order['clientOrderId']);
  };
  // `data` is spread last, so a caller can replace any default, such as side, quantity or price.
  const order = (symbolCode: string, share: number, data: TradeRecord = {}): string =>
    send(TradingRequestTypes.NormalOrder, {
      securityAccountNumber: account,
      exchangeCode: 'GLF',
      symbolCode,
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      tifType: TifTypes.GOOD_TILL_CANCEL,
      orderQuantity: 1000,
      orderPrice: priceAt(symbolCode, share),
      ...data,
    });
  order('1010', 0.9);
  order('1010', 1.1, { side: OrderSides.Sell });
  // Fills 800 of 2000 and so leaves 1200 open. The execution is handed in directly, because a bid
  // 5 % below the market wouldn't meet a seller at once.
  const partlyFilled = { price: priceAt('1010', 0.95), quantity: 800 };
  parts.fill(order('1010', 0.95, { orderQuantity: 2000 }), partlyFilled);
  // The null replaces the default limit price, as this order has only a stop price, 10 % above the
  // market for a purchase.
  order('1011', 1.1, { orderType: OrderTypes.Stop, orderPrice: null, stopPrice: priceAt('1011', 1.1) });
  order('1016', 0.9, { orderQuantity: 10_000_000 });
  // The inner call runs first: the order has to exist before its id can go into the cancellation.
  // The amendment below works the same way, from 92 % down to 91 % of the price.
  send(TradingRequestTypes.CancelOrder, { orgClientOrderId: order('1021', 0.88) });
  send(TradingRequestTypes.AmendOrder, {
    orgClientOrderId: order('1026', 0.92),
    orderPrice: priceAt('1026', 0.91),
  });
  // Goes straight into the store, since an order sent now couldn't have expired already. It is
  // dated one day back and changed now, with an id from the store's own sequence.
  const expired = { account, key: 'GLF~1031', side: OrderSides.Buy, quantity: 500, price: priceAt('1031', 0.85) };
  const unfilled = { ...settled, kind: 'normal', ticket: ticketOf(expired), status: OrderStatus.EXPIRED } as const;
  store.add(newOrder({ id: store.nextId('normal'), userId, ...unfilled, changedAt: now }, now - DAY_MS));
}
