/*
 * Fills orders at the best quoted prices. An order gets one try when it is added and further ones
 * as quotes change, until it is closed or forgotten. Only ids are kept here, and the orders are
 * looked up in the store. Orders with legs are booked here leg by leg, while others go back to the
 * flow to be filled whole.
 */
import { OrderStatus } from '@protocol/codes/orders';
import { addFees, toldCommission } from '../accounts/fees';
import { addQuantities, valueOf } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { SymbolKey } from '../market/instrument';
import type { FlowParts } from './flow-parts';
import { isOpen, type Leg, type Order } from './order';
import type { OrderFlow } from './order-flow';
import { isWithinLimit } from './pricing';
import { positionOf } from './reserving';
import { isImmediate } from './time-in-force';

/** Fills what no book takes at its prices: option strategies, all legs at once or none, and parts of shares. */
export class OffBookDesk {
  private readonly offered = new Set<string>();
  private isChecking = false;

  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {}

  /**
   * The try comes before the check for immediate orders, so these get exactly one chance and are
   * cancelled if still open after it.
   */
  add(order: Order): void {
    this.offered.add(order.id);
    this.tryToFill(order);
    if (isOpen(order) && isImmediate(order.ticket)) {
      this.flow.finish(order, OrderStatus.CANCELLED, 'No more could be traded at once');
    }
  }

  forget(order: Order): void {
    this.offered.delete(order.id);
  }

  /** A quote changed: orders may have reached their price. */
  watch(key: SymbolKey): void {
    // Quotes that arrive while a check is waiting can be skipped: that check goes through all
    // orders on offer, not just those of one key, and reads the prices when it runs.
    if (this.offered.size === 0 || this.isChecking) return;
    const orders = [...this.offered].flatMap(id => this.parts.store.find(id) ?? []);
    if (!orders.some(order => legsOf(order).some(leg => leg.key === key))) return;
    this.isChecking = true;
    this.parts.clock.after(0, () => {
      this.isChecking = false;
      for (const order of orders) {
        // Asked anew because an order may have been closed or forgotten since the check was set
        // up.
        if (isOpen(order) && this.offered.has(order.id) && this.flow.isTrading(order)) this.tryToFill(order);
      }
    });
  }

  private tryToFill(order: Order): void {
    const { ticket } = order;
    const legs = legsOf(order);
    const prices = legs.map(leg => this.priceOf(leg));
    // A missing quote counts as 0, so a single leg without a price holds back the whole order.
    if (prices.some(price => price <= 0)) return;
    // The net price of one unit: buying a leg at 5.20 and selling another at 3.10 gives 2.10 paid.
    // For a selling order the sign is turned, so its limit is compared with what comes in.
    const paid = prices.reduce((sum, price, index) => sum + (isBuying(legs[index]?.side ?? '') ? price : -price), 0);
    if (!isWithinLimit(ticket, isBuying(ticket.side) ? paid : -paid)) return;
    if (ticket.legs) this.fillLegs(order, legs, prices);
    else this.flow.fillWhole(order);
  }

  private fillLegs(order: Order, legs: readonly Leg[], prices: readonly number[]): void {
    // Only the rest is traded, the same quantity for each leg: 10 ordered with 4 filled leaves 6.
    const quantity = addQuantities(order.ticket.quantity, -order.filled);
    legs.forEach((leg, index) => {
      this.fillLeg(order, leg, quantity, prices[index] ?? 0);
    });
    order.filled = order.ticket.quantity;
    this.parts.accounts.books.release(order.reservationId);
    this.flow.finish(order, OrderStatus.FILLED);
  }

  private fillLeg(order: Order, leg: Leg, quantity: number, price: number): void {
    const { market, pricing, accounts, clock } = this.parts;
    const instrument = market.instruments.get(leg.key);
    if (!instrument) return;
    const value = valueOf(instrument, quantity, price);
    const fees = pricing.fillFees(order, instrument, value);
    const booked = accounts.books.book({
      orderId: order.id,
      position: { ...positionOf(order.ticket), key: leg.key },
      side: leg.side,
      isBuying: isBuying(leg.side),
      quantity,
      price,
      fees,
    });
    if (booked.refused) return;
    order.filledValue += value;
    order.fees = addFees(order.fees, fees);
    const commission = toldCommission(fees);
    this.parts.store.execute(order, { id: booked.value.id, time: clock.now(), price, quantity, commission }, leg.key);
  }

  /**
   * Buyers pay the ask and sellers get the bid.
   */
  private priceOf(leg: Leg): number {
    const quote = this.parts.market.quote(leg.key);
    return (isBuying(leg.side) ? quote?.bestAskPrice : quote?.bestBidPrice) ?? 0;
  }
}

/**
 * An order without legs stands as its own single leg, which lets pricing treat both sorts alike.
 */
function legsOf({ ticket }: Order): readonly Leg[] {
  return ticket.legs ?? [ticket];
}
