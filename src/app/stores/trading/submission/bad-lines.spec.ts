import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { PaymentMethod } from '@protocol/codes/cash';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { OrderRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { useHeadlessClient } from '../../../../testing/headless-client';
import { TradingCustomer } from '../../../../testing/trading-customer';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { MoneyRequests } from './money-requests.service';
import { OrderOutcome } from './order-outcome';
import { OrderSubmissions } from './order-submissions.service';

const ORDERS = 28;
const MONEY_REQUESTS = 12;
/** Tickets in which the customer works at the same time. */
const TICKETS = 8;
/** The client waits ten seconds for an answer; the test doesn't. */
const HASTE = 10;

/** What happens to the answers of this type, and to the lists that tell what nobody has answered. */
const badDays = (answer: string, list: string): readonly (readonly [command: string, body: object])[] => [
  ['lose', { type: answer }],
  ['overtake', { type: answer, ms: 300 }],
  ['repeat', { type: answer, ms: 300 }],
  ['drop', { user: 'sara', channel: 'Trade' }],
  ['delay', { type: answer, ms: 1500 }],
  ['reorder', { type: answer, ms: 500 }],
  ['lose', { type: list }],
];

describe('On a bad line', () => {
  const { brokerage } = useHeadlessClient('sara');

  beforeEach(() => {
    vi.spyOn(TestBed.inject(DialogRenderService), 'ask').mockResolvedValue(true); // he takes both
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  function hurry(): () => void {
    const { setInterval, clearInterval } = globalThis;
    const tickMs = 10;
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
    const timer = setInterval(() => vi.advanceTimersByTime(tickMs * HASTE), tickMs);
    return () => {
      clearInterval(timer);
      vi.useRealTimers();
    };
  }

  /** Sends one after the other, and each again for as long as the messages say that it has not arrived. */
  async function insist(
    waiting: number[],
    days: ReturnType<typeof badDays>,
    send: (size: number) => Promise<OrderOutcome | undefined>,
  ): Promise<void> {
    for (let size = waiting.shift(); size !== undefined; size = waiting.shift()) {
      const [command, body] = days[size % days.length] ?? [];
      if (command) await brokerage.control(command, body ?? {});
      for (;;) {
        const outcome = await send(size);
        const settled = outcome?.kind === 'unknown' ? await outcome.settled : outcome;
        if (settled?.kind === 'accepted') break;
        await new Promise(resolve => setTimeout(resolve, 1000)); // "Please try again"
      }
    }
  }

  const sizes = (count: number) => Array.from({ length: count }, (_, index) => 101 + index);
  const inOrder = (found: readonly number[]) => found.toSorted((one, other) => one - other);

  it('orders are each there once for whoever does what the messages tell him, and the list agrees with the books', async () => {
    const sara = new TradingCustomer(brokerage, 'sara');
    const submissions = TestBed.inject(OrderSubmissions);
    const password = await TestBed.inject(CommonHelperService).hashPassword('Trade1234');
    const prices = [await sara.priceNear('GLF~1011', 0.95), await sara.priceNear('GLF~1011', 1.02)];
    const terms = {
      orderSubmissionType: OrderSubmissionType.NormalOrder,
      securityAccountNumber: 'S1001',
      exchangeCode: 'GLF',
      symbolCode: '1011',
      side: OrderSides.Buy,
      orderType: OrderTypes.Limit,
      tifType: TifTypes.DAY_ORDER,
    };
    const stopHurry = hurry();
    const send = async (orderQuantity: number) => {
      while (submissions.awaitsOrderList()) await new Promise(resolve => setTimeout(resolve, 100));
      const order = new OrderTicketEntity({ ...terms, orderQuantity, orderPrice: prices[orderQuantity % 2] });
      return submissions.send(order, password);
    };
    const waiting = sizes(ORDERS);
    await Promise.all(sizes(TICKETS).map(() => insist(waiting, badDays('1/101', '2/112'), send)));
    // News of an order that got lost on a line that holds is known with the next list, and a lost list is asked for again
    await brokerage.control('drop', { user: 'sara', channel: 'Trade' });
    await sara.agree().finally(stopHurry);

    const { orders } = await brokerage.control<{ readonly orders: readonly OrderRecord[] }>('read', { user: 'sara' });
    const placed = orders.filter(
      ({ symbol, orderStatus }) => symbol === '1011' && orderStatus !== OrderStatus.REJECTED,
    );
    const quantities = placed
      .map(({ orderQuantity = 0 }) => orderQuantity)
      .filter(quantity => sizes(ORDERS).includes(quantity));
    expect(inOrder(quantities)).toEqual(sizes(ORDERS));
  }, 60_000);

  it('money is asked for once, too', async () => {
    const moneyRequests = TestBed.inject(MoneyRequests);
    const password = await TestBed.inject(CommonHelperService).hashPassword('Trade1234');
    const stopHurry = hurry();
    const send = (amount: number) => {
      const texts = { name: `${amount} KWD`, accepted: 'received', refused: 'refused' };
      const way = { paymentMethod: PaymentMethod.Cheque, withdrawType: '2', withdrawDate: '' };
      const from = { userId: '700123', portfolioID: 'S1001', bankCode: '', bankAccountNumber: '' };
      const withdrawal = { amount, currency: 'KWD', ...way, ...from };
      return moneyRequests.send(texts, TradeRequests.Withdraw, withdrawal, password);
    };
    const waiting = sizes(MONEY_REQUESTS);
    await Promise.all(sizes(2).map(() => insist(waiting, badDays('4/102', '4/106'), send)));
    stopHurry();

    const { requests, faults } = await brokerage.control<{
      readonly requests: readonly CashRequestRecord[];
      readonly faults: readonly string[];
    }>('read', { user: 'sara' });
    const amounts = requests.map(({ amount = 0 }) => amount).filter(amount => sizes(MONEY_REQUESTS).includes(amount));
    expect([inOrder(amounts), faults]).toEqual([sizes(MONEY_REQUESTS), []]);
  }, 60_000);
});
