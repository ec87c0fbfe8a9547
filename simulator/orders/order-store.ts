import type { TradeRecord } from '../accounts/accounts';
import { Listeners } from '../accounts/listeners';
import type { Clock } from '../clock/clock';
import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';
import type { Market } from '../market/market';
import { instrumentOf } from './off-market-symbols';
import type { Order } from './order';
import { orderRecord } from './order-records';
import type { OrderAnswer, OrderEvents } from './orders';
import type { Pricing } from './pricing';

/** Answers kept to be given again when a request is repeated. */
const KEPT_ANSWERS = 500;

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
  private answers = new Map<string, OrderAnswer>();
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

  answered(userId: string, requestId: string): OrderAnswer | undefined {
    return this.answers.get(answerKey(userId, requestId));
  }

  remember(userId: string, requestId: string, answer: OrderAnswer): OrderAnswer {
    if (!requestId) return answer;
    this.answers.set(answerKey(userId, requestId), answer);
    const [oldest] = this.answers.keys();
    if (this.answers.size > KEPT_ANSWERS && oldest !== undefined) this.answers.delete(oldest);
    return answer;
  }

  snapshot(): OrdersData {
    return { orders: this.all() as Order[], answers: [...this.answers], sequence: this.sequence };
  }

  restore(data: unknown): void {
    if (!isOrdersData(data)) throw new TypeError('No saved orders');
    const { orders, answers, sequence } = structuredClone(data);
    this.orders = new Map(orders.map(order => [order.id, order]));
    this.answers = new Map(answers);
    this.sequence = sequence;
  }
}

function answerKey(userId: string, requestId: string): string {
  return `${userId} ${requestId}`;
}

function isOrdersData(data: unknown): data is OrdersData {
  if (typeof data !== 'object' || data === null) return false;
  const { orders, answers, sequence } = data as Partial<Record<keyof OrdersData, unknown>>;
  return Array.isArray(orders) && Array.isArray(answers) && typeof sequence === 'number';
}
