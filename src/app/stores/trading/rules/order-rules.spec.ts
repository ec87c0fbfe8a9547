import { HoldingType } from '@protocol/codes/accounts';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { OptionOrderSubmissionType, OrderSubmissionType } from '@app/constants/order-submission-types';
import { HoldingEntity } from '../holdings/holding-entity';
import { HoldingFields } from '../holdings/holding-fields';
import { OrderEntity } from '../orders/order-entity';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { DuplicateOrders } from './duplicate-orders';
import { canAmend, canBracketFollow, canCancel, closingSide, tifChoices } from './order-permissions';
import { orderValue, referencePrice } from './order-value';
import { checkTick, nearestTick, tickAt } from './price-tick';
import { freeQuantity, sellableQuantity } from '../holdings/sellable-quantity';

const { Buy, Sell, BuyToCover } = OrderSides;

describe('prices between two ticks', () => {
  const bands = [
    { minPrice: 0, maxPrice: 100, decimalPlaces: 1, tickValue: 0.1 },
    { minPrice: 100, maxPrice: -1, decimalPlaces: 1, tickValue: 0.5 },
    { minPrice: 500, maxPrice: -1, decimalPlaces: 0 },
  ];

  it.each([
    [0.05, 10.12, { validateRequired: true, tickValue: 0.05 }],
    [0.05, 10.15, { validateRequired: false }],
    [0.1, 250.3, { validateRequired: false }],
    [undefined, 10.12, { validateRequired: false }],
  ])('are found by a tick of %s for %s', (tick, price, check) => {
    expect(checkTick(tick, price)).toEqual(check);
  });

  it('move to the nearest one of their band', () => {
    expect([99.96, 100.2, 100.26].map(price => nearestTick(tickAt(bands, price), price))).toEqual([100, 100, 100.5]);
    expect(tickAt([{ minPrice: 0, maxPrice: -1, decimalPlaces: 2, tickValue: 0 }], 5)).toBeUndefined();
  });
});

describe('the value of an order', () => {
  const quote = { bestAskPrice: 251, bestBidPrice: 249, lastTradePrice: 250 };

  it.each([
    [OrderTypes.Limit, Buy, quote, 240],
    [OrderTypes.StopLimit, Buy, quote, 240],
    [OrderTypes.Stop, Buy, quote, 245],
    [OrderTypes.Market, Buy, quote, 251],
    [OrderTypes.Market, Sell, quote, 249],
    [OrderTypes.TrailingStop, BuyToCover, { ...quote, bestAskPrice: 0 }, 250],
    [OrderTypes.Market, Sell, { bestAskPrice: 0, bestBidPrice: 0, lastTradePrice: 0 }, 0],
  ])('starts from a price by type "%s" and side "%s"', (orderType, side, stock, price) => {
    expect(referencePrice({ orderType, side, orderPrice: 240, stopPrice: 245 }, stock)).toBe(price);
  });

  it('counts what a unit stands for', () => {
    expect([orderValue(4000, 250, 0), orderValue(2, 1.1, 100), orderValue(null, 5, 1)]).toEqual([1_000_000, 220, 0]);
  });
});

describe('what may be done with an order', () => {
  const rules = { statuses: ['0', '1'], orderTypes: '2,3' };

  it.each([
    [{ orderStatus: OrderStatus.QUEUED, orderType: OrderTypes.Limit }, true],
    [{ orderStatus: OrderStatus.FILLED, orderType: OrderTypes.Limit }, false],
    [{ orderStatus: OrderStatus.QUEUED, orderType: OrderTypes.Market }, false],
    [{ orderStatus: OrderStatus.QUEUED, orderType: OrderTypes.Limit, isFractionalTrading: true }, false],
  ])('amend %j: %s', (values, isAllowed) => {
    expect(canAmend(new OrderEntity(values), rules)).toBe(isAllowed);
  });

  it.each([
    [OrderCategory.NORMAL, OrderStatus.QUEUED, false],
    [OrderCategory.FIXED_INCOME, OrderStatus.PENDING_NEW, true],
    [OrderCategory.OPTION_ORDER, OrderStatus.PARTIALLY_FILLED, true],
    [OrderCategory.OPTION_ORDER, OrderStatus.FILLED, false],
    [OrderCategory.US_Treasury, OrderStatus.PENDING_NEW, false],
  ])('amend category %s in state "%s" without rules of its exchange: %s', (orderCategory, orderStatus, isAllowed) => {
    const noRules = { statuses: undefined, orderTypes: undefined };
    expect(canAmend(new OrderEntity({ orderCategory, orderStatus }), noRules)).toBe(isAllowed);
  });

  it.each([
    [OrderCategory.NORMAL, OrderStatus.QUEUED, false],
    [OrderCategory.FUND_ORDER, OrderStatus.PENDING_NEW, true],
    [OrderCategory.FUND_ORDER, OrderStatus.QUEUED, false],
    [OrderCategory.FIXED_INCOME, OrderStatus.QUEUED, true],
    [OrderCategory.FIXED_INCOME, OrderStatus.PROCESSING, false],
    [OrderCategory.OPTION_ORDER, OrderStatus.PARTIALLY_FILLED, true],
    [OrderCategory.OPTION_ORDER, OrderStatus.PENDING_CANCEL, false],
    [OrderCategory.US_Treasury, OrderStatus.PROCESSING, true],
    [OrderCategory.US_Treasury, OrderStatus.CANCELLED, false],
    [OrderCategory.INVESTMENT_STRATEGY, OrderStatus.ORDER_COMPLED, false],
  ])('cancel category %s in state "%s" without rules of its exchange: %s', (orderCategory, orderStatus, isAllowed) => {
    expect(canCancel(new OrderEntity({ orderCategory, orderStatus }), undefined)).toBe(isAllowed);
  });

  it.each([
    [{ orderStatus: OrderStatus.QUEUED }, true],
    [{ orderStatus: OrderStatus.CANCELLED, filledQty: 0 }, false],
    [{ orderStatus: OrderStatus.CANCELLED, filledQty: 100 }, true],
    [{ orderStatus: OrderStatus.REJECTED }, false],
    [{ orderStatus: OrderStatus.FILLED, side: Sell }, false],
    [{ orderStatus: OrderStatus.FILLED, orderType: OrderTypes.TrailingStop }, false],
  ])('protect %j by a bracket: %s', (values, isAllowed) => {
    expect(canBracketFollow(new OrderEntity({ side: Buy, orderType: OrderTypes.Limit, ...values }))).toBe(isAllowed);
  });

  it.each([
    [HoldingType.Short, undefined, '5,6,1,2', BuyToCover],
    [HoldingType.Short, undefined, '5,1,2', Buy],
    [HoldingType.Short, undefined, '1,2', Buy],
    [HoldingType.Long, -10, '1,2', Buy],
    [HoldingType.Long, 10, undefined, Sell],
  ])('close a position of type %s and quantity %s among the sides %s', (type, quantity, sides, side) => {
    expect(closingSide(type, quantity, sides)).toBe(side);
  });

  it.each([
    [TifTypes.GOOD_TILL_DATE, true, [true, true, false]],
    [TifTypes.DAY_ORDER, true, [false, true, true]],
    [TifTypes.GOOD_TILL_DATE, false, [false, false, false]],
  ])('choose another time in force than %s (amendment: %s)', (tifType, isAmendment, disabled) => {
    const order = new OrderEntity({ tifType, isInternalhandledGtcGtd: true });
    expect(tifChoices([0, 1, 6], order, isAmendment).map(choice => choice.isDisabled)).toEqual(disabled);
  });
});

it('sells only what is held, free and settled', () => {
  const holding = {
    qty: 100,
    netDayHolding: 10,
    sellPending: 5,
    pledgedQty: 3,
    daySellPending: 2,
    tPlusPendingHoldings: 4,
    tPlusOneNetHoldings: 20,
    tPlusOneSellPendings: 6,
    tPlusOnePendingHoldings: 1,
  } as HoldingFields;
  const conditions = [
    {},
    { dayOrder: true },
    { splitHoldings: true },
    { splitHoldings: true, tPlusOneOrder: true },
    { splitHoldings: true, dayOrderInSplit: true, tPlusOneOrder: true },
  ];
  expect(conditions.map(condition => sellableQuantity(holding, condition))).toEqual([82, 5, 58, 13, 8]);
  expect(sellableQuantity(null, {})).toBe(0);
});

it.each([
  ['what the brokerage tells', { qty: 100, availableQtyForSell: 80 }, 80],
  ['nothing, when it tells so', { qty: 100, availableQtyForSell: 0 }, 0],
  [
    'no shares that cover calls, though they were told',
    { availableQtyForSell: 100, totalCoveredCallHoldingQty: 60 },
    40,
  ],
  ['what is left, where it is not told', { sellPending: 10, totalCoveredCallHoldingQty: 60 }, 30],
  ['no contracts that wait for their exercise', { qty: 5, pendingOptionExerciseContracts: 2 }, 3],
  ['nothing of a short position', { qty: -100 }, 0],
])('counts as free %s', (_, values, free) => {
  expect(freeQuantity(Object.assign(new HoldingEntity(), { qty: 100, ...values }))).toBe(free);
});

it('closes what was bought within the day, whatever else of it is on sale', () => {
  const holding = {
    qty: 150,
    netDayHolding: 50,
    sellPending: 100,
    daySellPending: 20,
    totalCoveredCallHoldingQty: 100,
  };
  expect(freeQuantity(Object.assign(new HoldingEntity(), holding), true)).toBe(30);
});

describe('the same order sent twice', () => {
  it('is found within the window, which counts from the one that was let through', () => {
    const orders = new DuplicateOrders();
    const ages = [0, 1000, 2500, 3500, 4000].map(time => orders.findRecent('a', time, 3000));
    expect(ages).toEqual([undefined, 1000, 2500, undefined, 500]);
    expect(orders.findRecent('b', 4000, 3000)).toBeUndefined();
  });

  it('passes after the usual window when none is configured', () => {
    const orders = new DuplicateOrders();
    const ages = [0, 3000, 3001].map(time => orders.findRecent('a', time, NaN));
    expect(ages).toEqual([undefined, 3000, undefined]);
  });

  it('is told from another one by what the user chose, not by the market', () => {
    const order = {
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: Buy,
      orderQuantity: 100,
      orderPrice: '--',
      orderVal: 25,
    };
    const keyOf = (values: object) => new OrderTicketEntity({ ...order, ...values }).generateKey();
    expect(keyOf({ orderVal: 26 })).toBe(keyOf({}));
    const others = [
      { orderQuantity: 101 },
      { side: Sell },
      { orderPrice: 5 },
      { orderSubmissionType: OrderSubmissionType.AmendOrder, clientOrderId: '7' },
    ];
    expect(new Set([{}, ...others].map(keyOf)).size).toBe(others.length + 1);
    const conditional = { orderSubmissionType: OptionOrderSubmissionType.conditionalOptionOrder };
    const lasting = { tifType: TifTypes.GOOD_TILL_DATE, goodTillDateExpDate: new Date(0) };
    const options = [{}, lasting, conditional, { ...conditional, condOrderValue: 5 }, { ...conditional, side: Sell }];
    expect(new Set(options.map(values => new OptionOrderEntity(values).generateKey())).size).toBe(options.length);
  });
});
