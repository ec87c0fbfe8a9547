/*
 * Takes trading requests from arrival to answer: an order is built from the request, checked,
 * reserved for, stored and handed to the flow that fills, cancels or resumes it. The store
 * remembers answers by user and request id, so a repeated request gets its first answer. Customer
 * requests, forced closings and restored snapshots all work on the same store and books. A refusal
 * is built as an order too, so it is answered in the same shape as an accepted one.
 */
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import type { Outcome, Refusal, TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import { amountOf } from '../accounts/money';
import { done, notFound, refuse } from '../accounts/outcome';
import { isSamePosition } from '../accounts/positions';
import type { PositionId } from '../accounts/state';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import { Admission } from './admission';
import { Fields } from './fields';
import { isOpen, type Order } from './order';
import { OrderFactory } from './order-factory';
import { OrderFlow } from './order-flow';
import { OrderInquiries } from './order-inquiries';
import type { OrderSeed, OrderSeedParts } from './order-seed';
import { OrderStore } from './order-store';
import { BUILT_PORTFOLIOS } from './off-market-symbols';
import type { OrderAnswer, OrderEvents, OrderRequest, Orders, PortfolioSale } from './orders';
import { noDrafts, type PortfolioDrafts } from './portfolio-drafts';
import { Pricing } from './pricing';
import { stepOf } from './request-steps';
import { positionOf, Reserving } from './reserving';
import { amendTicket, ticketNumbers } from './ticket';

export function createOrders(
  clock: Clock,
  market: Market,
  accounts: TradingAccounts,
  seed?: OrderSeed,
  drafts: PortfolioDrafts = noDrafts,
): Orders {
  return new SimulatedOrders(clock, market, accounts, drafts, seed);
}

class SimulatedOrders implements Orders {
  private readonly pricing: Pricing;
  private readonly store: OrderStore;
  private readonly reserving: Reserving;
  private readonly flow: OrderFlow;
  private readonly inquiries: OrderInquiries;
  private readonly factory: OrderFactory;
  private readonly admission: Admission;

  constructor(
    private readonly clock: Clock,
    market: Market,
    private readonly accounts: TradingAccounts,
    drafts: PortfolioDrafts,
    seed?: OrderSeed,
  ) {
    // Each part takes those built before it, so the order of these lines matters. Pricing gets a
    // function, not a time, and so can ask for the current moment whenever it needs it.
    this.pricing = new Pricing(market, () => clock.now());
    this.store = new OrderStore(clock, market, this.pricing);
    this.reserving = new Reserving(market, accounts, this.pricing);
    const { pricing, store, reserving } = this;
    this.flow = new OrderFlow({ clock, market, accounts, drafts, store, pricing, reserving });
    this.inquiries = new OrderInquiries(market, accounts, store);
    this.factory = new OrderFactory(clock, market, accounts, store, pricing);
    this.admission = new Admission({ market, accounts, pricing, store, drafts });
    accounts.on('closeOut', ({ userId, positions }) => {
      for (const position of positions) this.closeOut(userId, position);
    });
    // The seed knows orders by id only; an id that the store cannot find is passed over silently.
    const fill: OrderSeedParts['fill'] = (id, filled) => {
      const order = store.find(id);
      if (order) this.flow.fill(order, filled);
    };
    // This comes last because the seed gets `this` and may call any method, and these need the
    // fields set above.
    seed?.({ orders: this, store, accounts, market, now: clock.now(), fill });
  }

  /**
   * Acts on a request once and remembers the answer. The step's name picks the method through
   * `this[step.step]`, so `create`, `amend` and `cancel` must keep the names that `stepOf` gives.
   * An unknown type leaves through `refuse`, which remembers its answer itself.
   */
  handle(request: OrderRequest): OrderAnswer {
    const known = this.store.answered(request.userId, request.requestId);
    if (known) return known;
    const step = stepOf(request.type);
    if (!step) return this.refuse(request, TradeErrorCodes.MessageTypeNotSupported, 'Unknown request');
    // This must come before any ticket is built: `Fields.number` reads 'abc' as 0, and the order
    // would carry on with that. Absent and null fields pass.
    const isReadable = new Fields(request.data).areNumbers(ticketNumbers);
    const answer = isReadable ? this[step.step](request, step.kind) : this.unreadable(request, step.kind);
    return this.store.remember(request.userId, request.requestId, answer);
  }

  /**
   * Turns a request away for a reason the caller already has, without asking admission. If the
   * request names an order of the same user, the rejected one takes over its kind and ticket;
   * otherwise it is built from the request's own data, as 'normal' when the type is unknown.
   */
  refuse(request: OrderRequest, errorCode: number, reason: string): OrderAnswer {
    const known = this.store.answered(request.userId, request.requestId);
    if (known) return known;
    const { kind = 'normal' } = stepOf(request.type) ?? {};
    const original = this.own(request);
    const order = original
      ? this.factory.create(request, original.kind, original.ticket, original)
      : this.factory.fromRequest(request, kind);
    const answer = this.rejection(order, refuse(reason, errorCode));
    return this.store.remember(request.userId, request.requestId, answer);
  }

  /**
   * A trial run: the order is built but neither stored nor reserved for. Undefined means only that
   * admission has no objection; `create` can still fail on the reservation.
   */
  reasonAgainst(request: OrderRequest): string | undefined {
    const { kind = 'normal' } = stepOf(request.type) ?? {};
    return this.admission.ofOrder(this.factory.fromRequest(request, kind));
  }

  /**
   * The inquiries are looked up when one of these is called, not when it is defined, since field
   * initialisers run before the constructor has set `this.inquiries`.
   */
  list: Orders['list'] = accounts => this.inquiries.list(accounts);
  investments: Orders['investments'] = accounts => this.inquiries.investments(accounts);
  find: Orders['find'] = (userId, id) => this.inquiries.find(userId, id);
  search: Orders['search'] = (userId, filter) => this.inquiries.search(userId, filter);
  executions: Orders['executions'] = (userId, id) => this.inquiries.executions(userId, id);
  fees: Orders['fees'] = (userId, data) => this.inquiries.fees(userId, data);
  initialMargin: Orders['initialMargin'] = (userId, data) => this.inquiries.initialMargin(userId, data);
  marginableBuyingPower: Orders['marginableBuyingPower'] = (userId, data) =>
    this.inquiries.marginableBuyingPower(userId, data);
  exerciseRequests: Orders['exerciseRequests'] = (userId, account, symbol) =>
    this.inquiries.exerciseRequests(userId, account, symbol);
  treasuryBills: Orders['treasuryBills'] = accounts => this.inquiries.treasuryBills(accounts);

  fill(clientOrderId: string, quantity: number): Outcome<TradeRecord> {
    const order = this.store.find(clientOrderId);
    if (!order) return notFound();
    // Written as `!(quantity > 0)` so that NaN is refused as well; `quantity <= 0` would let it
    // through.
    if (!isOpen(order) || !(quantity > 0)) return refuse('This order cannot be filled');
    this.flow.fillAtMarket(order, quantity);
    return done(this.store.record(order));
  }

  /**
   * Notes a sale as already carried out: the order passes neither admission nor reservation and
   * goes straight from stored to finished. Filled quantity and value are set first, so that they
   * are there when `finish` runs.
   */
  noteSale({ userId, account, draftId, amount }: PortfolioSale): string {
    const data = { exchangeCode: BUILT_PORTFOLIOS, investmentStrategy: draftId, portfolioID: account };
    const sale = { ...data, orderSide: OrderSides.Sell, investmentAmount: amount };
    const type = TradingRequestTypes.NewInvestmentOrder;
    const order = this.factory.fromRequest({ userId, type, requestId: '', data: sale }, 'strategy');
    this.store.add(order);
    order.filled = order.ticket.quantity;
    order.filledValue = amountOf('USD', [amount]);
    this.flow.finish(order, OrderStatus.ORDER_COMPLED);
    return order.id;
  }

  on<K extends keyof OrderEvents>(event: K, listener: (event: OrderEvents[K]) => void): () => void {
    return this.store.listeners.on(event, listener);
  }

  snapshot(): unknown {
    return this.store.snapshot();
  }

  restore(data: unknown): void {
    // The flow has to let go of the present orders while the store still lists them; after
    // `store.restore` the list is that of the snapshot.
    const before = this.store.all().filter(isOpen);
    for (const order of before) this.flow.withdraw(order);
    this.store.restore(data);
    this.resumeAll();
  }

  /** Open orders go back to where they were; the book of the market starts empty. */
  private resumeAll(): void {
    for (const order of this.store.all().filter(isOpen)) {
      // A flag saved as true would speak of a place that is gone, and `replace` would rely on it.
      order.isInBook = false;
      this.flow.resume(order);
    }
  }

  /**
   * Checks run from ownership through admission to reservation. The reservation comes last, so an
   * order that admission refuses never holds anything.
   */
  private create(request: OrderRequest, kind: OrderKind): OrderAnswer {
    // Two legs make a strategy, while an option order with one leg stays an 'option'. List entries
    // that are not records do not count as legs.
    const hasLegs = kind === 'option' && new Fields(request.data).list('legList').length > 1;
    const order = this.factory.fromRequest(request, hasLegs ? 'optionStrategy' : kind);
    if (!this.isOwnAccount(order)) return this.rejection(order, notFound());
    const reason = this.admission.ofOrder(order);
    const refusal = reason ? refuse(reason) : this.reserving.hold(order);
    if (refusal) return this.rejection(order, refusal);
    // Marked only now, when nothing can refuse the order any more.
    if (kind === 'exercise') this.accounts.books.markExercising(positionOf(order.ticket), order.ticket.quantity);
    this.store.add(order);
    this.flow.accepted(order);
    return this.answer(order);
  }

  /**
   * An amendment makes a new order and leaves the original untouched until every check has passed.
   * The rules for amending are asked before those for orders, and the first reason found is the
   * one told.
   */
  private amend(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const original = this.own(request);
    if (!original) return this.unreadable(request, kind);
    const ticket = amendTicket(original.ticket, original.kind, request.data);
    const order = this.factory.replacement(request, original, ticket);
    const reason = this.admission.ofAmendment(original, ticket) ?? this.admission.ofOrder(order);
    const refusal = reason ? refuse(reason) : this.reserving.hold(order);
    // The refusal is put on a separate order, so the original does not become REJECTED and carries
    // on as it was.
    if (refusal) return this.rejection(this.factory.create(request, original.kind, ticket, original), refusal);
    this.replace(original, order);
    return this.answer(order);
  }

  private cancel(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const order = this.own(request);
    if (!order) return this.unreadable(request, kind);
    const reason = this.admission.ofCancellation(order, request.type);
    if (reason) return this.rejection(this.factory.create(request, order.kind, order.ticket, order), refuse(reason));
    // From here on the order goes under the id of the cancelling request, set before the flow
    // moves it.
    order.requestId = request.requestId;
    this.flow.cancel(order);
    return this.answer(order);
  }

  private replace(original: Order, order: Order): void {
    // With 100 at 5.00 in the book, 60 at 5.00 can keep its place, and so can an unchanged 100;
    // 120 at 5.00 or 60 at 5.01 cannot.
    const isSmaller = order.ticket.price === original.ticket.price && order.ticket.quantity <= original.ticket.quantity;
    const keepsPlace =
      original.isInBook &&
      original.parentId === undefined &&
      isSmaller &&
      order.ticket.orderType === original.ticket.orderType;
    this.store.add(order);
    if (keepsPlace) this.flow.takeOver(original, order);
    else this.flow.withdraw(original);
    original.status = OrderStatus.INVALIDATED_BY_REPLACE;
    original.requestId = order.requestId;
    this.flow.holdExits(order);
    // The answer reaches one window of the customer, and the order may stay as it is for days.
    this.store.changed(order);
    this.store.changed(original);
    // If 60 are already filled and the new quantity is 60, nothing is left to trade and the order
    // is finished. An order that kept its place needs no resuming, as `takeOver` has dealt with
    // it.
    if (order.filled >= order.ticket.quantity) this.clock.after(0, () => this.flow.finish(order, OrderStatus.FILLED));
    else if (!keepsPlace) this.clock.after(0, () => this.flow.resume(order));
  }

  /**
   * Closes a position by force, at the market and in full, without admission or reservation. If
   * the position is already gone, nothing happens.
   */
  private closeOut(userId: string, id: PositionId): void {
    const position = this.accounts.books.position(id);
    if (!position) return;
    const order = this.factory.closing(userId, position);
    // What they were to close is gone.
    for (const other of this.store.all().filter(isOpen)) {
      if (isSamePosition(positionOf(other.ticket), id)) this.flow.finish(other, OrderStatus.CANCELLED, order.reason);
    }
    // Stored only after the loop, which looks for open orders on this very position and could
    // otherwise cancel the closing order too.
    this.store.add(order);
    this.flow.fillAtMarket(order, order.ticket.quantity);
  }

  /**
   * Finds the order that a request refers to; the second field is tried only if the first finds
   * nothing. Another user's order gives undefined just like an unknown one, so the answer does not
   * tell that it exists.
   */
  private own(request: OrderRequest): Order | undefined {
    const fields = new Fields(request.data);
    const order =
      this.store.find(fields.text('orgClientOrderId')) ?? this.store.find(fields.text('orgOptionMasterOrderId'));
    return order?.userId === request.userId ? order : undefined;
  }

  private isOwnAccount({ userId, ticket }: Order): boolean {
    // An unknown account gives undefined here, which matches no user id and so counts as not his
    // own.
    return this.accounts.books.data().securities[ticket.account]?.userId === userId;
  }

  private unreadable(request: OrderRequest, kind: OrderKind): OrderAnswer {
    return this.rejection(this.factory.fromRequest(request, kind), notFound());
  }

  /** Refused orders stand in the customer's list, but never those that name what is not there or not his. */
  private rejection(order: Order, { reason, errorCode }: Refusal): OrderAnswer {
    // Status and reason are set first because the store and the answer's record both take the
    // order as it stands.
    order.status = OrderStatus.REJECTED;
    order.reason = reason;
    if (errorCode !== Number(TradeErrorCodes.InvalidRequestParams) && this.isOwnAccount(order)) this.store.add(order);
    // The later fields override those of `answer`, which would report success with status 1 and
    // error code 0.
    return { ...this.answer(order), responseStatus: 0, errorCode, rejectReason: reason };
  }

  private answer(order: Order): OrderAnswer {
    // A bond waiting for its cancellation has an answer type of its own; otherwise the kind of
    // order alone decides.
    const isCancelledBond = order.kind === 'bond' && order.status === OrderStatus.PENDING_CANCEL;
    const type = isCancelledBond ? OrderResponseTypes.FixedIncomeOrderCancel : orderMessages[order.kind].answer;
    return { type, responseStatus: 1, errorCode: 0, order: this.store.record(order) };
  }
}
