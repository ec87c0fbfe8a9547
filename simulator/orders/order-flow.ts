import { OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { addFees, toldCommission } from '../accounts/fees';
import { addQuantities } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { SymbolKey } from '../market/instrument';
import { MarketStatus } from '@protocol/codes/market-data';
import { codeFreeSince } from '../seed/instruments-bonds';
import { BookDesk } from './book-desk';
import { Brackets } from './brackets';
import { ContractExpiry } from './contract-expiry';
import type { Fill, FlowParts } from './flow-parts';
import { OffBookDesk } from './off-book-desk';
import { exchangeCodeOf, isLeaving, isOpen, venueOf, type Order } from './order';
import { isWithinLimit, unitsFor } from './pricing';
import { positionOf } from './reserving';
import { Settlements } from './settlements';
import { auctionOf, isExpired, isOpenForSome, isTrading, type Auction, type SessionState } from './time-in-force';
import { followPrice, isConditionMet, isStopMet, waitsForPrice } from './triggers';

/** From the answer to the first change of state. */
const PROCESSING_MS = 50;
const EXPIRY_CHECK_MS = 30_000;
const PAID_BACK = 'Cancelled because the bond was paid back';

/** Carries accepted orders through their life: waiting, queued, filled, cancelled or expired. */
export class OrderFlow {
  private readonly waiting = new Map<SymbolKey, Set<string>>();
  private readonly book: BookDesk;
  private readonly brackets: Brackets;
  private readonly offBook: OffBookDesk;
  private readonly settlements: Settlements;

  constructor(private readonly parts: FlowParts) {
    this.book = new BookDesk(parts, this);
    this.brackets = new Brackets(parts, this);
    this.offBook = new OffBookDesk(parts, this);
    this.settlements = new Settlements(parts, this);
    new ContractExpiry(parts, this).watch();
    parts.market.on('quote', ({ key }) => {
      this.watch(key);
    });
    parts.market.on('exchange', ({ exchangeCode, changed }) => {
      if (changed.includes('marketStatus')) parts.clock.after(0, () => this.sessionChanged(exchangeCode));
    });
    parts.market.on('corporateAction', ({ key, action }) => {
      if (action.splitFactor !== undefined) this.endAll(key, 'Cancelled because the shares were split');
    });
    parts.market.on('maturity', ({ key }) => {
      this.endAll(key, PAID_BACK);
    });
    parts.clock.every(EXPIRY_CHECK_MS, () => {
      for (const order of parts.store.all().filter(isOpen)) this.expireIfDue(order);
    });
  }

  accepted(order: Order): void {
    this.later(order, () => {
      // It may have been filled in part, or cancelled, before it went anywhere.
      if (order.status === OrderStatus.PENDING_NEW || order.status === OrderStatus.PARTIALLY_FILLED) this.start(order);
    });
  }

  /** Takes an order up again that was amended or read back from the saved state. */
  resume(order: Order): void {
    const instrument = this.parts.market.instruments.get(order.ticket.key);
    if (order.placedAt < codeFreeSince(instrument)) this.finish(order, OrderStatus.CANCELLED, PAID_BACK);
    else if (order.status === OrderStatus.PENDING_NEW) this.accepted(order);
    else if (order.status === OrderStatus.PROCESSING) this.settlements.schedule(order);
    else if (order.status === OrderStatus.PENDING_CANCEL) this.finishCancel(order);
    else if (isOpen(order) && !isLeaving(order)) {
      this.expireIfDue(order);
      this.advance(order);
    }
  }

  /** Takes the order out of the market; it ends a moment later, or when its exchange opens. */
  cancel(order: Order): void {
    const isOutside =
      order.status !== OrderStatus.PENDING_TRIGGER && !this.settlements.takes(order) && !this.isExchangeOpen(order);
    this.withdraw(order);
    order.status = isOutside ? OrderStatus.PENDING_CANCEL_OFFMKT : OrderStatus.PENDING_CANCEL;
    if (!isOutside) this.finishCancel(order);
  }

  withdraw(order: Order): void {
    this.waiting.get(order.ticket.key)?.delete(order.id);
    this.offBook.forget(order);
    this.book.withdraw(order);
  }

  takeOver(original: Order, order: Order): void {
    this.book.takeOver(original, order);
  }

  /** Leaves only that quantity in the market. */
  reduce(order: Order, quantity: number): void {
    this.book.reduce(order, quantity);
  }

  /** An amended sale of a bracket may sell fewer shares than the other one still does. */
  holdExits(order: Order): void {
    if (order.parentId !== undefined) this.brackets.holdBack(order);
  }

  setStatus(order: Order, status: OrderStatus): void {
    if (order.status === status) return;
    order.status = status;
    this.parts.store.changed(order);
  }

  /** Ends an order with what it has done so far. */
  finish(order: Order, status: OrderStatus, reason?: string): void {
    this.withdraw(order);
    order.status = status;
    if (reason) order.reason = reason;
    this.brackets.release(order);
    this.parts.store.changed(order);
  }

  /** Books a fill and tells of it. */
  fill(order: Order, fill: Fill): void {
    const { market, accounts, pricing } = this.parts;
    const instrument = market.instruments.get(order.ticket.key);
    if (!instrument) return;
    const { ticket } = order;
    const value = pricing.fillValue(order, instrument, fill.quantity, fill.price);
    const fees = pricing.fillFees(order, instrument, value);
    const time = fill.time ?? this.parts.clock.now();
    const interest = pricing.fillInterest(order, instrument, fill.quantity, time);
    const trade = accounts.books.book({
      orderId: order.id,
      position: positionOf(ticket),
      side: ticket.side,
      isBuying: isBuying(ticket.side),
      quantity: fill.quantity,
      price: fill.price,
      value,
      fees,
      interest,
      dayOrder: ticket.dayOrder,
      time,
    });
    if (trade.refused) return;
    order.filled = addQuantities(order.filled, fill.quantity);
    order.filledValue += value;
    order.fees = addFees(order.fees, fees);
    order.interest = (order.interest ?? 0) + interest;
    this.parts.store.execute(order, {
      id: trade.value.id,
      time,
      price: fill.price,
      quantity: fill.quantity,
      commission: toldCommission(fees),
    });
    this.filled(order, fill.quantity);
  }

  /** Fills all of an order without the book, an amount with the units that it buys at this moment. */
  fillWhole(order: Order): void {
    const { ticket } = order;
    const instrument = this.parts.market.instruments.get(ticket.key);
    if (instrument && ticket.amount !== undefined && order.filled === 0 && isBuying(ticket.side)) {
      order.ticket = { ...ticket, quantity: unitsFor(ticket.amount, instrument, this.marketPrice(order)) };
    }
    this.fillAtMarket(order, order.ticket.quantity);
  }

  /** Fills an order without the book: when positions are closed, and for the control page. */
  fillAtMarket(order: Order, quantity: number): void {
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    const filled = Math.min(rest, quantity);
    const price = this.marketPrice(order);
    if (price <= 0 || filled <= 0) return;
    this.book.reduce(order, addQuantities(rest, -filled));
    this.fill(order, { price, quantity: filled });
  }

  marketPrice(order: Order): number {
    return this.parts.pricing.expected({ ...order.ticket, orderType: OrderTypes.Market, stopPrice: 0 });
  }

  isTrading(order: Order): boolean {
    const session = this.session(order);
    return session !== undefined && isTrading(order.ticket, session.marketStatus);
  }

  /** Brings an order as far as conditions, stop price and session allow. */
  advance(order: Order, auction?: Auction): void {
    if (!isOpen(order) || isLeaving(order) || order.isInBook) return;
    const session = this.session(order);
    const trades = session !== undefined && isTrading(order.ticket, session.marketStatus);
    // The day of an order runs also while it waits for its price.
    if (trades) order.sessionDate ??= session.marketDate;
    if (!this.isTriggered(order)) {
      this.wait(order);
      return;
    }
    this.setStatus(order, order.filled > 0 ? OrderStatus.PARTIALLY_FILLED : OrderStatus.QUEUED);
    if (!trades) {
      if (auction === 'closing' && auctionOf(order.ticket) === 'closing') this.closeAuction(order);
      return;
    }
    if (auctionOf(order.ticket) !== undefined && auctionOf(order.ticket) !== auction) return;
    this.send(order);
  }

  private isExchangeOpen(order: Order): boolean {
    const session = this.session(order);
    return session !== undefined && isOpenForSome(order.ticket, session.marketStatus);
  }

  private start(order: Order): void {
    if (this.settlements.takes(order)) this.settlements.start(order);
    else this.advance(order);
  }

  private send(order: Order): void {
    if (order.kind === 'optionStrategy' || order.ticket.isFractional) this.offBook.add(order);
    else this.book.place(order);
  }

  /** Trades at the last price of the session, within the order's limit. */
  private closeAuction(order: Order): void {
    const price = this.parts.market.quote(order.ticket.key)?.lastTradePrice ?? 0;
    if (price > 0 && isWithinLimit(order.ticket, price))
      this.fill(order, { price, quantity: addQuantities(order.ticket.quantity, -order.filled) });
    else this.finish(order, OrderStatus.CANCELLED, 'No trade at the close');
  }

  /** Prices and quantities of these orders mean nothing any more. */
  private endAll(key: SymbolKey, reason: string): void {
    for (const order of this.parts.store.all()) {
      if (isOpen(order) && order.ticket.key === key) this.finish(order, OrderStatus.CANCELLED, reason);
    }
  }

  private isTriggered(order: Order): boolean {
    const quote = this.parts.market.quote(order.ticket.key);
    if (!quote) return false;
    order.isConditionMet ||= !order.ticket.condition || isConditionMet(order.ticket.condition, quote);
    if (!order.isConditionMet) return false;
    if (!order.isStopMet) {
      const stop = followPrice(order, quote);
      const isMoved = stop !== order.trailingStop;
      if (stop !== undefined) order.trailingStop = stop;
      order.isStopMet = !waitsForPrice(order.ticket) || isStopMet(order, quote);
      // The first one is told with the state.
      if (isMoved && order.status === OrderStatus.PENDING_TRIGGER) this.parts.store.changed(order);
    }
    return order.isStopMet;
  }

  private wait(order: Order): void {
    const { key } = order.ticket;
    const set = this.waiting.get(key) ?? new Set();
    this.waiting.set(key, set.add(order.id));
    this.setStatus(order, OrderStatus.PENDING_TRIGGER);
  }

  /** Called for every quote, so it must cost nothing for symbols that no order waits for. */
  private watch(key: SymbolKey): void {
    for (const id of this.waiting.get(key) ?? []) {
      const order = this.parts.store.find(id);
      if (!order || !this.isTriggered(order)) continue;
      this.waiting.get(key)?.delete(id);
      // The market is in the middle of a change: orders go in when it is done.
      this.parts.clock.after(0, () => {
        this.advance(order);
      });
    }
    this.offBook.watch(key);
  }

  private sessionChanged(exchangeCode: string): void {
    for (const order of this.parts.store.all()) {
      if (isOpen(order) && exchangeCodeOf(venueOf(order.ticket)) === exchangeCode) this.meetSession(order);
    }
  }

  private meetSession(order: Order): void {
    if (order.status === OrderStatus.PENDING_CANCEL_OFFMKT) {
      if (this.isExchangeOpen(order)) this.finish(order, OrderStatus.CANCELLED);
      return;
    }
    if (!this.isTrading(order)) this.book.withdraw(order);
    if (!this.settlements.takes(order) && order.status !== OrderStatus.PENDING_NEW) {
      this.advance(order, auctionAt(this.session(order)));
    }
    this.expireIfDue(order);
  }

  private expireIfDue(order: Order): void {
    const session = this.session(order);
    if (!session || !isOpen(order) || this.settlements.takes(order)) return;
    if (isExpired(order, session)) this.finish(order, OrderStatus.EXPIRED);
  }

  private filled(order: Order, quantity: number): void {
    const isComplete = order.filled >= order.ticket.quantity;
    if (isComplete) {
      this.book.forget(order);
      this.withdraw(order);
      order.status = OrderStatus.FILLED;
    } else if (!isLeaving(order)) {
      order.status = OrderStatus.PARTIALLY_FILLED;
    }
    this.parts.store.changed(order);
    this.brackets.filled(order, quantity);
    this.brackets.protect(order, quantity);
  }

  private finishCancel(order: Order): void {
    this.later(order, () => {
      if (order.status === OrderStatus.PENDING_CANCEL) this.finish(order, OrderStatus.CANCELLED);
    });
  }

  /** A symbol's quote knows the state of its market; nothing else of the exchange needs to be read. */
  private session(order: Order): SessionState | undefined {
    return this.parts.market.quote(venueOf(order.ticket));
  }

  /** The order may have been read back from the saved state meanwhile, so it is looked up again. */
  private later(order: Order, action: () => void): void {
    this.parts.clock.after(PROCESSING_MS, () => {
      if (this.parts.store.find(order.id) === order) action();
    });
  }
}

function auctionAt(session: SessionState | undefined): Auction | undefined {
  switch (session?.marketStatus as MarketStatus | undefined) {
    case MarketStatus.Open:
      return 'opening';
    case MarketStatus.PreClose:
    case MarketStatus.Close:
      return 'closing';
    default:
      return undefined;
  }
}
