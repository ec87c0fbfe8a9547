import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderTypes } from '@protocol/codes/orders';
import { chosenTerms, likenessOf, showsAmendment } from './order-terms';

describe('A record of the brokerage', () => {
  it.each([
    ['by its symbol', { symbolCode: '1010' }, { symbol: '1010', isin: 'XS1' }, true],
    ['by its ISIN', { symbolCode: 'XS1' }, { symbol: '1010', isin: 'XS1' }, true],
    ['by draft and exchange of a built portfolio', { investmentStrategy: '4711' }, { symbol: '4711.GLF' }, true],
    ['by a contract of a strategy', { legList: [{ exchangeCode: 'GLF', symbolCode: 'PUT' }] }, { symbol: 'PUT' }, true],
    ['but by nothing else', { symbolCode: '1010' }, { symbol: '1020' }, false],
    ['nor by an ISIN that neither has', { legList: [] }, { symbol: '1010', isin: '' }, false],
    ['nor with another size', { symbolCode: '1010', orderQuantity: 5 }, { symbol: '1010', orderQuantity: 6 }, false],
    ['nor where it replaces another order', { symbolCode: '1010' }, { symbol: '1010', orgClientOrderId: '7' }, false],
    ['whatever price it gives', { symbolCode: '1010', orderPrice: 250 }, { symbol: '1010', orderPrice: 249 }, true],
  ])('shows what was ordered %s', (_, message, record, expected) => {
    expect(likenessOf({ exchangeCode: 'GLF', ...message }, { exchange: 'GLF', ...record }) > 0).toBe(expected);
  });

  it('is rather of the order with which it agrees in more', () => {
    const [usual, day] = [0, 1].map(dayOrder =>
      likenessOf(
        { exchangeCode: 'GLF', symbolCode: '1010', dayOrder },
        { exchange: 'GLF', symbol: '1010', dayOrder: 1 },
      ),
    );
    expect(day).toBeGreaterThan(usual ?? NaN);
  });

  const former = { orderPrice: 250, maximumPrice: 270, expireTime: '20270301000000' };
  const other = { symbol: '1010', orderType: OrderTypes.Limit };
  const whole = { ...other, ...former };

  it.each([
    ['a level that was changed', { maximumPrice: 280 }, { maximumPrice: 280 }, true],
    ['a level that was taken off', { maximumPrice: null }, { ...whole, maximumPrice: undefined }, true],
    ['the last day, with or without a time', { expireTime: '20270401000000' }, { expireTime: '20270401' }, true],
    ['not a part of it', { orderPrice: 249, maximumPrice: 280 }, { ...whole, orderPrice: 249 }, false],
    ['nothing by news of a trade', { maximumPrice: 280 }, { filledQty: 5 }, false],
    ['nothing by a level that was reached', { maximumPrice: 280 }, { ...whole, maximumPrice: 0 }, false],
    ['nothing by a level under its other name', { maximumPrice: null }, { ...other, bracketTakeProfit: 270 }, false],
    ['a level that it tells under its other name', { maximumPrice: 280 }, { bracketTakeProfit: 280 }, true],
    ['nothing by what stays as it was', { orderPrice: 250 }, whole, false],
  ])('shows of an amendment %s', (_, change, record, expected) => {
    expect(showsAmendment({ ...former, ...change }, former, record)).toBe(expected);
  });
});

describe('An order that is given again', () => {
  const purchase = { symbolCode: '1010', investmentAmount: 500 };
  const sale = { conditionType: OrderConditionType.BRACKET, orderCategory: OrderCategory.CONDITIONAL, stopPrice: 240 };

  it.each([
    ['a bond is worth more', { ...purchase, principal: 499 }, { ...purchase, principal: 501 }],
    ['he has agreed for good', { ...purchase, consentEnabled: 1 }, { ...purchase, consentEnabled: 0 }],
    ['the fund is held by now', purchase, { orgClientOrderId: 'I1', ...purchase, investmentId: 'I1' }],
    ['the shares that it protects have risen', { ...sale, orderPrice: 250 }, { ...sale, orderPrice: 255 }],
    [
      'its ticket was used before',
      { ...purchase, maximumFlow: 0, expireTime: null },
      { ...purchase, clientOrderId: '' },
    ],
  ])('is the same, though %s', (_, first, second) => {
    expect(JSON.stringify(chosenTerms(second))).toBe(JSON.stringify(chosenTerms(first)));
  });

  it.each([
    ['another investment', { ...purchase, investmentId: 'I1' }, { ...purchase, investmentId: 'I2' }],
    ['another contract', { legList: [{ symbolCode: 'CALL' }] }, { legList: [{ symbolCode: 'PUT' }] }],
    ['another price', { ...purchase, orderPrice: 250 }, { ...purchase, orderPrice: 251 }],
  ])('is another one with %s', (_, first, second) => {
    expect(chosenTerms(second)).not.toEqual(chosenTerms(first));
  });
});
