import type { TradeRecord } from '../accounts/accounts';
import type { Clock } from '../clock/clock';
import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';
import { Listeners } from '../market/listeners';
import type { Market } from '../market/market';
import { instrumentOf } from './off-market-symbols';
import { Execution, isOpen, type Order } from './order';
import { orderRecord } from './order-records';
import type { OrderAnswer, OrderEvents } from './orders';
import type { Pricing } from './pricing';

/** Answers of a customer kept to be given again when a request is repeated. */
const KEPT_ANSWERS = 500;
/** Orders of a customer that ended without a trade: the oldest go first. */
const KEPT_FRUITLESS = 1000;

interface OrdersData {
  orders: Order[];
  /** By user and request id, oldest first. */
  answers: [string, OrderAnswer][];
  sequence: number;
}

/** Holds the orders and tells of their changes. */
export class OrderStore {
  readonly listeners = new Listeners<OrderEvents>();
  private orders = new Map<string, Order>();
  /** By user and request id, oldest first. */
  private answers = new Map<string, Map<string, OrderAnswer>>();
  private tidyAt = KEPT_FRUITLESS;
  private sequence = 16;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly pricing: Pricing,
  ) {}

  all(): readonly Order[] {
    return [...this.orders.values()];
  }

  find(id: string): Order | undefined {
    return this.orders.get(id);
  }

  add(order: Order): void {
    this.orders.set(order.id, order);
    if (this.orders.size >= this.tidyAt) this.forgetFruitless();
  }

  /** Ids of strategy orders begin with "O", no others do. */
  nextId(kind: OrderKind): string {
    const year = String(new Date(this.clock.now()).getUTCFullYear()).slice(2);
    return `${kind === 'optionStrategy' ? 'O' : ''}${year}${String(++this.sequence).padStart(7, '0')}`;
  }

  record(order: Order): TradeRecord {
    return orderRecord(order, instrumentOf(this.market, order.ticket.key), this.pricing);
  }

  /**
   * Tells of a change a moment later, as the order is now: the answer to the request that caused it goes out first, and
   * each state is told once.
   */
  changed(order: Order): void {
    order.changedAt = this.clock.now();
    const change = {
      userId: order.userId,
      type: orderMessages[order.kind].answer,
      requestId: order.requestId,
      order: this.record(order),
    };
    this.clock.after(0, () => {
      this.listeners.emit('change', change);
    });
  }

  /** Notes a trade of the order and tells of it. */
  execute(order: Order, execution: Execution, key = order.ticket.key): void {
    order.executions.push(execution);
    const { userId, ticket } = order;
    this.clock.after(0, () => {
      this.listeners.emit('fill', { userId, key, side: ticket.side, execution });
    });
  }

  answered(userId: string, requestId: string): OrderAnswer | undefined {
    return this.answers.get(userId)?.get(requestId);
  }

  remember(userId: string, requestId: string, answer: OrderAnswer): OrderAnswer {
    if (!requestId) return answer;
    const own = this.answers.get(userId) ?? new Map<string, OrderAnswer>();
    this.answers.set(userId, own.set(requestId, answer));
    const [oldest] = own.keys();
    if (own.size > KEPT_ANSWERS && oldest !== undefined) own.delete(oldest);
    return answer;
  }

  snapshot(): OrdersData {
    const answers = [...this.answers].flatMap(([userId, own]) =>
      [...own].map(([requestId, answer]): [string, OrderAnswer] => [`${userId} ${requestId}`, answer]),
    );
    return { orders: this.all() as Order[], answers, sequence: this.sequence };
  }

  restore(data: unknown): void {
    if (!isOrdersData(data)) throw new TypeError('No saved orders');
    const { orders, answers, sequence } = structuredClone(data);
    this.orders = new Map(orders.map(order => [order.id, order]));
    this.answers = new Map();
    for (const [key, answer] of answers) {
      const divider = key.indexOf(' ');
      this.remember(key.slice(0, divider), key.slice(divider + 1), answer);
    }
    this.sequence = sequence;
  }

  private forgetFruitless(): void {
    const kept = new Map<string, number>();
    for (const order of this.all().toReversed()) {
      if (isOpen(order) || order.filled > 0) continue;
      const count = (kept.get(order.userId) ?? 0) + 1;
      kept.set(order.userId, count);
      if (count > KEPT_FRUITLESS) this.orders.delete(order.id);
    }
    this.tidyAt = this.orders.size + KEPT_FRUITLESS;
  }
}

function isOrdersData(data: unknown): data is OrdersData {
  if (typeof data !== 'object' || data === null) return false;
  const { orders, answers, sequence } = data as Partial<Record<keyof OrdersData, unknown>>;
  return Array.isArray(orders) && Array.isArray(answers) && typeof sequence === 'number';
}
