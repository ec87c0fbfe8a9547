/*
 * Checks what becomes of an order from `submit` to its answer, without any ticket around it. A
 * bare component owns the `LastStep`, `steps` collects what it is told, and the order entity shows
 * whether the step went back to the form. `TradingDesk` answers by hand, so that a test can let
 * the answer come late, never, or after the screen has closed. Several tests also hold back or
 * answer the list of orders, which decides whether an order in doubt may be sent again.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OptionStrategyType } from '@protocol/codes/options';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { OrderListReload } from '@app/stores/trading/submission/order-list-reload.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { submissionOf } from '@app/stores/trading/tickets/submission-kinds';
import { UserState } from '@auth/user-state';
import { LastStep, SubmittedStep } from './last-step';

const { AmendOptionOrder, CancelOptionsOrder, CancelOrder, OptionOrder } = TradingRequestTypes;
const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1' };
const terms = { ...place, side: OrderSides.Buy, orderSide: OrderSides.Buy, orderQuantity: 5, step: 'confirmation' };

describe('LastStep', () => {
  const userState = UserState.getInstance();
  let desk: TradingDesk;
  let steps: SubmittedStep[];

  beforeEach(() => {
    desk = new TradingDesk();
    steps = [];
  });

  afterEach(() => {
    vi.useRealTimers();
    // The user state is one instance for all tests, so the setting would reach the next one.
    userState.blockDuplicationOrders = false;
  });

  /** A dialog of its own, without a ticket. */
  async function open(order: ReportedOrderEntity) {
    @Component({ template: '' })
    class ConfirmationComponent {
      /**
       * Copies the one field that the tests compare, so that `toEqual` holds whatever else is
       * passed.
       */
      readonly lastStep = new LastStep(() => order, { submitted: ({ isAccepted }) => steps.push({ isAccepted }) });
    }
    return desk.open(ConfirmationComponent);
  }

  // Gives back the same entity, not a copy, so a test can watch its own `order` change while it is
  // sent.
  const submitted = (order: ReportedOrderEntity) => Object.assign(order, submissionOf(order));
  // Shares and options leave as different requests; counting both also catches an order sent as
  // the wrong kind.
  const sentOrders = () => [
    ...desk.requests(TradeRequests.OrderSubmit),
    ...desk.requests(TradeRequests.OptionOrderSubmit),
  ];
  const answer = (orderStatus: OrderStatus) => {
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', clientOrderId: '18', orderStatus }, 'order-1');
  };

  const twoLegs = { optionStrategy: OptionStrategyType.LongStraddle, orderGroup: 1, clientOrderId: 'O7' };
  it.each([
    ['an order for options', new OptionOrderEntity(terms), OptionOrder],
    [
      'the amendment of a strategy',
      new OptionOrderEntity({ ...terms, ...twoLegs, isAmendOrder: true }),
      AmendOptionOrder,
    ],
    ['the cancellation of options', new OptionOrderEntity({ ...terms, isCancelOrder: true }), CancelOptionsOrder],
    ['the cancellation of shares', new OrderTicketEntity({ ...terms, isCancelOrder: true }), CancelOrder],
  ])('sends %s as what it is', async (_, order, messageType) => {
    const { componentInstance } = await open(submitted(order));
    void componentInstance.lastStep.submit();
    await vi.waitFor(() => {
      expect(sentOrders()).toHaveLength(1);
    });
    const [request] = sentOrders();
    const isOption = request?.type === TradeRequests.OptionOrderSubmit;
    const populater = TestBed.inject(TradeRequestPopulater);
    // `bind` is needed, as a method taken off its object loses `this`.
    const fill = isOption ? populater.populateOptionOrder.bind(populater) : populater.populateOrder.bind(populater);
    // The request type tells only options from the rest. Whether it is an order, an amendment or a
    // cancellation shows in the message that the populater makes of the sent value, so the test
    // runs it as well.
    expect(fill({}, request?.value ?? {})).toMatchObject({ messageType });
    answer(OrderStatus.PENDING_NEW);
    await vi.waitFor(() => {
      expect(steps).toEqual([{ isAccepted: true }]);
    });
  });

  it('lets a cancellation leave though the list of orders is awaited, and again at once after a refusal', async () => {
    userState.blockDuplicationOrders = true;
    // Left unanswered, so the list is awaited throughout the test. A new order would be held back
    // by that, as a later test shows.
    void TestBed.inject(OrderListReload).load();
    const cancellation = submitted(new OrderTicketEntity({ ...terms, clientOrderId: '17', isCancelOrder: true }));
    const { lastStep } = (await open(cancellation)).componentInstance;
    for (const count of [1, 2]) {
      void lastStep.submit();
      await vi.waitFor(() => {
        expect(sentOrders()).toHaveLength(count);
      });
      // The second round answers to `order-2`: the repeated cancellation is a request of its own
      // and not the first one again.
      desk.reportOrder({ ...place, orderStatus: OrderStatus.REJECTED }, `order-${count}`);
      await vi.waitFor(() => {
        expect(steps).toHaveLength(count);
      });
    }
    expect(desk.messages.join()).not.toContain('ORDER_LIST_AWAITED');
  });

  it.each([
    ['gives the ticket back when the list shows an order that nobody has answered', 5, 0],
    ['leaves what was typed since, though the former order has arrived', 7, 7],
  ])('%s', async (_, typedSince, left) => {
    const order = submitted(new OrderTicketEntity(terms));
    const { lastStep } = (await open(order)).componentInstance;
    // Only after the dialog has opened, since opening waits for the page to settle.
    vi.useFakeTimers();
    void lastStep.submit();
    // Just over ten seconds without an answer: the step gives up waiting, tells its owner that
    // nothing was accepted, and leads back to the form with the quantity still in it.
    await vi.advanceTimersByTimeAsync(10_010);
    expect([order.step, order.orderQuantity, steps]).toEqual(['form', 5, [{ isAccepted: false }]]);
    // In the first row the ticket still holds the 5 that was sent, so it is emptied to 0 when the
    // list shows that order. In the second the customer has typed 7, which is a new order and
    // stays.
    order.orderQuantity = typedSince;
    const { securityAccountNumber, side } = terms;
    const listed = { exchange: 'GLF', symbol: '1010', securityAccountNumber, side, orderQuantity: 5, orderStatus: '0' };
    // The listed order has the account, side, symbol and quantity of the one sent, which is how it
    // can be recognised without an answer.
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [{ ...listed, clientOrderId: '18' }] });
    // Moves no time, but lets the promises that hang on the answer run.
    await vi.advanceTimersByTimeAsync(0);
    expect(order.orderQuantity).toBe(left);
  });

  // A quantity of 0 with an amount to invest: this order is told by its money, not by a number of
  // shares.
  const draft = { ...terms, exchangeCode: 'FD', symbolCode: '7', orderQuantity: 0, investmentAmount: 500 };
  it.each([
    ['shares', () => new OrderTicketEntity(terms)],
    ['a built portfolio', () => new OrderTicketEntity(draft)],
    ['options', () => new OptionOrderEntity(terms)],
  ])(
    'buys %s once when the first answer comes while the password for the repeated order is checked',
    async (_, make) => {
      const order = submitted(make());
      const { lastStep } = (await open(order)).componentInstance;
      vi.useFakeTimers();
      void lastStep.submit();
      await vi.advanceTimersByTimeAsync(10_010);
      // The list shows no such order, so the customer may try again; the first request can still
      // be answered, though.
      desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
      await vi.advanceTimersByTimeAsync(0);
      order.step = 'confirmation';
      void lastStep.submit();
      // `submit` has returned at its first wait, so this answer to the first order arrives before
      // the repeated one leaves.
      answer(OrderStatus.PENDING_NEW);
      await vi.advanceTimersByTimeAsync(0);
      // Two calls of `submit`, but one request. The last step counts, as the ten seconds without
      // an answer have already told of a failure.
      expect([sentOrders().length, steps.at(-1)]).toEqual([1, { isAccepted: true }]);
      expect(desk.messages.filter(text => text.includes('received'))).toHaveLength(1);
    },
  );

  it('says what holds an order back that came into doubt while the password was checked', async () => {
    const order = submitted(new OrderTicketEntity(terms));
    void (await open(order)).componentInstance.lastStep.submit();
    // Runs while `submit` is still waiting, so the check made before the password cannot know of
    // it. The order goes back to its confirmation, not to the form, and the message says why.
    void TestBed.inject(OrderListReload).load();
    await vi.waitFor(() => {
      expect([order.step, desk.messages]).toEqual(['confirmation', ['ORDER_LIST_AWAITED']]);
    });
    expect(sentOrders()).toHaveLength(0);
  });

  it('keeps a refused order as it was typed, also when its screen has closed before the answer', async () => {
    const order = submitted(new OrderTicketEntity(terms));
    const fixture = await open(order);
    void fixture.componentInstance.lastStep.submit();
    await vi.waitFor(() => {
      expect(sentOrders()).toHaveLength(1);
    });
    fixture.destroy();
    // Closing the screen does not touch an order on its way; its fate is still open.
    expect(order).toMatchObject({ step: 'sending', orderQuantity: 5 });
    answer(OrderStatus.REJECTED);
    await vi.waitFor(() => {
      // The entity outlives its screen, so the refusal still brings it back to the form with its
      // terms.
      expect(order).toMatchObject({ ...place, step: 'form', orderQuantity: 5 });
    });
    // The owner has gone, so it is told nothing.
    expect(steps).toEqual([]);
  });
});
