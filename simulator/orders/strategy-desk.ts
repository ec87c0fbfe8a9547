import { OrderStatus } from '@protocol/codes/orders';
import { addFees } from '../accounts/fees';
import { addQuantities, valueOf } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { SymbolKey } from '../market/instrument';
import type { FlowParts } from './flow-parts';
import { isOpen, type Leg, type Order } from './order';
import type { OrderFlow } from './order-flow';
import { hasLimit } from './pricing';
import { positionOf } from './reserving';

/** Fills option strategies: all legs at once at the prices of the book, or none. */
export class StrategyDesk {
  private readonly offered = new Set<string>();
  private isChecking = false;

  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {}

  add(order: Order): void {
    this.offered.add(order.id);
    this.tryToFill(order);
  }

  forget(order: Order): void {
    this.offered.delete(order.id);
  }

  /** A quote changed: legs may have reached their price. */
  watch(key: SymbolKey): void {
    if (this.offered.size === 0 || this.isChecking) return;
    const orders = [...this.offered].flatMap(id => this.parts.store.find(id) ?? []);
    if (!orders.some(order => order.ticket.legs?.some(leg => leg.key === key))) return;
    this.isChecking = true;
    this.parts.clock.after(0, () => {
      this.isChecking = false;
      for (const order of orders) if (isOpen(order) && this.offered.has(order.id)) this.tryToFill(order);
    });
  }

  private tryToFill(order: Order): void {
    const { ticket } = order;
    const prices = (ticket.legs ?? []).map(leg => this.legPrice(leg));
    if (prices.some(price => price <= 0)) return;
    const net = prices.reduce(
      (sum, price, index) => sum + (this.isBuyingLeg(ticket.legs?.[index]) ? price : -price),
      0,
    );
    const isWithin = !hasLimit(ticket) || (isBuying(ticket.side) ? net <= ticket.price : -net >= ticket.price);
    if (isWithin) this.fillLegs(order, ticket.legs ?? [], prices);
  }

  private fillLegs(order: Order, legs: readonly Leg[], prices: readonly number[]): void {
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
    const { commission } = fees;
    this.parts.store.execute(order, { id: booked.value.id, time: clock.now(), price, quantity, commission }, leg.key);
  }

  private isBuyingLeg(leg: Leg | undefined): boolean {
    return leg !== undefined && isBuying(leg.side);
  }

  private legPrice(leg: Leg): number {
    const quote = this.parts.market.quote(leg.key);
    return (isBuying(leg.side) ? quote?.bestAskPrice : quote?.bestBidPrice) ?? 0;
  }
}
