import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { addQuantities } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import { isOpen, newOrder, type Order, type Ticket } from './order';
import type { FlowParts } from './flow-parts';
import type { OrderFlow } from './order-flow';
import { positionOf } from './reserving';

/**
 * The two sales that follow a filled purchase: one stops the loss, the other takes the profit. Both sell the same
 * shares, so they hold them back once and each shrinks by what the other has sold.
 */
export class Brackets {
  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {}

  /** After a fill: holds back less, for the order alone or for both sales together. */
  filled(order: Order, quantity: number): void {
    if (order.parentId === undefined) {
      this.parts.reserving.shrink(order, quantity);
      return;
    }
    for (const sibling of this.siblings(order)) this.shrinkSibling(sibling, quantity);
    this.holdBack(order);
  }

  /** An ended order gives back what it held, but for the shares that the other sale still sells. */
  release(order: Order): void {
    if (order.parentId === undefined) this.parts.accounts.books.release(order.reservationId);
    else this.holdBack(order);
  }

  /** Gives the shares just bought their stop loss and take profit; what only closed a short position needs none. */
  protect(order: Order, bought: number): void {
    const { stopLoss, takeProfit, side, dayOrder } = order.ticket;
    if (!isBuying(side) || (stopLoss <= 0 && takeProfit <= 0)) return;
    const quantity = Math.min(bought, this.parts.accounts.books.available(positionOf(order.ticket), dayOrder));
    if (quantity <= 0) return;
    const children = this.children(order.reservationId);
    if (children.length > 0) {
      for (const child of children) this.grow(child, quantity);
    } else {
      if (stopLoss > 0) this.add(order, quantity, { orderType: OrderTypes.Stop, stopPrice: stopLoss });
      if (takeProfit > 0) this.add(order, quantity, { orderType: OrderTypes.Limit, price: takeProfit });
    }
  }

  private children(parentId: string): readonly Order[] {
    return this.parts.store.all().filter(order => order.parentId === parentId && isOpen(order));
  }

  private siblings(order: Order): readonly Order[] {
    return order.parentId === undefined ? [] : this.children(order.parentId).filter(child => child !== order);
  }

  private shrinkSibling(sibling: Order, quantity: number): void {
    const total = addQuantities(sibling.ticket.quantity, -quantity);
    if (total <= sibling.filled) {
      this.flow.withdraw(sibling);
      sibling.status = OrderStatus.CANCELLED;
    } else {
      sibling.ticket = { ...sibling.ticket, quantity: total };
      this.flow.reduce(sibling, addQuantities(total, -sibling.filled));
    }
    this.parts.store.changed(sibling);
  }

  private grow(child: Order, quantity: number): void {
    this.flow.withdraw(child);
    child.ticket = { ...child.ticket, quantity: addQuantities(child.ticket.quantity, quantity) };
    this.holdBack(child);
    this.parts.store.changed(child);
    this.flow.resume(child);
  }

  private add(parent: Order, quantity: number, prices: Partial<Ticket>): void {
    const { clock, store } = this.parts;
    const { reservationId: parentId, requestId, userId } = parent;
    const ticket = { ...exitTicket(parent.ticket, quantity), ...prices };
    const place = { id: store.nextId('normal'), reservationId: `${parentId}-exit`, parentId };
    const child = newOrder({ ...place, userId, kind: 'normal', ticket, requestId }, clock.now());
    store.add(child);
    this.holdBack(child);
    store.changed(child);
    this.flow.accepted(child);
  }

  /** Both sales hold the same shares back, as many as the larger one still sells. */
  holdBack({ reservationId: id, parentId = '', ticket }: Order): void {
    const { books } = this.parts.accounts;
    const cashAccount = books.data().securities[ticket.account]?.cashAccount ?? '';
    const { dayOrder } = ticket;
    const rests = this.children(parentId).map(child => addQuantities(child.ticket.quantity, -child.filled));
    const selling = Math.max(0, ...rests);
    if (selling === 0) books.release(id);
    else books.replace({ id, cashAccount, cash: 0, position: positionOf(ticket), selling, dayOrder });
  }
}

function exitTicket(parent: Ticket, quantity: number): Ticket {
  const { amount: _amount, condition: _condition, expireTime: _expireTime, ...kept } = parent;
  return {
    ...kept,
    side: OrderSides.Sell,
    quantity,
    price: 0,
    stopPrice: 0,
    stopLoss: 0,
    takeProfit: 0,
    minimumQuantity: 0,
    maximumFlow: 0,
    tif: TifTypes.GOOD_TILL_CANCEL,
    category: OrderCategory.CHILD,
    conditionType: OrderConditionType.NONE,
  };
}
