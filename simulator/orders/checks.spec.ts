/*
 * Sends requests through a whole simulated brokerage and compares the refusals word for word with
 * what a customer would read. The first test changes one valid order field by field, the second
 * covers missing conditions and missing rights, and the third makes sure that answers do not
 * reveal what other customers own. Besides the answers, the tests look at cash and at the book,
 * because a refused request must leave both as they were.
 */
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { BrokerageFixture, orderData, SHARE } from '../testing/brokerage-fixture';

describe('checks of an order', () => {
  const brokerage = new BrokerageFixture();

  // Each row overrides fields of an otherwise valid order. The checks stop at the first reason, so
  // a row has to pass all checks that come before its own. A minimum of 1000 equals the ordered
  // quantity and thus means all or none, while 2000 exceeds it.
  it.each([
    ['no quantity', { orderQuantity: 0 }, 'Enter a quantity above 0'],
    ['a text as quantity', { orderQuantity: 'many' }, 'Wrong parameters'],
    ['part of a share', { orderQuantity: 1.5 }, 'This quantity is not possible'],
    ['no price', { orderPrice: 0 }, 'Enter a price above 0'],
    ['a negative price', { orderPrice: -250 }, 'Enter a price above 0'],
    ['a price off the ticks', { orderPrice: 250.3 }, 'Prices move in steps of 0.5'],
    [
      'a side that the exchange does not know',
      { side: OrderSides.ShortSell },
      'This side is not allowed on this exchange',
    ],
    ['an order type', { orderType: OrderTypes.TrailingStop }, 'This order type is not allowed'],
    ['a time in force', { tifType: TifTypes.MONTH }, 'This time in force is not allowed'],
    ['a session', { tradeSession: 'PRE' }, 'This exchange does not trade in that session'],
    ['more than the money', { orderQuantity: 4000 }, 'Not enough buying power'],
    [
      'more than the holding',
      { side: OrderSides.Sell },
      'You do not hold this quantity, or other orders already sell it',
    ],
    ['a minimum above the quantity', { minimumQuantity: 2000 }, 'The minimum quantity is above the quantity'],
    ['all or none below its value', { minimumQuantity: 1000 }, 'All-or-none orders start at 1000'],
    ['a bracket on the wrong side', { bracketStopLoss: 260 }, 'The stop loss must lie below the price'],
    ['an unknown symbol', { symbolCode: 'NONE' }, 'Unknown symbol'],
    [
      'an exchange of another account',
      { exchangeCode: 'OPRA', symbolCode: 'ACME\\25F20\\100' },
      'This account cannot trade on this exchange',
    ],
    [
      'a date that has passed',
      { tifType: TifTypes.GOOD_TILL_DATE, expireTime: '20250601000000' },
      'The expiry date has passed',
    ],
  ])('refuse %s', (_name, data, reason) => {
    const answer = brokerage.send(TradingRequestTypes.NormalOrder, orderData(data));
    expect(answer).toMatchObject({
      responseStatus: 0,
      rejectReason: reason,
      order: { orderStatus: '8', responseText: reason },
    });
    // Nothing may stay held back for an order that was refused.
    expect(brokerage.cash()).toMatchObject({ balance: 1000, blockAmount: 0 });
  });

  it('refuse a conditional order without a condition, and rights that were not granted', () => {
    const { ConditionalOrder, NormalOrder } = TradingRequestTypes;
    // Customer 2 needs an account of his own here; otherwise the request would fail on the account
    // before his rights are looked at.
    const own = { securityAccountNumber: 'S9' };
    const condition = { condOrderField: 1, condOrderOpperatorType: 1, condOrderValue: 240 };
    expect(brokerage.send(ConditionalOrder, orderData()).rejectReason).toBe('A conditional order needs a condition');
    expect(brokerage.send(ConditionalOrder, orderData({ ...own, ...condition }), '2').rejectReason).toBe(
      'You are not entitled to conditional orders',
    );
    expect(brokerage.send(NormalOrder, orderData({ ...own, bracketStopLoss: 240 }), '2').rejectReason).toBe(
      'You are not entitled to bracket orders',
    );
  });

  // If the answers differed, a customer could find out which account and order numbers exist by
  // trying them.
  it('answer alike for a foreign account or order and for one that does not exist', () => {
    const foreign = brokerage.buy({ orderPrice: 240 });
    const refused = { responseStatus: 0, errorCode: 9, rejectReason: 'Wrong parameters' };
    for (const securityAccountNumber of ['S1', 'S404', 'C9']) {
      expect(brokerage.send(TradingRequestTypes.NormalOrder, orderData({ securityAccountNumber }), '2')).toMatchObject(
        refused,
      );
    }
    for (const orgClientOrderId of [foreign, '404']) {
      expect(brokerage.send(TradingRequestTypes.CancelOrder, { orgClientOrderId }, '2')).toMatchObject(refused);
      expect(brokerage.send(TradingRequestTypes.AmendOrder, { orgClientOrderId, orderPrice: 1 }, '2')).toMatchObject(
        refused,
      );
      expect(brokerage.orders.find('2', orgClientOrderId)).toBeUndefined();
    }
    brokerage.wait();
    // The full quantity still stands in the book, so neither the cancellation nor the change by
    // customer 2 has reached the order.
    expect(brokerage.prices.standing(SHARE)).toEqual([1000]);
  });
});
