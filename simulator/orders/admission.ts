/*
 * Decides whether a new order, a change or a cancellation may go ahead, and answers with the
 * reason against it or undefined. New orders take one of three paths: option strategies are judged
 * leg by leg through the same entry point, off-market symbols by their amount, and the rest are
 * gathered with instrument, account and customer for the shared checks. Changes and cancellations
 * are judged by the state of the existing order instead.
 */
import { AccountCategory, Entitlements } from '@protocol/codes/accounts';
import { OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';
import { isBuying } from '../accounts/sides';
import { reasonAgainst, WRONG_WAY } from './checks';
import type { FlowParts } from './flow-parts';
import { BILL_INCREMENT, BUILT_PORTFOLIOS, isOffMarket, SMALLEST_BILL_AMOUNT } from './off-market-symbols';
import { exchangeCodeOf, isOpen, type Order, type Ticket } from './order';
import { positionOf } from './reserving';
import { reasonAgainstLegs } from './strategy-legs';
import { amendableStatuses, amendableTypes, bondDeskOf, cancellableStatuses } from './rules';
import { categoryByKind } from './ticket';

/**
 * Keyed by ticket category. Kinds without a cancel message get no entry and fall to the default in
 * cancelTypeOf, which settles option strategies before it looks here.
 */
const cancelTypes = new Map<number, number>(
  Object.entries(orderMessages).flatMap(([name, { cancel }]) => {
    const kind = name as OrderKind;
    return cancel !== undefined && kind !== 'optionStrategy' ? [[categoryByKind[kind], cancel]] : [];
  }),
);

/**
 * The category counts rather than the kind, since the two can differ: the exits of a bracket have
 * kind normal but category CHILD.
 */
function cancelTypeOf({ kind, ticket }: Order): number {
  if (kind === 'optionStrategy') return TradingRequestTypes.CancelOptionOrder;
  return cancelTypes.get(ticket.category) ?? TradingRequestTypes.CancelConditionalOrder;
}

/** Says why a request on an order must be refused; nothing when it may be carried out. */
export class Admission {
  constructor(private readonly parts: Pick<FlowParts, 'accounts' | 'drafts' | 'market' | 'pricing' | 'store'>) {}

  ofOrder(order: Order): string | undefined {
    const { ticket, kind, userId } = order;
    if (kind === 'optionStrategy') return this.ofLegs(order);
    if (isOffMarket(ticket.key)) return this.ofAmount(order);
    const wrongLegs = ticket.optionStrategy && reasonAgainstLegs(ticket);
    if (wrongLegs) return wrongLegs;
    const { accounts, market, pricing } = this.parts;
    const instrument = market.instruments.get(ticket.key);
    const account = accounts.books.data().securities[ticket.account];
    const customer = accounts.customer(userId);
    // One answer covers a missing instrument, account or customer; past this line the checks can
    // rely on having all three.
    if (!instrument || !account || !customer) return 'Unknown symbol';
    const held = accounts.books.position(positionOf(ticket))?.quantity ?? 0;
    return reasonAgainst({ kind, ticket, instrument, account, customer, held, market, pricing });
  }

  ofAmendment(original: Order, ticket: Ticket): string | undefined {
    if (!amendableStatuses.includes(original.status)) return 'The order can no longer be changed';
    const { isFractional, orderType } = original.ticket;
    const mayChange = orderMessages[original.kind].amend !== undefined && !isFractional;
    if (!mayChange || !amendableTypes.includes(orderType as OrderTypes)) return 'This kind of order cannot be changed';
    const isPurchaseOfBonds = original.kind === 'bond' && isBuying(ticket.side);
    // The quantity decides which desk handles a bond purchase, so a change that would move the
    // order to another desk is refused.
    if (isPurchaseOfBonds && bondDeskOf(ticket.quantity) !== bondDeskOf(original.ticket.quantity)) {
      return 'Place a new order for this amount';
    }
    // Lowering to exactly the filled quantity is allowed: with 300 filled, 300 passes and 299 is
    // refused.
    return ticket.quantity < original.filled ? 'The quantity is below what is already filled' : undefined;
  }

  ofCancellation(order: Order, type: number): string | undefined {
    // The request type is compared first, so a wrong type gets this answer whatever the status of
    // the order.
    if (type !== cancelTypeOf(order)) return 'This kind of order cannot be cancelled in this way';
    if (order.status === OrderStatus.FILLED) return 'The order is already filled';
    const mayEnd = cancellableStatuses.includes(order.status) && order.kind !== 'exercise';
    return mayEnd ? undefined : 'The order can no longer be cancelled';
  }

  private ofLegs(order: Order): string | undefined {
    const wrongLegs = reasonAgainstLegs(order.ticket);
    if (wrongLegs) return wrongLegs;
    const { legs = [], optionStrategy: _strategy, ...single } = order.ticket;
    // The price on the ticket belongs to the whole strategy, so each leg is checked as a market
    // order without a price. Dropping the legs and the strategy keeps ofOrder from checking the
    // combination again for every leg.
    const asMarketOrder = { ...single, price: 0, orderType: OrderTypes.Market };
    for (const leg of legs) {
      // The fields of the leg override those of the ticket. Kind option sends the call down the
      // ordinary path, so it does not come back here.
      const reason = this.ofOrder({ ...order, kind: 'option', ticket: { ...asMarketOrder, ...leg } });
      if (reason) return reason;
    }
    return order.ticket.price >= 0 ? undefined : 'Enter a price above 0';
  }

  private ofAmount(order: Order): string | undefined {
    const { kind, ticket } = order;
    if (kind !== (exchangeCodeOf(ticket.key) === BUILT_PORTFOLIOS ? 'strategy' : 'treasuryBill')) return WRONG_WAY;
    // Written as a negation so that NaN is refused too.
    if (!(ticket.quantity > 0)) return 'Enter an amount above 0';
    if (kind !== 'treasuryBill') return this.ofDraft(order);
    if (!this.parts.accounts.books.data().securities[ticket.account]?.treasury)
      return 'This account cannot buy treasury bills';
    if (ticket.quantity < SMALLEST_BILL_AMOUNT) return `The smallest amount is ${SMALLEST_BILL_AMOUNT}`;
    return ticket.quantity % BILL_INCREMENT === 0 ? undefined : `The amount must be a multiple of ${BILL_INCREMENT}`;
  }

  /** A draft is ordered once. */
  private ofDraft(order: Order): string | undefined {
    const { accounts, drafts, store } = this.parts;
    const { ticket, userId } = order;
    if (!accounts.customer(userId)?.entitlements.includes(Entitlements.PORTFOLIO_BUILDER)) {
      return 'You are not entitled to built portfolios';
    }
    if (accounts.books.data().securities[ticket.account]?.category !== Number(AccountCategory.PORTFOLIO_BUILDER)) {
      return 'This account cannot hold built portfolios';
    }
    // An open order for the same key blocks the draft, whoever placed it; orders that have ended
    // do not count here.
    const isOrdered = store.all().some(other => isOpen(other) && other.ticket.key === ticket.key);
    return isOrdered ? 'This portfolio has been ordered already' : drafts.reasonAgainst(order);
  }
}
