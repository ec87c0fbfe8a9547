import { TestBed } from '@angular/core/testing';
import { ResponseStatus } from '@protocol/codes/connections';
import { ExerciseStatus } from '@protocol/codes/options';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { SessionEndService } from '@app/core/events/session-end.service';
import { internalError } from '@app/core/trade/order-submission';
import { TradeResponse } from '@app/core/trade/trade-response';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { UserState } from '@auth/user-state';
import { ExerciseRequests } from './exercise-requests.service';
import { TradingDesk } from './testing';
import { OrderOutcome } from './order-outcome';
import { OutcomeMessages } from './outcome-messages';
import { OrderSubmissions } from './order-submissions.service';

const PATIENCE_MS = 10_000;
const { PENDING_NEW, FILLED, QUEUED, REJECTED } = OrderStatus;

describe('OrderSubmissions', () => {
  const userState = UserState.getInstance();
  let desk: TradingDesk;
  let submissions: OrderSubmissions;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [new FakeWindows(() => DialogBoxResult.First).provider] });
    desk = new TradingDesk();
    submissions = TestBed.inject(OrderSubmissions);
  });

  afterEach(() => {
    vi.useRealTimers();
    userState.blockDuplicationOrders = false;
    userState.clearSessionData();
    sessionStorage.clear();
  });

  function send(orderQuantity = 500): Promise<OrderOutcome | undefined> {
    const order = new OrderTicketEntity({
      exchangeCode: 'GLF',
      symbolCode: '1010',
      side: OrderSides.Buy,
      orderQuantity,
    });
    const outcome = submissions.send(order);
    order.clearEntity(); // as the ticket does, which is free for the next order
    return outcome;
  }

  const news = (clientOrderId: string, orderStatus: OrderStatus, responseText?: string) => ({
    exchange: 'GLF',
    symbol: '1010',
    clientOrderId,
    orderStatus,
    responseText,
  });

  const plain = () => desk.messages.map(text => text.replace(/[\u2068\u2069]/g, ''));

  it('is not misled by an older order in the same symbol that is filled first', async () => {
    const outcome = send();
    desk.reportOrder(news('17', FILLED));
    desk.reportOrder(news('17', FILLED), 'another request');
    expect(desk.messages).toEqual([]);
    desk.reportOrder(news('18', REJECTED, 'No cash'), 'order-1');
    expect(await outcome).toMatchObject({ kind: 'refused', reason: 'No cash' });
    expect(plain()).toEqual(['ORD_SIDE_49 500 1010: CREATE_ORDER_REJECTED No cash']);
  });

  it('lets an order stand whose cancellation is refused as if it were the order itself', () => {
    const store = TestBed.inject(OrderListDataStore);
    store.updateOrder({ orderDetail: news('17', QUEUED) });
    void submissions.send(new OrderTicketEntity({ ...store.getOrderDetail('17'), isCancelOrder: true }));
    const submission = { clientRequestId: 'order-1', changedOrderId: '17', knownOrderIds: new Set() };
    Object.assign(desk.requests(TradeRequests.OrderSubmit)[0]?.value ?? {}, { submission });
    store.updateOrder({ orderDetail: news('17', REJECTED) });
    desk.reportOrder(news('17', REJECTED, 'Too late'), 'order-1');
    expect(store.getOrderDetail('17').orderStatus).toBe(QUEUED);
  });

  it('names the share, whose code may be a mere number', async () => {
    desk.list('1010', { shortDesc: 'Olive Wall' });
    const stockEntity = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    const bought = { exchangeCode: 'GLF', symbolCode: '1010', side: OrderSides.Buy, orderQuantity: 500, stockEntity };
    const outcome = submissions.send(new OrderTicketEntity(bought));
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    await outcome;
    expect(plain()).toEqual(['received ORD_SIDE_49 500 Olive Wall (1010)']);
  });

  const listed = (clientOrderId: string, orderQuantity: number, orderStatus = PENDING_NEW) => ({
    ...news(clientOrderId, orderStatus),
    orderQuantity,
  });

  it('calls an unknown outcome unknown until the list of orders has come, and tells what comes still later', async () => {
    const outcome = send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect(await outcome).toMatchObject({ kind: 'unknown' });
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    expect(desk.requests(TradeRequests.OrderListV3)).toHaveLength(2); // the first answer may have got lost too
    expect(submissions.awaitsOrderList()).toBe(true);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[1], { orderList: [listed('17', 500), listed('18', 600)] });
    await vi.advanceTimersByTimeAsync(0);
    expect(submissions.awaitsOrderList()).toBe(false);
    desk.reportOrder(news('19', PENDING_NEW), 'order-1');
    const name = 'ORD_SIDE_49 500 1010: ';
    expect(plain()).toEqual([
      `${name}ORDER_OUTCOME_UNKNOWN`,
      `${name}ORDER_NOT_ARRIVED`,
      'received ORD_SIDE_49 500 1010',
    ]);
  });

  it('sends an order that was not in the list again under its id, so that a slow brokerage carries it out once', async () => {
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
    await vi.advanceTimersByTimeAsync(0);
    for (const quantity of [600, 500, 500]) {
      void send(quantity);
      await vi.advanceTimersByTimeAsync(0);
    }
    const formerIds = desk.requests(TradeRequests.OrderSubmit).map(({ values }) => values[2]);
    expect(formerIds).toEqual([undefined, undefined, 'order-1', undefined]);
  });

  it('tells whoever gives it again that it has arrived after all, and sends the next one', async () => {
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
    await vi.advanceTimersByTimeAsync(0);
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    expect(await send()).toMatchObject({ kind: 'notSent' });
    expect(plain().at(-1)).toMatch(/500 1010: ORDER_ARRIVED_LATE$/);
    void send();
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(2);
  });

  it.each([
    ['has never arrived', '19', { kind: 'accepted' }],
    ['stands in his list already', '17', { kind: 'notSent', reason: 'ORDER_ARRIVED_LATE' }],
  ])('asks who has loaded the page anew before he sends an order again that %s', async (_, clientOrderId, outcome) => {
    userState.setTadeValues({ userId: '700123' });
    void send();
    TestBed.resetTestingModule(); // nobody has answered when the page goes away
    const windows = new FakeWindows(() => DialogBoxResult.First);
    TestBed.configureTestingModule({ providers: [windows.provider] });
    desk = new TradingDesk();
    submissions = TestBed.inject(OrderSubmissions);
    const again = send();
    await vi.advanceTimersByTimeAsync(0);
    expect(windows.opened).toHaveLength(1);
    expect(windows.opened[0]?.data['content']).toMatch(/500.*1010.*: ORDER_MAY_COUNT_TWICE$/);
    expect(desk.requests(TradeRequests.OrderSubmit)[0]?.values[2]).toBe('order-1');
    desk.reportOrder(news(clientOrderId, PENDING_NEW), 'order-1');
    expect(await again).toEqual(outcome);
    expect(sessionStorage).toHaveLength(0);
  });

  it('calls a change refused whose order has ended before it could arrive', async () => {
    const change = new OrderTicketEntity({ ...news('17', QUEUED), exchangeCode: 'GLF', isCancelOrder: true });
    void submissions.send(change);
    const submission = { clientRequestId: 'order-1', changedOrderId: '17', knownOrderIds: new Set() };
    Object.assign(desk.requests(TradeRequests.OrderSubmit)[0]?.value ?? {}, { submission });
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [listed('17', 500, FILLED)] });
    await vi.advanceTimersByTimeAsync(0);
    expect(plain().at(-1)).toMatch(/CREATE_ORDER_REJECTED ORDER_STS_50$/);
  });

  it.each([
    ['names it', 'order-1', undefined],
    ['names no request', undefined, undefined],
    ['refuses it as one that it has', 'order-1', TradeErrorCodes.SystemError],
  ])('tells once of an order that was sent again, as soon as a slow brokerage %s', async (_, requestId, errorCode) => {
    let acceptedCount = 0;
    submissions.accepted.subscribe(() => acceptedCount++);
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
    await vi.advanceTimersByTimeAsync(0);
    const again = send();
    await vi.advanceTimersByTimeAsync(0);
    desk.reportOrder(news('18', PENDING_NEW), requestId, errorCode);
    expect(await again).toEqual({ kind: 'accepted' });
    expect([plain().at(-1), acceptedCount]).toEqual(['received ORD_SIDE_49 500 1010', 1]);
  });

  it('takes the next order for no answer to one that a list has told of', async () => {
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [listed('18', 500, REJECTED)] });
    await vi.advanceTimersByTimeAsync(0);
    const next = send();
    desk.reportOrder(news('19', PENDING_NEW));
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect(await next).toEqual({ kind: 'accepted' });
  });

  it('gives the answer to an order to none like it that was lost hours before', async () => {
    void send();
    for (let look = 0; look < 2; look++) {
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      desk.answer(desk.requests(TradeRequests.OrderListV3)[look], { orderList: [] });
    }
    await vi.advanceTimersByTimeAsync(4 * 3_600_000);
    const next = send();
    desk.reportOrder(news('18', PENDING_NEW));
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect(await next).toEqual({ kind: 'accepted' });
  });

  it('takes an order of the list for the answer to one alone', async () => {
    const outcomes = [send(), send()];
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    const orderList = [listed('18', 500)];
    for (const request of desk.requests(TradeRequests.OrderListV3)) desk.answer(request, { orderList });
    const unknown = await Promise.all(outcomes);
    const settled = unknown.map(async outcome => (outcome?.kind === 'unknown' ? outcome.settled : outcome));
    expect(await Promise.all(settled)).toMatchObject([{ kind: 'accepted' }, { kind: 'notSent' }]);
  });

  it('takes one that stands for its own rather than a refused one, which it looks for when the refusal names none', async () => {
    void send();
    desk.responses.next(new TradeResponse({ header: { clientRequestId: 'order-1', responseStatus: 0 }, data: {} }));
    await vi.advanceTimersByTimeAsync(10);
    expect(desk.requests(TradeRequests.OrderListV3)).toHaveLength(1);
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    const orderList = [listed('18', 500, REJECTED), listed('19', 500)];
    desk.answer(desk.requests(TradeRequests.OrderListV3).at(-1), { orderList });
    await vi.advanceTimersByTimeAsync(0);
    expect(plain().at(-1)).toMatch(/received/);
  });

  it('takes a refused order for no answer to the next one like it, though its refusal named none', async () => {
    void send();
    desk.responses.next(new TradeResponse({ header: { clientRequestId: 'order-1', responseStatus: 0 }, data: {} }));
    desk.knownOrderIds.add('18'); // by the list that came then
    await vi.advanceTimersByTimeAsync(60_000);
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3).at(-1), { orderList: [listed('18', 500, REJECTED)] });
    await vi.advanceTimersByTimeAsync(0);
    expect(plain().at(-1)).toMatch(/ORDER_NOT_ARRIVED/);
  });

  it('takes an order from another device for no answer to the next one like it', async () => {
    void send();
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    desk.knownOrderIds.add('18').add('19');
    await vi.advanceTimersByTimeAsync(60_000);
    void send();
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    desk.answer(desk.requests(TradeRequests.OrderListV3).at(-1), { orderList: [listed('18', 500), listed('19', 500)] });
    await vi.advanceTimersByTimeAsync(0);
    expect(plain().at(-1)).toMatch(/ORDER_NOT_ARRIVED/);
  });

  it('finds an order for a bond, which is listed with its ISIN, by its amount', async () => {
    const bond = { exchangeCode: 'BOND', symbolCode: 'B10', side: OrderSides.Buy, investmentAmount: 10_000 };
    void submissions.send(new OrderTicketEntity(bond));
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    const record = { exchange: 'BOND', symbol: 'B10', isin: 'XS20', orderStatus: PENDING_NEW };
    const orderList = [20_000, 10_000].map(amount => ({
      ...record,
      clientOrderId: `${amount}`,
      orderQuantity: amount,
      investmentAmount: amount,
    }));
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList });
    await vi.advanceTimersByTimeAsync(0);
    expect(plain().at(-1)).toMatch(/^received/);
  });

  it.each([
    ['OPRA', 'PUT', 'accepted'],
    ['GLF', '1010', 'notSent'],
  ])('takes an order for %s %s that appears after a straddle for that: %s', async (exchange, symbol, kind) => {
    const legsList = ['CALL', 'PUT'].map(code => ({
      stockEntity: TestBed.inject(ExchangeDataStore).getOrAddStock(['OPRA', code]),
    }));
    const order = { exchangeCode: 'OPRA', symbolCode: 'CALL', orderQuantity: 1, legsList };
    const outcome = submissions.send(new OptionOrderEntity(order));
    await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    const orderList = [{ exchange, symbol, clientOrderId: '18', orderStatus: PENDING_NEW, orderQuantity: 1 }];
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList });
    const unknown = await outcome;
    expect(unknown?.kind === 'unknown' && (await unknown.settled)).toMatchObject({ kind });
  });

  it('lets an order that never left, or was refused, be sent again at once', async () => {
    userState.blockDuplicationOrders = true;
    const first = send();
    desk.orderStatuses.next(internalError('GLF', '1010', 'order-1'));
    expect(await first).toMatchObject({ kind: 'notSent' });
    const refused = send();
    desk.reportOrder(news('18', REJECTED, 'No cash'), 'order-2');
    expect(await refused).toMatchObject({ kind: 'refused' });
    void send();
    desk.reportOrder(news('19', PENDING_NEW), 'order-3');
    expect(plain().at(-1)).toBe('received ORD_SIDE_49 500 1010'); // and no word of "try again" beside it
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(3);
    expect(await send()).toMatchObject({ kind: 'notSent', reason: 'DUPLICATE_ORDER' });
  });

  it('names a repeated order as such, and goes on waiting for the first', async () => {
    userState.blockDuplicationOrders = true;
    const first = send();
    expect(await send()).toMatchObject({ kind: 'notSent', reason: 'DUPLICATE_ORDER' });
    expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    expect(await first).toEqual({ kind: 'accepted' });
  });

  it('keeps a refusal on screen when the success of another order follows', async () => {
    const outcomes = [send(500), send(600)];
    desk.reportOrder(news('18', REJECTED, 'No cash'), 'order-1');
    await outcomes[0];
    desk.reportOrder(news('19', PENDING_NEW), 'order-2');
    await outcomes[1];
    expect(plain().at(-1)).toBe('ORD_SIDE_49 500 1010: CREATE_ORDER_REJECTED No cash | received ORD_SIDE_49 600 1010');
  });

  it('takes from the screen why an order has failed when the customer tries again, and nothing else', async () => {
    const shown = () => {
      const texts: unknown[] = [];
      desk.bus.listen(NotificationTypes.SnackBar, message => texts.push(message?.data)).unsubscribe();
      return texts
        .flat()
        .join(' | ')
        .replace(/[\u2068\u2069]/g, '');
    };
    const outcomes = [send(500), send(600)];
    desk.reportOrder(news('18', REJECTED, 'No cash'), 'order-1');
    desk.reportOrder(news('19', PENDING_NEW), 'order-2');
    await Promise.all(outcomes);
    void send(400);
    expect(shown()).toBe('received ORD_SIDE_49 600 1010');
    const messages = TestBed.inject(OutcomeMessages);
    desk.bus.notify(NotificationTypes.SnackBar, { data: 'Wrong password', panelClass: 'snack-fail' });
    await vi.advanceTimersByTimeAsync(PATIENCE_MS - 1000);
    messages.beginAttempt();
    expect(shown()).toBe('');
    await vi.advanceTimersByTimeAsync(1000);
    messages.beginAttempt('GLF~1010');
    expect(shown()).toBe('ORD_SIDE_49 400 1010: ORDER_OUTCOME_UNKNOWN');
  });

  it('names an order for an amount by the amount and its money', async () => {
    desk.list('1010');
    const stockEntity = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']); // quoted in fils
    const amount = { isFractionalTrading: true, byOrderQuantity: false, orderVal: 50.25, orderQuantity: 0.2 };
    const order = { exchangeCode: 'GLF', symbolCode: '1010', side: OrderSides.Buy, stockEntity, ...amount };
    const outcome = submissions.send(new OrderTicketEntity(order));
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    await outcome;
    expect(plain()).toEqual(['received ORD_SIDE_49 50.250 KWD 1010']);
  });

  describe('with an exercise', () => {
    const { OptionExerciseRequestlist, OrderListV3, OrderSubmit } = TradeRequests;
    const contract = { exchangeCode: 'OPRA', symbolCode: 'ACME\\25F20\\100', securityAccountNumber: 'S2' };
    const terms = { ...contract, orderSubmissionType: OrderSubmissionType.OptionExercise, orderQuantity: 1 };
    const exercise = (orderQuantity = 1) => new OrderTicketEntity({ ...terms, orderQuantity });
    const pending = { status: ExerciseStatus.Pending, qty: 1 };
    const refused = { status: ExerciseStatus.Rejected, qty: 1 };
    /** Nobody ever tells that one has arrived but the list of requests. */
    const listRequests = async (...orderList: object[]) => {
      await vi.advanceTimersByTimeAsync(0);
      desk.answer(desk.requests(OptionExerciseRequestlist).at(-1), { orderList });
      await vi.advanceTimersByTimeAsync(0);
    };

    async function loseAnswer(before: readonly object[]): Promise<void> {
      void submissions.send(exercise());
      await listRequests(...before);
      expect(desk.requests(OrderSubmit)).toHaveLength(1);
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
    }

    it.each([
      ['has arrived', [pending], [pending, pending], 'EXERCISE_REQUESTED'],
      ['has been carried out', [], [{ ...pending, status: ExerciseStatus.Exercised }], 'EXERCISE_REQUESTED'],
      ['may be the one that stands', [pending], [refused, pending], 'EXERCISE_REQUESTED'],
      ['was refused', [refused], [refused, refused], 'EXERCISE_REFUSED'],
      ['has never arrived', [pending], [pending], 'MONEY_NOT_ARRIVED'],
    ])('finds out by the requests that it %s, and lets no second one leave before', async (_, before, after, told) => {
      await loseAnswer(before);
      expect(plain().at(-1)).toBe('EXERCISE 1 ACME\\25F20\\100: MONEY_OUTCOME_UNKNOWN');
      expect(submissions.hindranceOf(exercise())).toBe('MONEY_LIST_AWAITED');
      await listRequests(...after);
      expect(plain().at(-1)).toBe(`EXERCISE 1 ACME\\25F20\\100: ${told}`);
      expect(submissions.hindranceOf(exercise())).toBeUndefined();
      expect(desk.requests(OrderListV3)).toEqual([]);
    });

    it.each([
      ['under the id of one that may still come', 1, [], [], 'order-1'],
      ['under that id also beside an older one', 1, [pending], [pending], 'order-1'],
      ['under its own with another quantity', 2, [], [], undefined],
      ['under its own once the first has arrived', 1, [], [pending], undefined],
    ])('sends the next one %s', async (_, quantity, before, listed, formerId) => {
      await loseAnswer(before);
      await listRequests(...before);
      void TestBed.inject(ExerciseRequests).lookAround(exercise()); // he opens the window again
      await listRequests(...listed);
      void submissions.send(exercise(quantity));
      await listRequests(...listed);
      expect(desk.requests(OrderSubmit).map(({ values }) => values[2])).toEqual([undefined, formerId]);
    });

    it('sends nothing more when the answer comes while the requests are being looked through', async () => {
      await loseAnswer([]);
      await listRequests();
      const again = submissions.send(exercise());
      desk.reportOrder({ exchange: 'OPRA', symbol: contract.symbolCode, orderStatus: PENDING_NEW }, 'order-1');
      await listRequests(pending);
      expect(await again).toEqual({ kind: 'accepted' });
      expect(desk.requests(OrderSubmit)).toHaveLength(1);
    });

    it('sends without the requests where the brokerage refuses to list them, and calls a lost one unconfirmed', async () => {
      void submissions.send(exercise());
      desk.answer(desk.requests(OptionExerciseRequestlist)[0], {}, { responseStatus: ResponseStatus.Fail });
      await vi.advanceTimersByTimeAsync(PATIENCE_MS + 10);
      expect(desk.requests(OrderSubmit)).toHaveLength(1);
      expect(plain().at(-1)).toBe('EXERCISE 1 ACME\\25F20\\100: MONEY_UNCONFIRMED');
    });

    it('sends nothing when the requests are not known, or another window has just sent one', async () => {
      const outcome = submissions.send(exercise());
      const unsent = { responseStatus: ResponseStatus.Fail, isUnsent: true };
      desk.answer(desk.requests(OptionExerciseRequestlist)[0], {}, unsent);
      expect(await outcome).toEqual({ kind: 'notSent', reason: undefined });

      void TestBed.inject(ExerciseRequests).lookAround(exercise());
      await listRequests(pending);
      void submissions.send(exercise());
      await listRequests(pending, pending);
      expect(plain().at(-1)).toBe('EXERCISE 1 ACME\\25F20\\100: MONEY_SENT_ELSEWHERE');
      expect(desk.requests(OrderSubmit)).toEqual([]);
      void submissions.send(exercise());
      await listRequests(pending, pending);
      expect(desk.requests(OrderSubmit)).toHaveLength(1);
    });
  });

  it('tells the next customer nothing', async () => {
    const outcome = send();
    await TestBed.inject(SessionEndService).endSession();
    desk.reportOrder(news('18', PENDING_NEW), 'order-1');
    await vi.advanceTimersByTimeAsync(PATIENCE_MS);
    expect(await outcome).toBeUndefined();
    expect(desk.messages).toEqual([]);
  });
});
