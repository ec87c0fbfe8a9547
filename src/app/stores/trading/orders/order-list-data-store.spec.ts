import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { OrderConditionType, TrailType } from '@protocol/codes/order-conditions';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderRecord } from '@protocol/trade/records';
import { OrderResponseTypes, TradingInquiryResponseTypes } from '@protocol/trade/response-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { speakEnglish } from '../../../../testing/speak-english';
import { TradingSurroundings } from '../testing';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { treasuryBillOffer } from '../user/treasury-bills';
import { BuiltPortfolioNames } from './built-portfolio-names';
import { OptionOrderEntity } from './option-order-entity';
import { OrderListDataStore } from './order-list-data-store';
import { OrderTicketEntity } from './order-ticket-entity';

const { BRACKET } = OrderConditionType;
const { FILLED, INVALIDATED_BY_REPLACE, PARTIALLY_FILLED, PENDING_NEW, QUEUED, REJECTED } = OrderStatus;

function order(clientOrderId: string, values: Partial<OrderRecord> = {}): OrderRecord {
  return {
    clientOrderId,
    exchange: 'GLF',
    symbol: '1010',
    orderStatus: QUEUED,
    orderDate: '20250604071500',
    ...values,
  };
}

describe('OrderListDataStore', () => {
  let surroundings: TradingSurroundings;
  let store: OrderListDataStore;
  let notices: unknown[];

  const stock = (symbol: string) => TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', symbol]);
  const listed = () => store.orderList.map(({ clientOrderId }) => clientOrderId);
  const receiveList = (...orderList: readonly OrderRecord[]) => {
    surroundings.answers.receive(TradeMetaGroups.TradingInquiry, TradingInquiryResponseTypes.OrderList, { orderList });
  };
  const receiveUpdate = (orderDetail: OrderRecord) => {
    surroundings.answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail });
  };

  beforeEach(() => {
    surroundings = new TradingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    store = TestBed.inject(OrderListDataStore);
    notices = [];
    store.$dataLoadedObserver.subscribe(notice => notices.push(notice));
  });

  it('keeps one entry an order, the newest first, and says what changed', () => {
    receiveList(order('1'), order('2', { orderDate: '20250604081500' }), order('3'), { clientOrderId: '' });
    expect(listed()).toEqual(['2', '1', '3']);
    receiveUpdate(order('1', { orderStatus: FILLED, filledQty: 10 }));
    expect(listed()).toEqual(['2', '1', '3']);
    expect(store.orderList[1]).toMatchObject({ orderStatus: FILLED, filledQty: 10 });
    expect(notices.at(-1)).toBe(store.orderList[1]);
    receiveList();
    expect(notices.at(-1)).toBeNull();
    expect(listed()).toHaveLength(3);
  });

  it('names the exchanges of its orders, also when their names come later', async () => {
    receiveList(order('1'), order('2', { exchange: 'SND' }));
    const exchanges = computed(() => store.getOrderListExchangeSet().map(({ viewValue }) => viewValue));
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ dispExgCode: 'Gulf' });
    expect(exchanges()).toEqual(['Gulf', 'SND']);
    TestBed.inject(ExchangeDataStore).getOrAddExchange('SND').setValues({ dispExgCode: 'Sands' });
    await expect.poll(exchanges).toEqual(['Gulf', 'Sands']);
  });

  it('has one entity an order for the whole session, so that a menu that outlives its click reads what holds now', () => {
    const opened = store.getOrderDetail('1');
    receiveList(order('1'), order('2'));
    store.setSearchResult([order('1')], { TOTAL_RECORDS: 1, isNextPageAvailable: false });
    const quantity = computed(() => opened.live().filledQty);
    expect(quantity()).toBeUndefined();
    receiveUpdate(order('1', { orderStatus: FILLED, filledQty: 10 }));
    expect(store.orderList[0]).toBe(opened);
    expect(store.orderSearchList[0]).toBe(opened);
    expect(quantity()).toBe(10);
    store.pushToOrderSearchList(order('3', { orgClientOrderId: '1' }));
    expect(opened).toMatchObject({ clientOrderId: '1', orderStatus: FILLED });
  });

  it('drops orders that live on under another id, as soon as that is known', () => {
    receiveList(order('1'), order('2'));
    receiveUpdate(order('1', { orderStatus: INVALIDATED_BY_REPLACE }));
    receiveUpdate(order('3', { orderStatus: REJECTED, orgClientOrderId: '1' }));
    expect(listed()).toEqual(expect.arrayContaining(['1', '2', '3']));
    receiveUpdate(order('4', { orgClientOrderId: '1' }));
    expect(listed()).toEqual(expect.arrayContaining(['2', '3', '4']));
    expect(listed()).not.toContain('1');
    const log = surroundings.console.lines.join('\n');
    expect(log).toContain('r- Invalidated by order status received');
    expect(log).toContain('Before delete order list entry count 4');
    expect(log).toContain('After delete order list entry count 3');
  });

  it('has the list tell which order continues an amended one, if no news of that comes', () => {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    let doubts = 0;
    store.doubts.subscribe(() => doubts++);
    const amend = (id: string) => receiveUpdate(order(id, { orderStatus: INVALIDATED_BY_REPLACE }));
    receiveList(order('1'), order('2'));
    amend('1');
    receiveUpdate(order('3', { orgClientOrderId: '1' }));
    vi.advanceTimersByTime(5000);
    expect(doubts).toBe(0);
    amend('2');
    vi.advanceTimersByTime(5000);
    expect(doubts).toBe(1);
    receiveList(order('3'), order('4'));
    expect(listed()).toEqual(['3', '4']);
  });

  it('asks what an order is of which news tell no more than its state, and takes such news of one that it knows', () => {
    let doubts = 0;
    store.doubts.subscribe(() => doubts++);
    receiveList(order('1'));
    for (const clientOrderId of ['1', '2']) receiveUpdate({ clientOrderId, orderStatus: FILLED });
    expect([listed(), store.getOrderDetail('1').orderStatus, doubts]).toEqual([['1'], FILLED, 1]);
  });

  it('lets an order at work stand that is called refused, as its cancellation may be, until a list says so', () => {
    let doubts = 0;
    store.doubts.subscribe(() => doubts++);
    receiveList(order('1'), order('2', { orderStatus: PENDING_NEW }));
    for (const id of ['1', '2']) receiveUpdate(order(id, { orderStatus: REJECTED }));
    const statuses = () => ['1', '2'].map(id => store.getOrderDetail(id).orderStatus);
    expect([statuses(), doubts]).toEqual([[QUEUED, REJECTED], 1]);
    receiveList(order('1', { orderStatus: REJECTED }));
    expect(statuses()).toEqual([REJECTED, REJECTED]);
  });

  it('is not taken back by a list that has been on its way for long', () => {
    const late = [order('1', { lastUpdatedTime: '20250604071500' }), order('2')];
    receiveList(...late);
    receiveUpdate(order('1', { orderStatus: FILLED, lastUpdatedTime: '20250604071501' }));
    receiveUpdate(order('2', { orderStatus: INVALIDATED_BY_REPLACE }));
    receiveList(...late);
    expect(store.orderList.map(entry => [entry.clientOrderId, entry.orderStatus])).toEqual([['1', FILLED]]);
  });

  it('is not taken back by an answer that the news of a fill has overtaken within the same second', () => {
    const lastUpdatedTime = '20250604071500';
    const [early, partly] = [{ lastUpdatedTime }, { lastUpdatedTime, orderStatus: PARTIALLY_FILLED }];
    receiveUpdate(order('1', { ...early, orderStatus: FILLED, filledQty: 10 }));
    receiveUpdate(order('1', { ...early, orderStatus: PENDING_NEW, filledQty: 0 }));
    receiveUpdate(order('2', { ...partly, filledQty: 7 }));
    receiveUpdate(order('2', { ...partly, filledQty: 4 }));
    receiveUpdate(order('3', { ...early, orderStatus: QUEUED }));
    receiveUpdate(order('3', { ...early, orderStatus: PENDING_NEW }));
    const states = store.orderList.map(entry => [entry.clientOrderId, entry.orderStatus, entry.filledQty ?? 0]);
    expect(states).toEqual([
      ['1', FILLED, 10],
      ['2', PARTIALLY_FILLED, 7],
      ['3', QUEUED, 0],
    ]);
  });

  it('tells of an update when the list knows it, so that whoever marks orders in a chart reads the new state', () => {
    receiveList(order('1'), order('2', { symbol: '1020' }));
    const active: unknown[] = [];
    store.$orderUpdatedObserver.subscribe(() => active.push(store.getActiveOrdersForStock('GLF', '1010').length));
    receiveUpdate(order('3'));
    receiveUpdate(order('1', { orderStatus: FILLED }));
    expect(active).toEqual([2, 1]);
  });

  it('shows the same order wherever its record comes from', () => {
    const record = order('7', {
      orderType: OrderTypes.Limit,
      tifType: TifTypes.GOOD_TILL_DATE,
      expireTime: '20250630130000',
      tradeSession: 'ALL',
      bracketStopLoss: 240,
      bracketTakeProfit: 260,
      dayOrder: 1,
    });
    const inquiry = (type: TradingInquiryResponseTypes) => {
      surroundings.answers.receive(TradeMetaGroups.TradingInquiry, type, { orderList: [record] });
    };
    store.getOrderDetail('7');
    inquiry(TradingInquiryResponseTypes.OrderDetail);
    store.setSearchResult([record], { TOTAL_RECORDS: 31, isNextPageAvailable: true });
    receiveList(record);
    const fromList = { ...store.orderList[0], holdingEntity: null };
    expect(fromList).toMatchObject({
      exchangeCode: 'GLF',
      symbolCode: '1010',
      displaySymbol: '1010',
      stockEntity: stock('1010'),
      stopLossVal: 240,
      takeProfitVal: 260,
      isBracketOrderSelected: true,
      dayOrder: true,
      tradeSessionRawValue: 'ALL',
      goodTillDateExpDate: new Date(2025, 5, 30, 13),
    });
    expect({ ...store.orderSearchList[0], holdingEntity: null }).toEqual(fromList);
    expect({ ...store.getOrderDetail('7'), holdingEntity: null }).toEqual(fromList);
    receiveUpdate(record);
    expect({ ...store.orderList[0], holdingEntity: null }).toEqual(fromList);
    expect(store.orderSearchProperties?.TOTAL_RECORDS).toBe(31);
  });

  it('knows a bracket of one price, which can be amended without the other one', () => {
    const common = { orderQuantity: 10, orderPrice: 250, orderType: OrderTypes.Limit };
    receiveList(
      order('1', { ...common, bracketStopLoss: 240, bracketTakeProfit: 0, stopPrice: 240, maximumPrice: 0 }),
      order('2', { ...common, bracketStopLoss: 0, bracketTakeProfit: 260, stopPrice: 0, maximumPrice: 260 }),
    );
    const levels = store.orderList.map(({ stopLossVal, takeProfitVal }) => [stopLossVal, takeProfitVal]);
    expect(levels).toEqual([
      [240, undefined],
      [undefined, 260],
    ]);
  });

  it('keeps the terms of an order upon news that tell only how it does, and drops those that an amendment has taken off', () => {
    const terms = { orderType: OrderTypes.Limit, bracketStopLoss: 240, maximumFlow: 10 };
    receiveList(order('1', terms));
    receiveUpdate({ clientOrderId: '1', orderStatus: PARTIALLY_FILLED, filledQty: 5 });
    const bracket = { stopLossVal: 240, isBracketOrderSelected: true, maximumFlow: 10 };
    expect(store.orderList).toMatchObject([{ symbolCode: '1010', filledQty: 5, ...bracket }]);
    receiveUpdate(order('1', { orderType: OrderTypes.Limit, orderStatus: PARTIALLY_FILLED, filledQty: 5 }));
    const without = { bracketStopLoss: undefined, stopLossVal: undefined, maximumFlow: 0 };
    expect(store.orderList).toMatchObject([{ symbolCode: '1010', ...without }]);
  });

  it('forgets what fewer shares were filled for, as soon as more are', () => {
    const former = { filledQty: 5, filledValue: 500, averagePrice: 100 };
    receiveList(order('1', former));
    receiveUpdate({ clientOrderId: '1', orderStatus: PARTIALLY_FILLED, filledQty: 5 });
    expect(store.orderList).toMatchObject([former]);
    receiveUpdate({ clientOrderId: '1', orderStatus: PARTIALLY_FILLED, filledQty: 8, filledValue: 810 });
    expect(store.orderList).toMatchObject([{ filledQty: 8, filledValue: 810, averagePrice: undefined }]);
  });

  it('knows an order for all or nothing by its mark, which an amendment can take off', () => {
    receiveList(order('1', { orderQuantity: 100, minimumQuantity: 100 }));
    receiveUpdate(order('2', { orderQuantity: 100, minimumQuantity: 40 }));
    const marks = store.orderList.map(entity => [entity.isAllOrNoneSelected, entity.minimumQuantity]);
    expect(marks).toEqual(
      expect.arrayContaining([
        [true, 0],
        [false, 40],
      ]),
    );
  });

  it.each([
    { record: { orderType: OrderTypes.Stop, stopPrice: 240 }, expected: { stopLossVal: undefined, stopPrice: 240 } },
    { record: { orderType: OrderTypes.Limit, stopPrice: 240 }, expected: { stopLossVal: 240 } },
    {
      record: { orderType: OrderTypes.StopLimit, conditionType: BRACKET, stopPrice: 240, maximumPrice: 260 },
      expected: { stopLossVal: 240, takeProfitVal: 260, isBracketOrderSelected: true },
    },
    {
      record: { orderType: OrderTypes.TrailingStop, trailType: TrailType.ByPercent, trailValue: 2, stopPrice: 246 },
      expected: { formatedTrailValue: '2.00%', formatedTrailStopEstimatedPrice: '246.00', stopLossVal: undefined },
    },
    {
      record: { orderType: OrderTypes.TrailingStop, trailValue: 2, stopPrice: 246, orderStatus: FILLED },
      expected: { formatedTrailStopEstimatedPrice: '--' },
    },
  ])('reads the prices of $record', ({ record, expected }) => {
    stock('1010').setReferenceData({ decimalPlaces: 2, lastTradePrice: 250 });
    receiveList(order('1', record));
    expect(store.orderList[0]).toMatchObject(expected);
  });

  it('writes the whole distance of a trailing stop, also before the decimals of its symbol are known', () => {
    const trail = { orderType: OrderTypes.TrailingStop, trailType: TrailType.ByCurrency, trailValue: 2.75 };
    receiveList(order('1', trail));
    expect(store.orderList[0]?.formatedTrailValue).toBe('2.75');
  });

  it('puts a repeated search in place of the former one, and continues entries of a search', () => {
    const search = () => {
      store.setSearchResult([order('1')], { TOTAL_RECORDS: 1, isNextPageAvailable: false });
    };
    search();
    const before = notices.length;
    search();
    expect([notices.length - before, store.orderSearchList.length]).toEqual([1, 1]);
    const updated = vi.fn();
    TestBed.inject(NotificationService).listen(NotificationTypes.OrderDetailsUpdated, updated, true);
    store.pushToOrderSearchList(order('2', { orgClientOrderId: '1', orderStatus: FILLED }));
    expect(store.orderSearchList.map(({ orderStatus }) => orderStatus)).toEqual([FILLED]);
    expect(updated).toHaveBeenCalledWith(true);
    store.pushToOrderSearchList(order('3'));
    expect(store.orderSearchList).toHaveLength(2);
  });

  it('keeps the orders of a search current, and shows an amended one in place of the former', () => {
    store.setSearchResult([order('1'), order('2')], { TOTAL_RECORDS: 2, isNextPageAvailable: false });
    const found = computed(() => store.orderSearchList.map(entry => `${entry.clientOrderId} ${entry.orderStatus}`));
    expect(found()).toEqual(['1 0', '2 0']);
    receiveUpdate(order('2', { orderStatus: FILLED }));
    receiveUpdate(order('3', { orderStatus: REJECTED, orgClientOrderId: '1' }));
    receiveUpdate(order('4', { orgClientOrderId: '1' }));
    receiveUpdate(order('1', { orderStatus: INVALIDATED_BY_REPLACE }));
    expect(found()).toEqual(['4 0', '2 2']);

    const former = order('5', { orderStatus: INVALIDATED_BY_REPLACE });
    store.setSearchResult([order('6', { orgClientOrderId: '5' }), former], {
      TOTAL_RECORDS: 2,
      isNextPageAvailable: false,
    });
    receiveUpdate(order('7', { orgClientOrderId: '6' }));
    receiveUpdate(order('6', { orgClientOrderId: '5', orderStatus: INVALIDATED_BY_REPLACE }));
    expect(found()).toEqual(['7 0', `5 ${INVALIDATED_BY_REPLACE}`]);
  });

  it('names each order by its own symbol when the reference data comes late and out of order', () => {
    receiveList(order('1'), order('2', { symbol: '1020' }), order('3'));
    expect(surroundings.priceRequests).toEqual([{ exgSyms: [['GLF', '1010']] }, { exgSyms: [['GLF', '1020']] }]);
    stock('1020').setReferenceData({ dispCode: 'FOOD' });
    stock('1010').setReferenceData({ dispCode: 'BANK' });
    const names = Object.fromEntries(store.orderList.map(entry => [entry.clientOrderId, entry.displaySymbol]));
    expect(names).toEqual({ 1: 'BANK', 2: 'FOOD', 3: 'BANK' });
    expect(store.getOrderListSymbolSet()).toEqual([
      { value: '1010', viewValue: 'BANK' },
      { value: '1020', viewValue: 'FOOD' },
    ]);
  });

  it('names a treasury bill in words, whichever comes first, the order or the bills', async () => {
    speakEnglish();
    const bill = { exchange: 'UST', symbol: 'T6', maturity: 4 };
    receiveList(order('1', bill));
    TestBed.inject(TradeUserDataStore).treasurySymbolList = [treasuryBillOffer(bill)];
    await expect.poll(() => store.orderList[0]?.displaySymbol).toBe('Treasury bills, 6 months');
    receiveUpdate(order('2', bill));
    expect(store.getOrderDetail('2').displaySymbol).toBe('Treasury bills, 6 months');
    receiveUpdate(order('3', { ...bill, tradeSession: 'REG' }));
    expect(store.getOrderDetail('3').displayTradeSession).toBe('--');
  });

  it('names a built portfolio as the customer did when he ordered it', () => {
    TestBed.inject(BuiltPortfolioNames).keep('4711', 'Calm income');
    receiveList(order('1', { exchange: 'ROVO', symbol: '4711.ROVO' }));
    expect(store.orderList[0]?.displaySymbol).toBe('Calm income');
  });

  it('tells an order for two contracts from one for the first of them', () => {
    const straddle = { optionStrategy: OptionStrategyType.LongStraddle, uniqueStrategyID: 'S1' };
    const strangle = {
      optionStrategy: OptionStrategyType.LongStrangle,
      uniqueStrategyID: 'BANK20270115_STRANGLE_95/105',
    };
    receiveList(order('1'), order('O2', straddle), order('O3', strangle));
    const names = (): unknown =>
      Object.fromEntries(store.orderList.map(entry => [entry.clientOrderId, entry.displaySymbol]));
    expect(names()).toMatchObject({ O2: '1010' }); // until the contract is known
    const series = { assetClass: AssetClassTypes.Options, underlingStock: 'BANK', optionDate: '20270115' };
    stock('1010').setReferenceData({ ...series, dispCode: 'BANK 95 P', strikePrice: 95 });
    expect(names()).toEqual({
      1: 'BANK 95 P',
      O2: 'BANK 15 Jan 2027 Straddle 95',
      O3: 'BANK 15 Jan 2027 Strangle 95/105',
    });
  });

  it('has one object for the details of an order, of the kind that its id tells', () => {
    receiveList(order('5', { orderQuantity: 10 }));
    expect(store.getOrderDetail('O9')).toBeInstanceOf(OptionOrderEntity);
    expect(store.getOrderDetail('O9')).toBe(store.getOrderDetail('O9'));
    const detail = store.getOrderDetail('5');
    expect(detail).toBeInstanceOf(OrderTicketEntity);
    expect(detail.orderQuantity).toBe(10);
    receiveUpdate(order('5', { orderStatus: FILLED }));
    expect(detail.orderStatus).toBe(FILLED);
    receiveList(order('6', { optionStrategy: OptionStrategyType.LongCall }));
    expect(store.orderList.find(({ clientOrderId }) => clientOrderId === '6')).toBeInstanceOf(OptionOrderEntity);
  });

  it('forgets everything when the session ends', () => {
    receiveList(order('1'));
    store.getOrderDetail('1');
    store.resetDataStores(false);
    expect(listed()).toEqual(['1']);
    store.resetDataStores(true);
    expect([listed(), store.orderDetailList.size, notices.at(-1)]).toEqual([[], 0, {}]);
    receiveList(order('1'));
    expect(surroundings.priceRequests).toHaveLength(2);
  });
});
