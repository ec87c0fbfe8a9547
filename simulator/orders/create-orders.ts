import { OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import type { Outcome, TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import { NO_FEES } from '../accounts/fees';
import { addQuantities } from '../accounts/money';
import { done, notFound, refuse } from '../accounts/outcome';
import { isBuying } from '../accounts/sides';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import { reasonAgainst } from './checks';
import { Fields } from './fields';
import { BILL_INCREMENT, isOffMarket, SMALLEST_BILL_AMOUNT } from './off-market-symbols';
import { isOpen, type Order, type Ticket } from './order';
import { OrderFlow } from './order-flow';
import { OrderInquiries } from './order-inquiries';
import type { OrderSeed, OrderSeedParts } from './order-seed';
import { OrderStore } from './order-store';
import type { OrderAnswer, OrderEvents, OrderRequest, Orders } from './orders';
import { Pricing } from './pricing';
import { stepOf } from './request-steps';
import { positionOf, Reserving } from './reserving';
import { amendableStatuses, amendableTypes, cancellableStatuses } from './rules';
import { amendTicket, readTicket, ticketNumbers } from './ticket';

export function createOrders(clock: Clock, market: Market, accounts: TradingAccounts, seed?: OrderSeed): Orders {
  return new SimulatedOrders(clock, market, accounts, seed);
}

class SimulatedOrders implements Orders {
  private readonly pricing: Pricing;
  private readonly store: OrderStore;
  private readonly reserving: Reserving;
  private readonly flow: OrderFlow;
  private readonly inquiries: OrderInquiries;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    seed?: OrderSeed,
  ) {
    this.pricing = new Pricing(market);
    this.store = new OrderStore(clock, market, this.pricing);
    this.reserving = new Reserving(market, accounts, this.pricing);
    const { pricing, store, reserving } = this;
    this.flow = new OrderFlow({ clock, market, accounts, store, pricing, reserving });
    this.inquiries = new OrderInquiries(market, accounts, store);
    accounts.on('closeOut', ({ userId, positions }) => {
      for (const position of positions) this.closeOut(userId, position);
    });
    const fill: OrderSeedParts['fill'] = (id, filled) => {
      const order = store.find(id);
      if (order) this.flow.fill(order, filled);
    };
    seed?.({ orders: this, store, accounts, market, now: clock.now(), fill });
  }

  handle(request: OrderRequest): OrderAnswer {
    const known = this.store.answered(request.userId, request.requestId);
    if (known) return known;
    const step = stepOf(request.type);
    if (!step) return this.refuse(request, TradeErrorCodes.TypeUnknown, 'Unknown request');
    const isReadable = new Fields(request.data).areNumbers(ticketNumbers);
    const answer = isReadable ? this[step.step](request, step.kind) : this.unreadable(request, step.kind);
    return this.store.remember(request.userId, request.requestId, answer);
  }

  refuse(request: OrderRequest, errorCode: number, reason: string): OrderAnswer {
    const known = this.store.answered(request.userId, request.requestId);
    if (known) return known;
    const { kind = 'normal' } = stepOf(request.type) ?? {};
    const original = this.own(request);
    const order = original
      ? this.newOrder(request, original.kind, original.ticket, original)
      : this.newOrder(request, kind, readTicket(kind, request.type, request.data));
    const answer = this.rejection(order, reason, errorCode);
    return this.store.remember(request.userId, request.requestId, answer);
  }

  list: Orders['list'] = accounts => this.inquiries.list(accounts);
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
    if (!isOpen(order) || !(quantity > 0)) return refuse('This order cannot be filled');
    this.flow.fillAtMarket(order, quantity);
    return done(this.store.record(order));
  }

  on<K extends keyof OrderEvents>(event: K, listener: (event: OrderEvents[K]) => void): () => void {
    return this.store.listeners.on(event, listener);
  }

  snapshot(): unknown {
    return this.store.snapshot();
  }

  restore(data: unknown): void {
    const before = this.store.all().filter(isOpen);
    for (const order of before) this.flow.withdraw(order);
    this.store.restore(data);
    this.resumeAll();
  }

  /** Open orders go back to where they were; the book of the market starts empty. */
  private resumeAll(): void {
    for (const order of this.store.all().filter(isOpen)) {
      order.isInBook = false;
      this.flow.resume(order);
    }
  }

  private create(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const legs = new Fields(request.data).list('legList');
    const actualKind = kind === 'option' && legs.length > 1 ? 'optionStrategy' : kind;
    const ticket = this.complete(actualKind, readTicket(actualKind, request.type, request.data));
    const order = this.newOrder(request, actualKind, ticket);
    if (!this.accounts.owns(request.userId, ticket.account) || !this.isSecurityAccount(ticket.account)) {
      return this.rejection(order, notFound().reason, TradeErrorCodes.WrongParameters, false);
    }
    const reason = this.reasonAgainst(order);
    if (reason) return this.rejection(order, reason);
    const refusal = this.reserving.hold(order);
    if (refusal) return this.rejection(order, refusal.reason, refusal.errorCode);
    if (actualKind === 'exercise') this.markExercised(order);
    this.store.add(order);
    this.flow.accepted(order);
    return this.answer(order);
  }

  private amend(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const original = this.own(request);
    if (!original) return this.unreadable(request, kind);
    const ticket = amendTicket(original.ticket, original.kind, request.data);
    const order = this.replacement(request, original, ticket);
    const reason = this.reasonAgainstAmending(original, ticket) ?? this.reasonAgainst(order);
    if (reason) return this.rejection(this.newOrder(request, original.kind, ticket, original), reason);
    const refusal = this.reserving.hold(order);
    if (refusal) return this.rejection(this.newOrder(request, original.kind, ticket, original), refusal.reason);
    this.replace(original, order);
    return this.answer(order);
  }

  private cancel(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const order = this.own(request);
    if (!order) return this.unreadable(request, kind);
    if (!cancellableStatuses.includes(order.status)) {
      const reason =
        order.status === OrderStatus.FILLED ? 'The order is already filled' : 'The order can no longer be cancelled';
      return this.rejection(this.newOrder(request, order.kind, order.ticket, order), reason);
    }
    order.requestId = request.requestId;
    this.flow.cancel(order);
    return this.answer(order);
  }

  private replace(original: Order, order: Order): void {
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
    this.store.changed(original);
    if (order.filled >= order.ticket.quantity) this.clock.after(0, () => this.flow.finish(order, OrderStatus.FILLED));
    else if (!keepsPlace) this.clock.after(0, () => this.flow.resume(order));
  }

  private reasonAgainstAmending(original: Order, ticket: Ticket): string | undefined {
    if (!amendableStatuses.includes(original.status)) return 'The order can no longer be changed';
    if (original.ticket.isFractional || !amendableTypes.includes(original.ticket.orderType as OrderTypes)) {
      return 'This kind of order cannot be changed';
    }
    return ticket.quantity < original.filled ? 'The quantity is below what is already filled' : undefined;
  }

  private reasonAgainst(order: Order): string | undefined {
    const { ticket, kind, userId } = order;
    if (kind === 'optionStrategy') return this.reasonAgainstLegs(order);
    if (isOffMarket(ticket.key)) return reasonAgainstAmount(order);
    const instrument = this.market.instruments.get(ticket.key);
    const account = this.accounts.books.data().securities[ticket.account];
    const customer = this.accounts.customer(userId);
    if (!instrument || !account || !customer) return 'Unknown symbol';
    return reasonAgainst({ kind, ticket, instrument, account, customer, market: this.market, pricing: this.pricing });
  }

  private reasonAgainstLegs(order: Order): string | undefined {
    const { legs: _legs, ...single } = order.ticket;
    for (const leg of order.ticket.legs ?? []) {
      const reason = this.reasonAgainst({
        ...order,
        kind: 'option',
        ticket: { ...single, ...leg, price: 1, orderType: OrderTypes.Market },
      });
      if (reason) return reason;
    }
    return order.ticket.price >= 0 ? undefined : 'Enter a price above 0';
  }

  /** Sizes orders that name an amount, and gives managed investments their lot. */
  private complete(kind: OrderKind, ticket: Ticket): Ticket {
    if (isOffMarket(ticket.key)) {
      return {
        ...ticket,
        orderType: OrderTypes.Limit,
        price: 1,
        quantity: ticket.amount ?? 0,
        tif: TifTypes.DAY_ORDER,
      };
    }
    const isInvestment = kind === 'fund' || kind === 'strategy';
    const lotId = isInvestment ? `${ticket.account}-${ticket.key.split('~')[1] ?? ''}` : ticket.lotId;
    const lot = lotId ? { ...ticket, lotId } : ticket;
    const instrument = this.market.instruments.get(ticket.key);
    if (!instrument || ticket.amount === undefined) return lot;
    const unit = (this.pricing.expected(ticket) * instrument.multiplier) / instrument.priceFactor;
    const quantity = unit > 0 ? Math.floor((ticket.amount / unit) * 10_000) / 10_000 : 0;
    const held = this.accounts.books.position(positionOf(lot))?.quantity ?? 0;
    return {
      ...lot,
      quantity: isInvestment && !isBuying(ticket.side) && held > 0 ? Math.min(held, quantity) : quantity,
    };
  }

  private newOrder(request: OrderRequest, kind: OrderKind, ticket: Ticket, original?: Order): Order {
    const id = this.store.nextId(kind);
    const now = this.clock.now();
    return {
      id,
      ...(original ? { originalId: original.id } : {}),
      reservationId: id,
      userId: request.userId,
      kind,
      placedAt: now,
      changedAt: now,
      ticket,
      status: OrderStatus.PENDING_NEW,
      requestId: request.requestId,
      filled: 0,
      filledValue: 0,
      fees: NO_FEES,
      executions: [],
      isConditionMet: false,
      isStopMet: false,
      isInBook: false,
    };
  }

  /** The same order under a new id, with what it has done so far. */
  private replacement(request: OrderRequest, original: Order, ticket: Ticket): Order {
    const { reservationId, parentId, filled, filledValue, fees, executions, sessionDate } = original;
    const isSameStop =
      ticket.stopPrice === original.ticket.stopPrice && ticket.trail?.value === original.ticket.trail?.value;
    return {
      ...this.newOrder(request, original.kind, ticket, original),
      reservationId,
      ...(parentId === undefined ? {} : { parentId }),
      ...(sessionDate === undefined ? {} : { sessionDate }),
      filled,
      filledValue,
      fees,
      executions: [...executions],
      isConditionMet: original.isConditionMet,
      isStopMet: original.isStopMet && isSameStop,
      status: statusAfterAmending(original),
    };
  }

  private markExercised({ ticket }: Order): void {
    const position = this.accounts.books.position(positionOf(ticket));
    if (position) position.exercising = addQuantities(position.exercising, ticket.quantity);
  }

  /** Sells or buys back a position that the customer can no longer pay for. */
  private closeOut(userId: string, position: { readonly account: string; readonly key: string }): void {
    const held = this.accounts.books.position(position);
    const instrument = this.market.instruments.get(position.key);
    if (!held || !instrument) return;
    const isLong = held.quantity > 0;
    const data = {
      symbolCode: instrument.symbolCode,
      exchangeCode: instrument.exchangeCode,
      portfolioID: held.account,
    };
    const ticket = readTicket('normal', 1, {
      ...data,
      side: isLong ? '2' : '1',
      orderQuantity: Math.abs(held.quantity),
    });
    const order = this.newOrder({ userId, type: 1, requestId: '', data }, 'normal', ticket);
    order.reason = 'Closed because the margin was used up';
    this.store.add(order);
    this.flow.fillAtMarket(order, ticket.quantity);
  }

  private own(request: OrderRequest): Order | undefined {
    const fields = new Fields(request.data);
    const order =
      this.store.find(fields.text('orgClientOrderId')) ?? this.store.find(fields.text('orgOptionMasterOrderId'));
    return order?.userId === request.userId ? order : undefined;
  }

  private isSecurityAccount(account: string): boolean {
    return this.accounts.books.data().securities[account] !== undefined;
  }

  private unreadable(request: OrderRequest, kind: OrderKind): OrderAnswer {
    const order = this.newOrder(request, kind, readTicket(kind, request.type, request.data));
    return this.rejection(order, notFound().reason, TradeErrorCodes.WrongParameters, false);
  }

  /** Refused orders stand in the customer's list, but never those that name what is not his. */
  private rejection(order: Order, reason: string, errorCode = 0, isKept = true): OrderAnswer {
    order.status = OrderStatus.REJECTED;
    order.reason = reason;
    if (isKept) this.store.add(order);
    return { ...this.answer(order), responseStatus: 0, errorCode, rejectReason: reason };
  }

  private answer(order: Order): OrderAnswer {
    const isCancelledBond = order.kind === 'bond' && order.status === OrderStatus.PENDING_CANCEL;
    const type = isCancelledBond ? OrderResponseTypes.FixedIncomeOrderCancel : orderMessages[order.kind].answer;
    return { type, responseStatus: 1, errorCode: 0, order: this.store.record(order) };
  }
}

function statusAfterAmending(original: Order): OrderStatus {
  if (original.filled > 0) return OrderStatus.PARTIALLY_FILLED;
  return original.status === OrderStatus.PENDING_NEW ? OrderStatus.QUEUED : original.status;
}

function reasonAgainstAmount({ kind, ticket }: Order): string | undefined {
  if (!(ticket.quantity > 0)) return 'Enter an amount above 0';
  if (kind !== 'treasuryBill') return undefined;
  if (ticket.quantity < SMALLEST_BILL_AMOUNT) return `The smallest amount is ${SMALLEST_BILL_AMOUNT}`;
  return ticket.quantity % BILL_INCREMENT === 0 ? undefined : `The amount must be a multiple of ${BILL_INCREMENT}`;
}
