import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { OrderSubmissionType } from '@app/constants/order-tickets';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { BrokerageProcess } from '../../../../testing/brokerage-process';
import { HeadlessClient } from '../../../../testing/headless-client';
import { TradingCustomer } from '../../../../testing/trading-customer';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { SettledOutcome } from './order-outcome';
import { OrderSubmissions } from './order-submissions.service';

const ORDERS = 28;
/** Tickets in which the customer works at the same time. */
const TICKETS = 8;
/** The client waits ten seconds for an answer; the test doesn't. */
const HASTE = 10;
const ANSWER = '1/101';

const badDays: readonly (readonly [command: string, body: object])[] = [
  ['lose', { type: ANSWER }],
  ['overtake', { type: ANSWER, ms: 300 }],
  ['repeat', { type: ANSWER, ms: 300 }],
  ['drop', { user: 'sara', channel: 'Trade' }],
  ['delay', { type: ANSWER, ms: 1500 }],
  ['reorder', { type: ANSWER, ms: 500 }],
  ['lose', { type: '2/112' }],
];

describe('Orders on a bad line', () => {
  let brokerage: BrokerageProcess;
  let client: HeadlessClient;

  beforeAll(async () => {
    brokerage = await BrokerageProcess.start();
  }, 30_000);

  beforeEach(async () => {
    await brokerage.control('market', { rate: 0 });
    client = new HeadlessClient(brokerage);
    await client.logIn('sara');
  });

  afterEach(async () => {
    vi.useRealTimers();
    await client.logOut();
  });

  afterAll(() => {
    brokerage.stop();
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

  it('are each there once for whoever does what the messages tell him, and the list agrees with the books', async () => {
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

    const sendOnce = async (orderQuantity: number): Promise<SettledOutcome | undefined> => {
      const order = new OrderTicketEntity({ ...terms, orderQuantity, orderPrice: prices[orderQuantity % 2] });
      const outcome = await submissions.send(order, password);
      return outcome?.kind === 'unknown' ? outcome.settled : outcome;
    };
    const place = async (orderQuantity: number): Promise<void> => {
      const [command, body] = badDays[orderQuantity % badDays.length] ?? [];
      if (command) await brokerage.control(command, body ?? {});
      while ((await sendOnce(orderQuantity))?.kind !== 'accepted') {
        await new Promise(resolve => setTimeout(resolve, 1000)); // "Please try again"
        while (submissions.awaitsOrderList()) await new Promise(resolve => setTimeout(resolve, 100));
      }
    };
    const waiting = Array.from({ length: ORDERS }, (_, index) => 101 + index);
    const wanted = [...waiting];
    const work = async () => {
      for (let next = waiting.shift(); next !== undefined; next = waiting.shift()) await place(next);
    };
    await Promise.all(Array.from({ length: TICKETS }, work));
    stopHurry();

    const { orders } = await brokerage.control<{ readonly orders: readonly OrderRecord[] }>('read', { user: 'sara' });
    const placed = orders.filter(
      ({ symbol, orderStatus }) => symbol === '1011' && orderStatus !== OrderStatus.REJECTED,
    );
    const quantities = placed
      .map(({ orderQuantity = 0 }) => orderQuantity)
      .filter(quantity => wanted.includes(quantity));
    expect(quantities.sort((one, other) => one - other)).toEqual(wanted);
    await sara.agree();
  }, 60_000);
});
