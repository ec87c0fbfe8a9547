import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { MarketStatus } from '@protocol/codes/market-data';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { BrokerageFixture, NIGHT_SHARE, orderData, SHARE, US_SHARE } from '../testing/brokerage-fixture';

const { CancelOrder, AmendOrder } = TradingRequestTypes;

describe('orders', () => {
  let brokerage: BrokerageFixture;

  beforeEach(() => {
    brokerage = new BrokerageFixture();
    brokerage.prices.offer(SHARE, 'asks', [250, 400], [251, 1000]);
    brokerage.prices.offer(SHARE, 'bids', [249, 700]);
  });

  it.each([
    // name, order, statuses after the answer, filled, cash, held back
    ['limit within the book', {}, '0 1', 400, 899.5, 150],
    ['limit that trades at once', { orderPrice: 251 }, '0 1 2', 1000, 748.9, 0],
    ['limit below the book', { orderPrice: 240 }, '0', 0, 1000, 240.5],
    ['market order', { orderType: OrderTypes.Market, orderPrice: null }, '0 1 2', 1000, 748.9, 0],
    [
      'market order beyond 5 per cent',
      { orderType: OrderTypes.Market, orderQuantity: 1500 },
      '0 1 1 4',
      1400,
      648.473,
      0,
    ],
    ['immediate or cancel', { tifType: TifTypes.IMMEDIATE_OR_CANCEL }, '0 1 4', 400, 899.5, 0],
    ['fill or kill without enough', { tifType: TifTypes.FILL_OR_KILL }, '0 4', 0, 1000, 0],
    ['fill or kill with enough', { tifType: TifTypes.FILL_OR_KILL, orderPrice: 251 }, '0 1 2', 1000, 748.9, 0],
    ['minimum quantity', { minimumQuantity: 500 }, '0 4', 0, 1000, 0],
    ['stop above the last price', { orderType: OrderTypes.Stop, stopPrice: 255 }, 'T', 0, 1000, 268],
  ])('%s', (_name, data, statuses, filled, balance, blocked) => {
    const id = brokerage.buy(data);
    expect(brokerage.order(id)['orderStatus']).toBe(OrderStatus.PENDING_NEW);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe(statuses);
    expect(brokerage.order(id)['filledQty']).toBe(filled);
    expect(brokerage.cash()).toMatchObject({ balance, blockAmount: blocked });
    expect(brokerage.holding(SHARE)?.['qty'] ?? 0).toBe(filled);
  });

  it('answers first, and the same again for a repeated request', () => {
    const first = brokerage.send(1, orderData(), '1', 'same');
    expect(first).toMatchObject({ type: 101, responseStatus: 1, order: { orderStatus: 'A', orderVal: 250 } });
    expect(brokerage.told).toEqual({});
    expect(brokerage.send(1, orderData(), '1', 'same')).toEqual(first);
    expect(brokerage.orders.list(['S1'])).toHaveLength(1);
  });

  it('lists what has ended until midnight in the Gulf, and what ends just after it, too', () => {
    const hours = 3_600_000;
    const listed = () => brokerage.orders.list(['S1']).length;
    brokerage.buy({ orderPrice: 251, orderQuantity: 400 });
    brokerage.wait(12 * hours);
    expect(listed()).toBe(1);
    brokerage.wait(2 * hours);
    expect(listed()).toBe(0);
    brokerage.buy({ orderPrice: 251, orderQuantity: 400 });
    brokerage.wait();
    expect(listed()).toBe(1);
  });

  it('amends with a new id that carries the fills', () => {
    const id = brokerage.buy();
    brokerage.wait();
    const answer = brokerage.send(AmendOrder, { orgClientOrderId: id, orderQuantity: 1200, orderPrice: 245 });
    const amended = String(answer.order['clientOrderId']);
    expect(answer.order).toMatchObject({ orgClientOrderId: id, orderStatus: '1', filledQty: 400, orderQuantity: 1200 });
    expect(brokerage.told[amended]).toBeUndefined();
    brokerage.wait();
    // Whoever has not sent the amendment must learn of the order that it made.
    expect([brokerage.statuses(id), brokerage.statuses(amended)]).toEqual(['0 1 r', '1']);
    expect(brokerage.cash()).toMatchObject({ blockAmount: 196 });
    brokerage.prices.cross(SHARE, 'SELL', 245, 800);
    brokerage.wait();
    expect(brokerage.order(amended)).toMatchObject({ orderStatus: '2', filledQty: 1200, filledValue: 296 });
    expect(brokerage.cash()).toMatchObject({ balance: 703.5, blockAmount: 0 });
  });

  it('keeps the place in the book when an order only becomes smaller', () => {
    const first = brokerage.buy({ orderPrice: 240 });
    brokerage.buy({ orderPrice: 240, orderQuantity: 300 });
    brokerage.wait();
    brokerage.send(AmendOrder, { orgClientOrderId: first, orderQuantity: 600 });
    brokerage.wait();
    expect(brokerage.prices.standing(SHARE)).toEqual([600, 300]);
  });

  it('refuses an amendment below the filled quantity under a fresh id', () => {
    const id = brokerage.buy();
    brokerage.wait();
    const answer = brokerage.send(AmendOrder, { orgClientOrderId: id, orderQuantity: 300 });
    expect(answer).toMatchObject({ responseStatus: 0, order: { orderStatus: '8', orgClientOrderId: id } });
    expect(answer.order['clientOrderId']).not.toBe(id);
    expect(brokerage.order(id)['orderStatus']).toBe('1');
  });

  it('cancels the rest and gives its money back', () => {
    const id = brokerage.buy();
    brokerage.wait();
    const answer = brokerage.send(CancelOrder, { orgClientOrderId: id });
    expect(answer.order['orderStatus']).toBe('6');
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('0 1 4');
    expect(brokerage.order(id)).toMatchObject({ filledQty: 400, orderVal: 100, netOrderValue: 100.5 });
    expect(brokerage.cash()).toMatchObject({ blockAmount: 0 });
    expect(brokerage.prices.standing(SHARE)).toEqual([]);
  });

  it('refuses to cancel what was filled first', () => {
    const id = brokerage.buy({ orderPrice: 240 });
    brokerage.orders.fill(id, 1000);
    const answer = brokerage.send(CancelOrder, { orgClientOrderId: id });
    expect(answer).toMatchObject({ responseStatus: 0, rejectReason: 'The order is already filled' });
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('2');
  });

  it('queues outside trading hours, cancels at the opening and expires at the close', () => {
    brokerage.prices.setSession('GLF', MarketStatus.Close);
    const [kept, cancelled] = [brokerage.buy({ orderPrice: 240 }), brokerage.buy({ orderPrice: 240 })];
    brokerage.wait();
    expect(brokerage.send(CancelOrder, { orgClientOrderId: cancelled }).order['orderStatus']).toBe('x');
    brokerage.wait();
    brokerage.prices.setSession('GLF', MarketStatus.Open, '20250605');
    brokerage.wait();
    expect(brokerage.statuses(cancelled)).toBe('0 4');
    expect(brokerage.prices.standing(SHARE)).toEqual([1000]);
    brokerage.prices.setSession('GLF', MarketStatus.Close);
    brokerage.wait();
    expect(brokerage.statuses(kept)).toBe('0 C');
    expect(brokerage.cash()).toMatchObject({ balance: 1000, blockAmount: 0 });
  });

  it('sells at the market once the price has reached a stop', () => {
    brokerage.buy({ orderPrice: 251 });
    brokerage.wait();
    const stop = brokerage.buy({
      side: OrderSides.Sell,
      orderType: OrderTypes.Stop,
      stopPrice: 245,
      orderQuantity: 500,
    });
    brokerage.wait();
    brokerage.prices.trade(SHARE, 245);
    brokerage.wait();
    expect(brokerage.statuses(stop)).toBe('T 0 2');
  });

  it('sells nothing on a later day when the stop held for one', () => {
    brokerage.buy({ orderPrice: 251 });
    brokerage.wait();
    const stop = { side: OrderSides.Sell, orderType: OrderTypes.Stop, stopPrice: 245, orderQuantity: 300 };
    const today = brokerage.buy(stop);
    const always = brokerage.buy({ ...stop, tifType: TifTypes.GOOD_TILL_CANCEL });
    brokerage.wait();
    brokerage.prices.setSession('GLF', MarketStatus.Close);
    brokerage.wait();
    brokerage.prices.setSession('GLF', MarketStatus.Open, '20250605');
    brokerage.prices.trade(SHARE, 245);
    brokerage.wait();
    expect([today, always].map(id => brokerage.statuses(id))).toEqual(['T C', 'T 0 2']);
  });

  it('lets a trailing stop follow the price up, never down, and tells each new level', () => {
    brokerage.prices.offer(US_SHARE, 'asks', [100, 50]);
    brokerage.prices.offer(US_SHARE, 'bids', [99, 50]);
    const us = { securityAccountNumber: 'S2', exchangeCode: 'NSDQ', symbolCode: 'ACME', orderQuantity: 50 };
    brokerage.buy({ ...us, orderPrice: 100 });
    brokerage.wait();
    const trail = { orderType: OrderTypes.TrailingStop, trailType: 1, trailValue: 5 };
    const id = brokerage.buy({ ...us, ...trail, side: OrderSides.Sell, orderPrice: undefined });
    for (const price of [110, 120, 115]) {
      brokerage.wait();
      brokerage.prices.trade(US_SHARE, price);
    }
    expect([brokerage.statuses(id), brokerage.orders.find('1', id)?.['stopPrice']]).toEqual(['T T T', 114]);
    brokerage.prices.trade(US_SHARE, 114);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('T T T 0 2');
  });

  it('sends an overnight order to the exchange of the night', () => {
    const us = { securityAccountNumber: 'S2', exchangeCode: 'NSDQ', symbolCode: 'ACME', orderQuantity: 10 };
    brokerage.prices.setSession('USON', MarketStatus.Close);
    const id = brokerage.buy({ ...us, orderPrice: 100, isOvernightSession: 1 });
    brokerage.wait();
    expect(brokerage.prices.standing(US_SHARE)).toEqual([]);
    brokerage.prices.offer(NIGHT_SHARE, 'asks', [100, 10]);
    brokerage.prices.setSession('USON', MarketStatus.OverNight);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('0 2');
    expect(brokerage.holding(US_SHARE, 'S2')).toMatchObject({ qty: 10 });
  });

  it('waits for the condition of a conditional order', () => {
    const condition = { condOrderField: 1, condOrderOpperatorType: 2, condOrderValue: 245, conditionType: 2 };
    const id = brokerage.buy({ ...condition, orderCategory: 3 }, TradingRequestTypes.ConditionalOrder);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('T');
    brokerage.prices.trade(SHARE, 244);
    brokerage.wait();
    expect(brokerage.statuses(id)).toBe('T 0 1');
  });

  it('sells nothing twice when day orders and others sell the same shares', () => {
    brokerage.prices.offer(US_SHARE, 'asks', [100, 1000]);
    const share = { securityAccountNumber: 'S2', exchangeCode: 'NSDQ', symbolCode: 'ACME', orderQuantity: 10 };
    const sale = { ...share, side: OrderSides.Sell, orderPrice: 120, tifType: TifTypes.GOOD_TILL_CANCEL };
    const sell = (dayOrder: number) =>
      brokerage.send(TradingRequestTypes.NormalOrder, orderData({ ...sale, dayOrder }));

    brokerage.buy({ ...share, orderPrice: 100 });
    brokerage.wait();
    const { order } = sell(0);
    brokerage.wait();
    expect(brokerage.send(AmendOrder, { orgClientOrderId: order['clientOrderId'], dayOrder: 1 }).responseStatus).toBe(
      0,
    );

    const bracket = { conditionType: OrderConditionType.BRACKET, bracketTakeProfit: 130, orderQuantity: 4 };
    brokerage.buy({ ...share, ...bracket, orderPrice: 100, dayOrder: 1 });
    brokerage.wait();
    expect(sell(1).responseStatus).toBe(0);
    brokerage.buy({ ...share, orderPrice: 100, dayOrder: 1 });
    brokerage.wait();
    expect(sell(1).responseStatus).toBe(1);
    // What is left of a day's purchases is an ordinary holding on the next day.
    brokerage.wait(86_400_000);
    expect(sell(0).responseStatus).toBe(0);
  });

  it('goes on after a restart', () => {
    const id = brokerage.buy();
    brokerage.wait();
    const saved: unknown = JSON.parse(JSON.stringify([brokerage.accounts.snapshot(), brokerage.orders.snapshot()]));
    const restarted = new BrokerageFixture();
    const [accounts, orders] = saved as [unknown, unknown];
    restarted.accounts.restore(accounts);
    restarted.orders.restore(orders);
    expect(restarted.prices.standing(SHARE)).toEqual([600]);
    restarted.prices.cross(SHARE, 'SELL', 250, 600);
    restarted.wait();
    expect(restarted.order(id)).toMatchObject({ orderStatus: '2', filledQty: 1000 });
    expect(restarted.cash()).toMatchObject({ balance: 749.5, blockAmount: 0 });
  });
});
