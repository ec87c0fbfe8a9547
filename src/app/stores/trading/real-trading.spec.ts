import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { ConditionOperator, ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { useHeadlessClient } from '../../../testing/headless-client';
import { TradingCustomer } from '../../../testing/trading-customer';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { OrderListDataStore } from './orders/order-list-data-store';
import { OrderTicketEntity } from './orders/order-ticket-entity';
import { TradeHelperService } from './trade-helper/trade-helper.service';

const { Buy, Sell } = OrderSides;
const { Limit, Market } = OrderTypes;
const { CANCELLED, FILLED, PARTIALLY_FILLED, PENDING_CANCEL, PENDING_NEW, PENDING_TRIGGER, QUEUED, REJECTED } =
  OrderStatus;

describe('The books of the client', () => {
  const { brokerage } = useHeadlessClient('sara');
  let sara: TradingCustomer;
  let tradeHelper: TradeHelperService;

  beforeEach(() => {
    sara = new TradingCustomer(brokerage, 'sara');
    tradeHelper = TestBed.inject(TradeHelperService);
  });

  const normal = {
    orderSubmissionType: OrderSubmissionType.NormalOrder,
    securityAccountNumber: 'S1001',
    exchangeCode: 'GLF',
    symbolCode: '1011',
    side: Buy,
    orderType: Limit,
    tifType: TifTypes.DAY_ORDER,
  };

  const inDollars = { ...normal, securityAccountNumber: 'S1002', exchangeCode: 'NSDQ', symbolCode: 'ACME' };

  it('hold the rules that the brokerage has published', async () => {
    const defaultTif = (exchange: string, param1: OrderTypes) =>
      tradeHelper.getTradingRuleFromFn(exchange, TradingRuleTypes.DefTifEx, {
        subType: TradingRuleTypes.DefTif,
        param1,
      });
    expect([defaultTif('GLF', Market), defaultTif('GLF', Limit), defaultTif('NSDQ', Limit)]).toEqual(['0', '6', '0']);
    expect(tradeHelper.getTradeEnabledPortfolioListForExchange('GLF')).toHaveLength(1);
    expect(tradeHelper.isOptionExerciseEnabled('NSDQ')).toBe(true);
    expect(await tradeHelper.getStoreDisplayEnabledLevel()).toBe('ESF');
    const [share, fund] = [['NSDQ', 'ACME'] as const, ['CFSFUNDS', 'FASIAA'] as const];
    const stocks = [share, fund].map(pair => TestBed.inject(ExchangeDataStore).getOrAddStock(pair));
    await vi.waitFor(() => {
      expect(stocks.map(stock => tradeHelper.isMarginableStock(stock))).toEqual([true, false]);
    });
  });

  it('follow an order that is filled in parts, amended, cancelled and refused', async () => {
    await sara.agree();
    const orderPrice = await sara.priceNear('GLF~1011', 0.97);
    const placed = await sara.submit({ ...normal, orderQuantity: 1000, orderPrice });
    expect(placed.orderStatus).toBe(PENDING_NEW);
    await sara.agree(placed, { orderStatus: QUEUED });
    await brokerage.control('fill', { orderId: placed.clientOrderId, quantity: 333 });
    await sara.agree(placed, { orderStatus: PARTIALLY_FILLED, filledQty: 333 });

    const standing = sara.orderOf(placed);
    const isOpen = standing && tradeHelper.isAmendOrderEnable(standing) && tradeHelper.isCancelOrderEnable(standing);
    expect(isOpen).toBe(true);
    const change = { isAmendOrder: true, orderSubmissionType: OrderSubmissionType.AmendOrder, orderQuantity: 1200 };
    const amended = await sara.submit({ ...standing, ...change, orderPrice: await sara.priceNear('GLF~1011', 0.95) });
    expect(amended.orgClientOrderId).toBe(placed.clientOrderId);
    await sara.agree(amended, { orderStatus: PARTIALLY_FILLED, orderQuantity: 1200, filledQty: 333 });
    expect(sara.orderOf(placed)).toBeUndefined();

    const end = { isCancelOrder: true, orderSubmissionType: OrderSubmissionType.CancelOrder };
    expect((await sara.submit({ ...sara.orderOf(amended), ...end })).orderStatus).toBe(PENDING_CANCEL);
    await sara.agree(amended, { orderStatus: CANCELLED, filledQty: 333 });
    const refused = await sara.submit({ ...normal, orderQuantity: 10_000_000, orderPrice });
    await sara.agree(refused, { orderStatus: REJECTED });
  });

  it('know an order that is sent twice, and call it that without ending the wait for the first', async () => {
    const values = { ...normal, orderQuantity: 10, orderPrice: await sara.priceNear('GLF~1011', 0.9) };
    const placed = sara.submit(values);
    const second = new OrderTicketEntity(values);
    const answer = sara.answerTo(second);
    expect(tradeHelper.admitOrder(second, second.generateKey())).toBe(false);
    expect((await answer).header.rejectReason).toContain('You sent the same order a moment ago');
    await sara.agree(await placed, { orderStatus: QUEUED });
  });

  it('follow a purchase and a sale at the market in the second currency', async () => {
    const order = { ...inDollars, orderType: Market, orderPrice: '--' };
    await sara.agree(await sara.submit({ ...order, orderQuantity: 7 }), { orderStatus: FILLED });
    await sara.agree(await sara.submit({ ...order, side: Sell, orderQuantity: 57 }), { orderStatus: FILLED });
  });

  it('follow a bracket: one side takes the profit, the other one goes with it', async () => {
    const ticket = new OrderTicketEntity({
      ...inDollars,
      orderQuantity: 20,
      orderPrice: await sara.priceNear('NSDQ~ACME', 1.01),
    });
    tradeHelper.setTakeProfitValue(ticket);
    tradeHelper.setStopLossValue(ticket);
    const bracket = { isBracketOrderSelected: true, conditionType: OrderConditionType.BRACKET };
    const orderList = TestBed.inject(OrderListDataStore);
    await sara.agree();
    const known = new Set(orderList.orderList.map(order => order.clientOrderId));
    const bought = await sara.submit({ ...ticket, ...bracket });
    expect(bought).toMatchObject({ bracketTakeProfit: ticket.takeProfitVal, bracketStopLoss: ticket.stopLossVal });
    await sara.agree(bought, { orderStatus: FILLED });
    const children = () => orderList.orderList.filter(order => !known.has(order.clientOrderId) && order.side === Sell);
    expect(children()).toHaveLength(2);
    await brokerage.control('price', { symbol: 'NSDQ~ACME', price: Number(ticket.takeProfitVal) + 0.05 });
    await vi.waitFor(() => {
      expect(new Set(children().map(order => order.orderStatus))).toEqual(new Set([FILLED, CANCELLED]));
    });
    await sara.agree();
  });

  it('follow an order that waits for its condition', async () => {
    const condOrderValue = await sara.priceNear('GLF~1011', 1.02);
    const condition = {
      orderSubmissionType: OrderSubmissionType.ConditionalOrder,
      orderCategory: OrderCategory.CONDITIONAL,
      conditionType: OrderConditionType.NORMAL2,
      condOrderField: ConditionalOrderFields.Last,
      condOrderOpperator: ConditionOperator.GreatOrEqual,
      condOrderValue,
    };
    const placed = await sara.submit({
      ...normal,
      ...condition,
      orderQuantity: 100,
      orderPrice: await sara.priceNear('GLF~1011', 1.04),
    });
    await sara.agree(placed, { orderStatus: PENDING_TRIGGER });
    await brokerage.control('price', { symbol: 'GLF~1011', price: condOrderValue });
    await sara.agree(placed, { orderStatus: FILLED });
  });
});
