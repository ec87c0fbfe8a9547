import { OrderStatus, OrderTypes, TifTypes } from '@protocol/codes/orders';
import type { OrderKind } from '@protocol/trade/order-messages';
import type { TradingAccounts } from '../accounts/create-accounts';
import { major } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { Position } from '../accounts/state';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import { isOffMarket } from './off-market-symbols';
import { exchangeCodeOf, newOrder, type Order, type Ticket } from './order';
import type { OrderStore } from './order-store';
import type { OrderRequest } from './orders';
import { UNITS, unitsFor, type Pricing } from './pricing';
import { positionOf } from './reserving';
import { readTicket } from './ticket';

const HALF_A_CENT = 0.005;

/** Makes orders out of requests. */
export class OrderFactory {
  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    private readonly store: OrderStore,
    private readonly pricing: Pricing,
  ) {}

  fromRequest(request: OrderRequest, kind: OrderKind): Order {
    return this.create(request, kind, this.complete(kind, readTicket(kind, request.type, request.data)));
  }

  create(
    request: Pick<OrderRequest, 'userId' | 'requestId'>,
    kind: OrderKind,
    ticket: Ticket,
    original?: Order,
  ): Order {
    const id = this.store.nextId(kind);
    const { userId, requestId } = request;
    const origin = original ? { originalId: original.id } : {};
    return newOrder({ id, ...origin, userId, kind, ticket, requestId }, this.clock.now());
  }

  /** The same order under a new id, with what it has done so far. */
  replacement(request: OrderRequest, original: Order, ticket: Ticket): Order {
    const { reservationId, parentId, filled, filledValue, fees, interest, executions, sessionDate } = original;
    const isSameStop =
      ticket.stopPrice === original.ticket.stopPrice && ticket.trail?.value === original.ticket.trail?.value;
    return {
      ...this.create(request, original.kind, ticket, original),
      reservationId,
      ...(parentId === undefined ? {} : { parentId }),
      ...(sessionDate === undefined ? {} : { sessionDate }),
      filled,
      filledValue,
      fees,
      ...(interest === undefined ? {} : { interest }),
      executions: [...executions],
      isConditionMet: original.isConditionMet,
      isStopMet: original.isStopMet && isSameStop,
      status: statusAfterAmending(original),
    };
  }

  /** Ends a position at the market because the customer can no longer pay for it. */
  closing(userId: string, position: Position): Order {
    const { account, key, quantity, strategyId, lotId } = position;
    const ticket = readTicket('normal', 0, { portfolioID: account, side: quantity > 0 ? '2' : '1' });
    const id = { ...(strategyId ? { strategyId } : {}), ...(lotId ? { lotId } : {}) };
    const order = this.create({ userId, requestId: '' }, 'normal', {
      ...ticket,
      ...id,
      key,
      quantity: Math.abs(quantity),
    });
    return { ...order, reason: 'Closed because the margin was used up' };
  }

  /** Sizes orders that name an amount, and gives managed investments their lot. Each purchase of a bond is one. */
  private complete(kind: OrderKind, ticket: Ticket): Ticket {
    if (isOffMarket(ticket.key)) {
      const quantity = ticket.amount ?? 0;
      return { ...ticket, orderType: OrderTypes.Limit, price: 1, quantity, tif: TifTypes.DAY_ORDER };
    }
    const isInvestment = kind === 'fund' || kind === 'strategy';
    const symbolCode = ticket.key.slice(exchangeCodeOf(ticket.key).length + 1);
    const sized = isInvestment ? { ...ticket, lotId: `${ticket.account}-${symbolCode}` } : ticket;
    if (kind === 'bond' && isBuying(ticket.side)) return { ...ticket, lotId: this.accounts.books.nextId('P') };
    return ticket.amount === undefined ? sized : { ...sized, quantity: this.quantityFor(kind, ticket.amount, sized) };
  }

  /**
   * Never more than is held when an investment is sold: its price may have fallen since it was shown. Customers are shown
   * its worth in whole cents, and who asks for that gets all of it.
   */
  private quantityFor(kind: OrderKind, amount: number, ticket: Ticket): number {
    const instrument = this.market.instruments.get(ticket.key);
    if (!instrument) return 0;
    if (kind === 'strategy' && !isBuying(ticket.side))
      return this.shareFor(amount, ticket, instrument.settlementCurrency);
    const price = this.pricing.expected(ticket);
    const quantity = unitsFor(amount, instrument, price);
    const held = this.accounts.books.position(positionOf(ticket))?.quantity ?? 0;
    if (isBuying(ticket.side) || held <= 0) return quantity;
    return amount >= (held * price * instrument.multiplier) / instrument.priceFactor - HALF_A_CENT ? held : quantity;
  }

  /** Of a strategy customers take back a part of what they have put into the units that they hold, with what that has earned. */
  private shareFor(amount: number, ticket: Ticket, currency: string): number {
    const { cost = 0, quantity = 0 } = this.accounts.books.position(positionOf(ticket)) ?? {};
    const share = cost > 0 ? amount / major(cost, currency) : 0;
    return Math.round(quantity * Math.min(share, 1) * UNITS) / UNITS;
  }
}

function statusAfterAmending(original: Order): OrderStatus {
  if (original.filled > 0) return OrderStatus.PARTIALLY_FILLED;
  return original.status === OrderStatus.PENDING_NEW ? OrderStatus.QUEUED : original.status;
}
