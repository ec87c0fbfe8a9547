import { OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { addQuantities } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { Market } from '../market/market';
import { isOpen, venueOf, type Order, type Ticket } from './order';
import type { FlowParts } from './flow-parts';
import type { OrderFlow } from './order-flow';
import { hasLimit } from './pricing';
import { isOneShot } from './time-in-force';
import { isExit } from './triggers';

/** Several environments trade in one market: each marks its orders in the book. */
const desks = new WeakMap<Market, number>();

/** Brings orders to the market's book and takes them out again. */
export class BookDesk {
  private readonly mark: number;
  /** Whom a fill in the book belongs to: an amended order may have taken the place of another. */
  private readonly owners = new Map<string, Order>();

  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {
    this.mark = (desks.get(parts.market) ?? 0) + 1;
    desks.set(parts.market, this.mark);
  }

  place(order: Order): void {
    const limit = this.limit(order);
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    const atOnce = this.availableAtOnce(order, limit);
    const needed =
      order.ticket.tif === Number(TifTypes.FILL_OR_KILL) ? rest : order.ticket.minimumQuantity - order.filled;
    if (atOnce < Math.min(needed, rest)) {
      this.flow.finish(order, OrderStatus.CANCELLED, 'The quantity was not available at once');
      return;
    }
    const id = this.bookId(order);
    this.owners.set(id, order);
    order.isInBook = true;
    this.parts.market.place({
      id,
      key: venueOf(order.ticket),
      side: isBuying(order.ticket.side) ? 'BUY' : 'SELL',
      quantity: rest,
      limit,
      onFill: fill => {
        const owner = this.owners.get(id);
        if (owner && isOpen(owner)) this.flow.fill(owner, fill);
      },
    });
    if (isOpen(order) && isOneShot(order)) {
      this.flow.finish(order, OrderStatus.CANCELLED, 'No more could be traded at once');
    }
  }

  withdraw(order: Order): void {
    if (!order.isInBook) return;
    this.forget(order);
    this.parts.market.withdraw(this.bookId(order));
  }

  /** The market has taken the order out of its book by itself: it is filled. */
  forget(order: Order): void {
    order.isInBook = false;
    this.owners.delete(this.bookId(order));
  }

  /** Gives the place of an order in the book to the one that replaces it. */
  takeOver(original: Order, order: Order): void {
    original.isInBook = false;
    order.isInBook = true;
    this.owners.set(this.bookId(order), order);
    this.reduce(order, addQuantities(order.ticket.quantity, -order.filled));
  }

  /** Leaves a smaller quantity in the book, at its place. */
  reduce(order: Order, quantity: number): void {
    if (!order.isInBook) return;
    if (quantity > 0) this.parts.market.reduce(this.bookId(order), quantity);
    else this.withdraw(order);
  }

  private bookId(order: Order): string {
    return `${this.mark}:${order.reservationId}:${order.parentId ? order.id : ''}`;
  }

  /** A triggered stop trades at the market; an exit at its profit price when that was reached. */
  private limit({ ticket }: Order): number {
    const { market, pricing } = this.parts;
    const atMarket: Ticket = { ...ticket, orderType: OrderTypes.Market, stopPrice: 0 };
    if (isExit(ticket)) {
      const last = market.quote(ticket.key)?.lastTradePrice ?? 0;
      return ticket.takeProfit > 0 && last >= ticket.takeProfit ? ticket.takeProfit : pricing.limit(atMarket);
    }
    return pricing.limit(hasLimit(ticket) ? ticket : atMarket);
  }

  private availableAtOnce({ ticket }: Order, limit: number): number {
    const { asks, bids } = this.parts.market.depth(venueOf(ticket));
    const levels = isBuying(ticket.side)
      ? asks.filter(level => level.price <= limit)
      : bids.filter(level => level.price >= limit);
    return levels.reduce((total, level) => total + level.quantity, 0);
  }
}
