/*
 * Plays random days of a customer against a simulated brokerage, with the actual submission code
 * between them. For each day `play` wires a `Brokerage` to the client, then lets a `Customer` act
 * step by step while the fake clock moves. Orders leave through `sendToWs`, and answers come back
 * through the `messages` subject. Both sides note what was wanted and what was carried out under
 * the same text of terms, and `judge` compares the two at the end with what the customer has read.
 * The brokerage needs its `step` set before anything is sent.
 */
import { TestBed } from '@angular/core/testing';
import * as fc from 'fast-check';
import { NEVER, Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { ExerciseStatus } from '@protocol/codes/options';
import { OrderConditionType, TrailType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradeRecord, readTradeData, writeTradeData } from '@protocol/trade/data';
import { TradeRequestHeader, readTradeRequest, writeTradeAnswer } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingInquiryRequestTypes } from '@protocol/trade/message-types';
import { answerTypeOf } from '@protocol/trade/request-messages';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { ConnectionStatus } from '@app/constants/connections';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { ConnectionData } from '@app/core/connections/connection';
import { DataService, SocketRequest } from '@app/core/connections/data.service';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { FakeWindows } from '@app/core/dialogs/testing';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeService } from '@app/core/trade/trade.service';
import { UserState } from '@auth/user-state';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { finished, invalidated } from '../orders/order-progress';
import { OrderSymbolNames } from '../orders/order-symbol-names';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { ExerciseRequests, isExercise } from './exercise-requests.service';
import { OrderSubmissions } from './order-submissions.service';
import { OrderOutcome } from './order-outcome';
import { OutcomeMessages } from './outcome-messages';
import { TradingDesk } from './testing';

const { AmendFixedIncomeOrder, AmendOrder, FixedIncomeOrder, NormalOrder, OptionExercise } = OrderSubmissionType;
const { ConditionalOrder, NewFundOrder, RedeemFundOrder, RedeemInvestmentOrder, TopUpFundOrder } = OrderSubmissionType;
const { CANCELLED, INVALIDATED_BY_REPLACE, PARTIALLY_FILLED, QUEUED, REJECTED } = OrderStatus;

const share = {
  orderSubmissionType: NormalOrder,
  exchangeCode: 'GLF',
  symbolCode: '1010',
  securityAccountNumber: 'S1',
  side: OrderSides.Buy,
  orderType: OrderTypes.Limit,
  tifType: TifTypes.DAY_ORDER,
  orderQuantity: 500,
  orderPrice: 250,
};
const bracket = { ...share, isBracketOrderSelected: true, conditionType: OrderConditionType.BRACKET };
const trailing = { ...share, side: OrderSides.Sell, orderType: OrderTypes.TrailingStop, trailValue: 5 };
const forAmount = { ...share, orderType: OrderTypes.Market, isFractionalTrading: true, byOrderQuantity: false };
const bond = { ...share, orderSubmissionType: FixedIncomeOrder, orderQuantity: undefined, investmentAmount: 10_000 };
const bondSale = { ...bond, side: OrderSides.Sell };
const strategy = { ...share, orderSubmissionType: RedeemInvestmentOrder, side: OrderSides.Sell, investmentId: 'I1' };
const fund = { ...strategy, orderSubmissionType: RedeemFundOrder };
const firstPurchase = { ...bond, orderSubmissionType: NewFundOrder };
const protection = {
  ...bracket,
  side: OrderSides.Sell,
  orderType: OrderTypes.StopLimit,
  orderSubmissionType: ConditionalOrder,
  orderCategory: OrderCategory.CONDITIONAL,
};
const exercise = { ...share, orderSubmissionType: OptionExercise };
const until = (day: string) => ({ tifType: TifTypes.GOOD_TILL_DATE, goodTillDateExpDate: new Date(`${day}T00:00`) });

/** What he may order. Each row is about one thing, with terms that differ in one point. */
const offers: readonly (readonly object[])[] = [
  [{}, { orderQuantity: 600 }, { orderPrice: 251 }, { maximumFlow: 100 }].map(terms => ({ ...share, ...terms })),
  [{}, { dayOrder: true }, { isAllOrNoneSelected: true }, { tradeSession: 'PRE' }].map(t => ({ ...share, ...t })),
  [{}, until('2027-03-01'), until('2027-04-01')].map(terms => ({ ...share, ...terms })),
  [{ takeProfitVal: 260 }, { takeProfitVal: 270 }, { stopLossVal: 240 }].map(terms => ({ ...bracket, ...terms })),
  [TrailType.ByPercent, TrailType.ByCurrency].map(trailType => ({ ...trailing, trailType })),
  [500, 600].map(orderVal => ({ ...forAmount, orderVal })),
  [{}, { investmentAmount: 20_000 }, { orderPrice: 99 }].map(terms => ({ ...bond, ...terms })),
  ['P1', 'P2'].map(positionId => ({ ...bondSale, positionId })),
  [{}, { investmentId: 'I2' }, { orderQuantity: 2000 }].map(terms => ({ ...strategy, ...terms })),
  [{}, { investmentId: 'I2' }, { orderQuantity: 3 }].map(terms => ({ ...fund, ...terms })),
  [{}, { investmentAmount: 20_000 }].map(terms => ({ ...firstPurchase, ...terms })),
  [{ takeProfitVal: 260 }, { stopLossVal: 240 }].map(terms => ({ ...protection, ...terms })),
  [1, 2].map(orderQuantity => ({ ...exercise, orderQuantity })),
];

/**
 * Joined to the changes after they are mapped, so it doesn't take on their amend flag and
 * submission type.
 */
const cancellation = { isCancelOrder: true, orderSubmissionType: OrderSubmissionType.CancelOrder };

/** What he may change in an order that waits, by the kind of the order. */
const changes: Readonly<Record<number, readonly object[]>> = {
  [NormalOrder]: [
    { orderQuantity: 700 },
    { orderPrice: 249 },
    { takeProfitVal: 280 },
    { stopLossVal: 230 },
    { maximumFlow: 50 },
    { isAllOrNoneSelected: true },
    { dayOrder: true },
    until('2027-05-01'),
  ]
    .map((change): object => ({ ...change, isAmendOrder: true, orderSubmissionType: AmendOrder }))
    .concat(cancellation),
  [FixedIncomeOrder]: [{ investmentAmount: 30_000 }, { orderPrice: 98 }].map(change => {
    return { ...change, isAmendOrder: true, orderSubmissionType: AmendFixedIncomeOrder };
  }),
};

/**
 * What one brokerage does the same way all day. With `comparesIds` a request id that comes again
 * gets its former answer instead of a second order; without `namesRequests` or `tellsStatus` its
 * answers lack the request id or the order's status.
 */
const habits = fc.record({
  comparesIds: fc.boolean(),
  namesRequests: fc.boolean(),
  replacesAmended: fc.boolean(),
  listsOrders: fc.boolean(),
  tellsStatus: fc.boolean(),
  rewritesTerms: fc.boolean(),
});
type Habits = typeof habits extends fc.Arbitrary<infer T> ? T : never;

const orderList = { messageGroup: TradeMetaGroups.TradingInquiry, messageType: TradingInquiryRequestTypes.OrderListV3 };

/**
 * `setTimeout` would run an infinite delay almost at once, so `after` has to test for it.
 */
const NEVER_ARRIVES = Infinity;
const HOURS = 4 * 3600;
const seconds = fc.constantFrom(0, 3, 12, 25, 70);
/**
 * Values that are repeated in `constantFrom` come up more often: of four draws of `answers`, two
 * give one answer, one gives none and one gives two. `choice` is taken modulo the number of terms,
 * and its maximum of 8 is what reaches the cancellation, the ninth change of a normal order.
 */
const step = fc.record({
  isChange: fc.boolean(),
  choice: fc.oneof(fc.constant(0), fc.nat({ max: 8 })), // often the same again
  arrivesAfter: fc.oneof({ arbitrary: seconds, weight: 5 }, fc.constant(NEVER_ARRIVES)),
  answersAfter: seconds,
  answers: fc.constantFrom(1, 1, 0, 2),
  isRefused: fc.constantFrom(false, false, false, true),
  then: fc.constantFrom('', '', '', 'a trade', 'an order from another device', 'a new login'),
  pause: fc.constantFrom(0, 5, 15, 45, HOURS),
});
type Step = typeof step extends fc.Arbitrary<infer T> ? T : never;

/** An order as it leaves, read by the other side. */
function messageOf(order: OrderTicketEntity): TradeRecord {
  return readTradeData(writeTradeData(order.toMessage() ?? {}));
}

function termsOf(message: TradeRecord): string {
  // Sorted by field, so two messages with the same fields make the same text whatever order these
  // were set in. This text is the key under which wishes, refusals and outcomes are kept.
  return JSON.stringify(Object.entries(message).sort());
}

function isOpen({ orderStatus }: { readonly orderStatus?: unknown }): boolean {
  return !finished.has(orderStatus as OrderStatus) && !invalidated.has(orderStatus as OrderStatus);
}

/** An order whose state he can't see yet can't be changed. */
function canAmend(order: { readonly orderStatus?: unknown }): boolean {
  return !!order.orderStatus && isOpen(order);
}

const count = (list: readonly Pick<Wish, 'terms'>[], terms: string) => list.filter(each => each.terms === terms).length;

const wait = (time: number) => vi.advanceTimersByTimeAsync(time * 1000);

function after(delay: number, work: () => void): void {
  // The 5 ms put even a delay of 0 behind the return of the sender, yet well inside the 0.1
  // seconds that the customer waits after each action: arrival at 5 ms, answer at 10 ms.
  if (delay !== NEVER_ARRIVES) setTimeout(work, delay * 1000 + 5);
}

interface Wish {
  readonly terms: string;
  readonly at: number;
}

const isOfThisHour = ({ at }: Wish) => at > Date.now() - 3_600_000;

/** Carries out what arrives, and answers as its habits and the step say. */
class Brokerage {
  readonly messages = new Subject<ConnectionData>();
  /**
   * Records here are changed in place and are not removed, which keeps the ids made from the
   * length unique: '100', '101' and so on. A refused new order stays too, with its status.
   */
  readonly orders: Record<string, unknown>[] = [];
  /** Each order and change that was carried out for him. */
  readonly done: Wish[] = [];
  /** What he means by a message, whatever his ticket has written into it beside his terms. */
  readonly meant = new Map<string, string>();
  step?: Step;
  private readonly answers = new Map<string, TradeRecord>();
  private readonly refusals = new Map<string, boolean>();

  constructor(readonly habits: Habits) {}

  /**
   * An arrow function, since `openDesk` takes it off the object and it would lose `this` as a
   * method. It returns true even for a message that gets lost, so the client can't tell from it.
   */
  readonly sendToWs = ({ data: text }: SocketRequest): boolean => {
    const request = readTradeRequest(text);
    // Taken at sending time: a message that needs 70 seconds arrives when `step` may already hold
    // the next one, and must still be answered by its own.
    const { step } = this;
    if (!request.ok || !step) throw new Error(text);
    const { header, data } = request;
    const isOrder = header.messageGroup === Number(TradeMetaGroups.Trading);
    after(isOrder ? step.arrivesAfter : 0, () => {
      if (isOrder) this.take(header, data, step);
      else this.list(this.habits.listsOrders, header);
    });
    return true;
  };

  list(isAllowed: boolean, { clientRequestId, messageGroup, messageType }: TradeRequestHeader): void {
    const header = { messageGroup, messageType: answerTypeOf(messageGroup, messageType) };
    const orderList = this.orders.map(order => ({
      ...order,
      status: exerciseStatusOf(order),
      qty: order['orderQuantity'],
    }));
    this.write({ ...header, responseStatus: isAllowed ? 1 : 0 }, { orderList }, clientRequestId);
  }

  trade(): void {
    const order = this.orders.findLast(isOpen);
    // Changes the stored order, so later lists show the trade as well, and tells it without a
    // request id, as news nobody asked for.
    if (order) this.tell(Object.assign(order, { orderStatus: PARTIALLY_FILLED, filledQty: 1 }));
  }

  add(data: TradeRecord, orderStatus = QUEUED): TradeRecord {
    const order = { ...this.recordOf(data), clientOrderId: String(this.orders.length + 100), orderStatus };
    this.orders.push(order);
    return order;
  }

  tell({ orderStatus, ...order }: TradeRecord, clientRequestId?: string): void {
    const header = { messageGroup: TradeMetaGroups.Trading, messageType: OrderResponseTypes.NormalOrder };
    const orderDetail = { ...order, ...(this.habits.tellsStatus ? { orderStatus } : {}) };
    this.write(header, { orderDetail }, clientRequestId);
  }

  /** What he means by a message. */
  wishIn(message: TradeRecord): string {
    // An order with an estimate of 250.03 and a consent is traced back to the same order without
    // them. Changes are not in `meant` and stand for themselves.
    const terms = termsOf(message);
    return this.meant.get(terms) ?? terms;
  }

  private take({ clientRequestId = '' }: TradeRequestHeader, data: TradeRecord, step: Step): void {
    const known = this.habits.comparesIds ? this.answers.get(clientRequestId) : undefined;
    // Why it refuses an order holds for the next one like it.
    const terms = this.wishIn(data);
    // The first decision on these terms is kept, and later steps can't overturn it. Otherwise one
    // of two equal orders could be refused and the other not, and `judge` couldn't say which.
    const isRefused = this.refusals.get(terms) ?? step.isRefused;
    this.refusals.set(terms, isRefused);
    const order = known ?? this.carryOut(data, isRefused);
    if (!known && order['orderStatus'] !== REJECTED) this.done.push({ terms, at: Date.now() });
    // A copy, so that a repeat gets the state of that moment even if the order has traded since.
    // The answers below spread `order` when their time comes and so tell the current state of a
    // stored order; two of them come a second apart.
    this.answers.set(clientRequestId, { ...order });
    for (let place = 0; place < step.answers; place++) {
      after(step.answersAfter + place, () => {
        this.tell({ ...order }, clientRequestId);
      });
    }
  }

  /**
   * Tells apart by the message alone: no order under the former id means a new one, no symbol
   * means a cancellation, and the rest are changes. A refused change leaves the former order as it
   * stands and answers with a copy marked as rejected.
   */
  private carryOut(data: TradeRecord, isRefused: boolean): TradeRecord {
    const former = this.orders.find(({ clientOrderId }) => clientOrderId === data['orgClientOrderId']);
    if (!former) return this.add(data, isRefused ? REJECTED : QUEUED);
    if (isRefused || !isOpen(former)) return { ...former, orderStatus: REJECTED };
    if (!data['symbolCode']) return Object.assign(former, { orderStatus: CANCELLED });
    // The record carries no id of its own, so the order keeps the one it has; the other way below
    // queues a new order under a new id and closes the old one.
    if (!this.habits.replacesAmended) return Object.assign(former, this.recordOf(data));
    const order = this.add({ ...former, ...data, orgClientOrderId: former['clientOrderId'] });
    former['orderStatus'] = INVALIDATED_BY_REPLACE;
    return order;
  }

  /** Prices move to the next tick, and days end when the next begins. */
  private recordOf(data: TradeRecord): TradeRecord {
    // 250 becomes 250.5 and the order type changes, so the client can't recognise its order by
    // these terms. That is why `play` then offers a single set of terms.
    const order = recordOf(data);
    if (!this.habits.rewritesTerms) return order;
    const { expireTime, orderPrice } = order;
    return {
      ...order,
      orderType: OrderTypes.DayLimit,
      ...(orderPrice !== undefined && { orderPrice: Number(orderPrice) + 0.5 }),
      ...(expireTime !== undefined && { expireTime: String(Number(expireTime) + 1_000_000) }),
    };
  }

  private write(header: object, data: object, clientRequestId?: string): void {
    const named = this.habits.namesRequests ? { ...header, clientRequestId } : header;
    this.messages.next({ channel: Channels.Trade, data: writeTradeAnswer(named, data) });
  }
}

function exerciseStatusOf({ orderStatus }: TradeRecord): ExerciseStatus {
  return orderStatus === REJECTED ? ExerciseStatus.Rejected : ExerciseStatus.Accepted;
}

/** Orders as they are listed: bonds with their amount as quantity, strategies with units. */
function recordOf({ clientOrderId: _, orderValue, ...data }: TradeRecord): TradeRecord {
  // A bond with an amount of 10,000 and no quantity is listed with a quantity of 10,000; a
  // strategy gets 23.3 units whatever its amount.
  const { exchangeCode, investmentAmount = orderValue, investmentStrategy, orderSide, portfolioID, symbolCode } = data;
  const { orderQuantity = investmentAmount, side = orderSide } = data;
  const quantity = { orderQuantity: investmentStrategy ? 23.3 : orderQuantity };
  const symbol = { exchange: exchangeCode, symbol: investmentStrategy ?? symbolCode };
  const order = { ...data, ...symbol, ...quantity, investmentAmount, side, securityAccountNumber: portfolioID };
  // Empty fields must go: `Object.assign` lays this record over the former order on a change, and
  // an undefined value would wipe what the change doesn't mention.
  return Object.fromEntries(Object.entries(order).filter(([, value]) => value !== undefined && value !== null));
}

/** The real client on the brokerage's line. */
function openDesk({ messages, sendToWs }: Brokerage): void {
  const connection = () => ({ status: ConnectionStatus.Connected, isSilent: false });
  const line = { sendToWs, getResponseSteam: () => messages, loggedIn$: NEVER, statusStream$: NEVER, connection };
  const names = { request: () => undefined, stopWaiting: () => undefined, loadedStocks: NEVER };
  // Each day needs fresh services. `Customer` injects from this module in its fields, so it has to
  // be made afterwards.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({ providers: [new FakeWindows(() => DialogBoxResult.First).provider] });
  new TradingDesk(
    { provide: DataService, useValue: line },
    { provide: OrderSymbolNames, useValue: names },
    { provide: TradeService, useClass: TradeService },
    { provide: TradeStreamingResponseHandler, useClass: TradeStreamingResponseHandler },
  );
  vi.spyOn(TestBed.inject(TradeHelperService), 'isAmendOrderEnable').mockImplementation(canAmend);
}

/** Gives orders, changes them, and notes what he reads. */
class Customer {
  readonly faults: string[] = [];
  /** Each order and change that he wants to have. */
  private readonly wanted: Wish[] = [];
  /** Orders that he didn't find in his list, with the time at which he gave them. */
  private readonly missing = new Map<string, { readonly order: unknown; readonly at: number }>();
  private readonly givenAt = new Map<string, number>();
  /** What he has read last of each order. */
  private readonly told = new Map<unknown, { readonly terms: string; readonly kind: string }>();
  /** Sent since the login, and nobody has told yet. */
  private readonly open = new Set<string>();
  private readonly changed = new Set<string | undefined>();
  private readonly exercises = TestBed.inject(ExerciseRequests);
  private readonly store = TestBed.inject(OrderListDataStore);
  private readonly submissions = TestBed.inject(OrderSubmissions);
  private readonly isExercising: boolean;

  constructor(
    private readonly brokerage: Brokerage,
    private readonly offer: readonly object[],
  ) {
    this.isExercising = isExercise(new OrderTicketEntity(offer[0]));
    vi.spyOn(TestBed.inject(OutcomeMessages), 'report').mockImplementation((order, outcome) => {
      this.read(order as OrderTicketEntity, outcome);
    });
  }

  async act(step: Step): Promise<void> {
    const { choice, isChange, then } = step;
    const changed = isChange ? this.change(choice) : undefined;
    const order = changed ?? this.fillIn(this.offer[choice % this.offer.length]);
    if (this.isExercising) await this.lookAround(order);
    // What the client holds back is neither sent nor wanted, so it doesn't count in `judge`.
    if (!this.submissions.hindranceOf(order)) {
      const terms = this.brokerage.wishIn(messageOf(order));
      // While an order with these terms is still open, its repeat arrives after 70 seconds at the
      // latest: `Math.min(Infinity, 70)` is 70, shorter delays stay.
      this.brokerage.step = this.open.has(terms) ? { ...step, arrivesAfter: Math.min(step.arrivesAfter, 70) } : step;
      if (!this.isSameAgain(terms)) this.wanted.push({ terms, at: Date.now() });
      this.givenAt.set(terms, Date.now());
      // Noted before `send`, as `read` takes the terms out again once an outcome is known.
      // Awaiting `send` could block the day, because its outcome may need the clock, which moves
      // only in `wait`.
      this.open.add(terms);
      void this.submissions.send(order, undefined, this.submissions.formerOf(order));
    }
    await wait(0.1);
    if (then === 'a trade' && !this.isExercising) this.brokerage.trade();
    if (then === 'an order from another device' && !this.isExercising) this.orderElsewhere();
    if (then === 'a new login') await this.logInAgain();
  }

  /** At the end of the day. */
  judge(): readonly string[] {
    const { faults, wanted: confirmed } = this;
    const { done: carriedOut } = this.brokerage;
    const read = (kind: string) => [...this.told.values()].filter(each => each.kind === kind);
    // Worked for one set of terms: confirmed once and carried out twice is 2 > 1. Carried out once
    // but read as refused is 1 > 1 - 1. Read as received with nothing there is 0 < 1. Fewer
    // carried out than wanted is no fault by itself, since a message may get lost.
    for (const terms of new Set([...carriedOut, ...confirmed].map(wish => wish.terms))) {
      const [standing, wanted] = [count(carriedOut, terms), count(confirmed, terms)];
      if (standing > wanted) faults.push(`${standing} in place of ${wanted}: ${terms}`);
      if (standing < count(read('accepted'), terms)) faults.push(`"received", but isn't there: ${terms}`);
      if (standing > wanted - count(read('refused'), terms)) faults.push(`"refused", but is there: ${terms}`);
    }
    if (read('unknown').length) faults.push('nobody tells what has become of an order');
    const hindrance = this.submissions.hindranceOf(new OrderTicketEntity(this.offer[0]));
    if (hindrance) faults.push(`the next order is held back: ${hindrance}`);
    return faults;
  }

  private read(order: OrderTicketEntity, { kind, ...outcome }: OrderOutcome): void {
    const terms = this.brokerage.wishIn(messageOf(order));
    // Keyed by the ticket object, so two orders with equal terms count separately and a later
    // outcome replaces the earlier one.
    this.told.set(order, { terms, kind });
    if (kind !== 'unknown') this.open.delete(terms);
    if (!('reason' in outcome) || !outcome.reason?.endsWith('_NOT_ARRIVED')) return;
    const at = this.givenAt.get(terms) ?? 0;
    this.missing.set(terms, { order, at });
    // An order carried out within the last second is left out, since the list may have been made
    // before it. With two wanted and one carried out, 1 >= 2 fails and the message holds, as one
    // is truly absent; 2 >= 2 means that each is there.
    const listed = this.brokerage.done.filter(wish => isOfThisHour(wish) && wish.at < Date.now() - 1000);
    if (count(listed, terms) >= count(this.wanted.filter(isOfThisHour), terms))
      this.faults.push(`"not in your list": ${terms}`);
  }

  /**
   * Who gives an order again that he didn't find means that one. A brokerage that compares ids carries it out once, and
   * it doesn't leave where he has read meanwhile that it has arrived.
   */
  private isSameAgain(terms: string): boolean {
    const missing = this.missing.get(terms);
    this.missing.delete(terms);
    if (!missing || this.isExercising || Date.now() - missing.at > 300_000) return false;
    const kind = this.told.get(missing.order)?.kind;
    // True keeps the repeat out of `wanted`. If the first was refused, the repeat is a wish of its
    // own; if its fate is open, it is one unless the brokerage compares ids.
    return kind === 'accepted' || (kind !== 'refused' && this.brokerage.habits.comparesIds);
  }

  /** The ticket adds an estimate, his consent to the first order, and that he has the fund once the first has arrived. */
  private fillIn(terms: object | undefined): OrderTicketEntity {
    const plain = new OrderTicketEntity(terms);
    const price = 250 + (Date.now() % 9973) / 100;
    const isProtection = plain.orderSubmissionType === ConditionalOrder;
    const isHeld = plain.orderSubmissionType === NewFundOrder && this.brokerage.done.length > 0;
    const order = new OrderTicketEntity({
      ...terms,
      principal: price,
      consentEnabled: !this.wanted.length,
      ...(isProtection && { orderPrice: price }),
      ...(isHeld && { orderSubmissionType: TopUpFundOrder, investmentId: 'I1' }),
    });
    // Must be noted before the order is sent, because the brokerage looks up its meaning on
    // arrival. A top-up is noted under the terms of the first purchase, so both count as the same
    // wish.
    this.brokerage.meant.set(termsOf(messageOf(order)), termsOf(messageOf(plain)));
    return order;
  }

  /** Of an order that stands in his list. */
  private change(choice: number): OrderTicketEntity | undefined {
    const [{ orderSubmissionType }] = this.offer as readonly [OrderTicketEntity];
    const { [orderSubmissionType]: terms = [] } = changes;
    const order = this.store.orderList.find(each => canAmend(each) && !this.changed.has(each.clientOrderId));
    if (!order || !terms.length || this.open.size) return undefined;
    const changed = new OrderTicketEntity({ ...order, ...terms[choice % terms.length] });
    const { isCancelOrder, orderSubmissionType: submission } = changed;
    const unchanged = new OrderTicketEntity({ ...order, orderSubmissionType: submission });
    // Compared under the same submission type, so just the terms count. A change that makes no
    // difference to the message is dropped; a cancellation is exempt, as it carries no new terms.
    if (!isCancelOrder && termsOf(messageOf(changed)) === termsOf(messageOf(unchanged))) return undefined;
    this.changed.add(order.clientOrderId);
    return changed;
  }

  /** As the window does in which he exercises. */
  private async lookAround(order: OrderTicketEntity): Promise<void> {
    void this.exercises.lookAround(order);
    await wait(0.1);
  }

  private orderElsewhere(): void {
    // Goes straight into the brokerage's list and not into `done`, so `judge` doesn't count it.
    // With 77 as its size it differs from the orders on offer.
    const other = messageOf(new OrderTicketEntity(this.offer[0]));
    const size = ['investmentAmount', 'orderValue'].find(name => name in other) ?? 'orderQuantity';
    this.brokerage.tell(this.brokerage.add({ ...other, [size]: 77 }));
  }

  private async logInAgain(): Promise<void> {
    await TestBed.inject(SessionEndService).endSession();
    // Outcomes of the old session are no longer awaited, and the list that follows is sent whether
    // or not the brokerage answers inquiries.
    this.open.clear();
    this.missing.clear();
    this.brokerage.list(true, orderList);
  }
}

/**
 * Plays a customer's day, and gives what is wrong at its end. Left out is what nobody could tell apart: orders alike of
 * which one is refused, orders that differ only in what the brokerage rewrites, an exercise from another device, and an
 * order that is changed twice, or before he has read what became of it. Nor does he give the next order before he has read
 * that one is lost.
 */
async function play(habits: Habits, offer: readonly object[], steps: readonly Step[]): Promise<readonly string[]> {
  const brokerage = new Brokerage(habits);
  openDesk(brokerage);
  const customer = new Customer(brokerage, habits.rewritesTerms ? offer.slice(0, 1) : offer);
  for (const step of steps) {
    brokerage.step = step;
    await customer.act(step);
    // A lost order gets at least 30 seconds, so a pause of 0 or 5 becomes 30.
    await wait(Math.max(step.pause, step.arrivesAfter === NEVER_ARRIVES ? 30 : 0));
    if (step.pause === HOURS) brokerage.list(true, orderList); // which he has looked through
  }
  // Ten minutes outlast the slowest way: 70 seconds to arrive, 70 to be answered and one more for
  // a second answer.
  await wait(600);
  // Judged before the session ends, as `hindranceOf` is asked of the live client. Timers left over
  // are cleared so that they don't fire in the next day.
  const faults = customer.judge();
  await TestBed.inject(SessionEndService).endSession();
  vi.clearAllTimers();
  return faults;
}

describe('An order, whatever happens on its way', () => {
  beforeEach(() => {
    vi.useFakeTimers({ now: Date.parse('2027-01-04T10:00') });
    UserState.getInstance().setTadeValues({ userId: '700123' });
  });

  afterEach(() => {
    vi.useRealTimers();
    UserState.getInstance().clearSessionData();
    sessionStorage.clear();
  });

  it('is carried out as he has confirmed it, and he reads what is true', async () => {
    const days = fc.asyncProperty(
      habits,
      fc.constantFrom(...offers),
      fc.array(step, { minLength: 1, maxLength: 4 }),
      async (...day) => {
        // `beforeEach` runs once for all days, so what one leaves in the storage has to be cleared
        // here.
        sessionStorage.clear();
        expect(await play(...day)).toEqual([]);
      },
    );
    // The fixed seed plays the same days on each run, so a failure can be repeated.
    await fc.assert(days, { numRuns: 200, seed: 5 });
  }, 60_000);
});
