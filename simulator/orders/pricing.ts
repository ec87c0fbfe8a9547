import { OrderTypes } from '@protocol/codes/orders';
import { addFees, feesOf, NO_FEES, totalFees, type Fees } from '../accounts/fees';
import { accruedInterest } from '../accounts/bond-interest';
import { kindOf, marginRatesOf } from '../accounts/instrument-kind';
import { addQuantities, amountOf, major, tidy, valueOf, type Minor } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import { PAR_VALUE } from '../market/coupon-schedule';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { isOpen, type Leg, type Order, type Ticket } from './order';
import { fixedBlockOf } from './rules';
import { isExit } from './triggers';

/** Parts of a share and units of a fund have four decimals. */
export const UNITS = 10_000;
/** How far a market order follows the price before its rest is cancelled. */
const MARKET_ORDER_REACH = 0.05;

const PRICED: readonly string[] = [OrderTypes.Limit, OrderTypes.StopLimit, OrderTypes.LimitOnClose];

export function hasLimit(ticket: Pick<Ticket, 'orderType'>): boolean {
  return PRICED.includes(ticket.orderType);
}

/** Whether the customer has agreed to trade at that price. */
export function isWithinLimit(ticket: Pick<Ticket, 'orderType' | 'price' | 'side'>, price: number): boolean {
  return !hasLimit(ticket) || (isBuying(ticket.side) ? price <= ticket.price : price >= ticket.price);
}

/** The price moved onto the grid of ticks, away from `direction` 1 down and -1 up. */
export function onTick(price: number, tick: number, direction: 1 | -1): number {
  if (!(tick > 0)) return price;
  const steps = price / tick;
  const whole = direction === 1 ? Math.floor(steps + 1e-9) : Math.ceil(steps - 1e-9);
  return Number((whole * tick).toFixed(8));
}

export function isOnTick(price: number, tick: number): boolean {
  return !(tick > 0) || Math.abs(price / tick - Math.round(price / tick)) < 1e-6;
}

/** What an amount buys at that price, as near as units come to it. */
export function unitsFor(amount: number, { multiplier, priceFactor }: Instrument, price: number): number {
  const unit = (price * multiplier) / priceFactor;
  return unit > 0 ? Math.round((amount / unit) * UNITS) / UNITS : 0;
}

/** What a quantity more adds to an order's value: whole orders are rounded once, however many fills they take. */
function addedValue(
  { executions, filledValue }: Order,
  instrument: Instrument,
  quantity: number,
  price: number,
): Minor {
  const total = executions.reduce((sum, fill) => sum + fill.quantity * fill.price, quantity * price);
  return valueOf(instrument, 1, tidy(total)) - filledValue;
}

/** Prices orders as the ticket shows them and as the accounts hold money back for them. */
export class Pricing {
  constructor(
    private readonly market: Market,
    private readonly now: () => number,
  ) {}

  /** What the order is expected to trade at: its limit, its stop price, or the other side of the book. */
  expected(ticket: Ticket): number {
    if (hasLimit(ticket) && ticket.price > 0) return ticket.price;
    if (ticket.stopPrice > 0) return ticket.stopPrice;
    return ticket.legs ? this.together(ticket.legs) : this.bestPrice(ticket);
  }

  /** By which orders are valued in lists. Whoever protects a holding names its price too, but never sells at that. */
  private toldPrice(ticket: Ticket): number {
    return isExit(ticket) ? ticket.stopLoss || ticket.takeProfit : this.expected(ticket);
  }

  /** Price of all legs of a strategy as one. */
  private together(legs: readonly Leg[]): number {
    const total = legs.reduce((sum, leg) => sum + (isBuying(leg.side) ? 1 : -1) * this.bestPrice(leg), 0);
    return Math.abs(Number(total.toFixed(6)));
  }

  private bestPrice(ticket: Leg): number {
    const quote = this.market.quote(ticket.key);
    const best = isBuying(ticket.side) ? quote?.bestAskPrice : quote?.bestBidPrice;
    return (
      [best, quote?.lastTradePrice, quote?.previousClosePrice].find(price => price !== undefined && price > 0) ?? 0
    );
  }

  /** The worst price at which the order may trade. */
  limit(ticket: Ticket): number {
    const expected = this.expected(ticket);
    if (hasLimit(ticket)) return expected;
    const buying = isBuying(ticket.side);
    const price = expected * (buying ? 1 + MARKET_ORDER_REACH : 1 - MARKET_ORDER_REACH);
    const limit = onTick(price, this.market.tickSize(ticket.key, price), buying ? 1 : -1);
    return buying ? Math.max(limit, expected) : Math.min(limit, expected);
  }

  /**
   * What a fill is worth. Who orders for an amount pays or gets that amount, unless units could have come nearer to it.
   */
  fillValue(order: Order, instrument: Instrument, quantity: number, price: number): Minor {
    const { amount, quantity: ordered } = order.ticket;
    const value = addedValue(order, instrument, quantity, price);
    if (amount === undefined || quantity !== ordered) return value;
    const asked = amountOf(instrument.settlementCurrency, [amount]);
    const nearest = Math.max(1, valueOf(instrument, 1 / UNITS, price));
    return Math.abs(value - asked) <= nearest ? asked : value;
  }

  /** What is still to be traded, at that price. */
  restValue(order: Order, instrument: Instrument, price = this.toldPrice(order.ticket)): Minor {
    const { amount, quantity, side } = order.ticket;
    // Who buys for an amount pays that, whatever the price becomes; the quantity only comes near it.
    if (amount !== undefined && order.filled === 0 && isBuying(side)) {
      return amountOf(instrument.settlementCurrency, [amount]);
    }
    const rest = addQuantities(quantity, -order.filled);
    return rest > 0 ? this.fillValue(order, instrument, rest, price) : 0;
  }

  /** Fees of everything that the order has done and still may do. */
  fees(order: Order, instrument: Instrument, price = this.toldPrice(order.ticket)): Fees {
    const rest = this.restValue(order, instrument, price);
    return feesOf(instrument, !isBuying(order.ticket.side), order.filledValue + rest);
  }

  /** Fees that a fill adds to those already booked; the smallest commission is charged once an order. */
  fillFees(order: Order, instrument: Instrument, value: Minor): Fees {
    const total = feesOf(instrument, !isBuying(order.ticket.side), order.filledValue + value);
    return addFees(total, order.fees, -1);
  }

  /** Interest that a fill of bonds moves; whole orders are rounded once, however many fills they take. */
  fillInterest(order: Order, instrument: Instrument, quantity: number, time: number): Minor {
    const until = (filled: number): Minor => accruedInterest(instrument, filled, time);
    return until(addQuantities(order.filled, quantity)) - until(order.filled);
  }

  /** Interest of what the order has done and still may do, or might have done when it ended. */
  interest(order: Order, instrument: Instrument): Minor {
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    const time = isOpen(order) ? this.now() : order.changedAt;
    return (order.interest ?? 0) + this.fillInterest(order, instrument, rest, time);
  }

  /** Money that the rest of a purchase or of a trade on deposit needs, in the settlement currency. */
  needed(order: Order, instrument: Instrument): Minor {
    const price = this.limit(order.ticket);
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    const fees = totalFees(addFees(this.fees(order, instrument, price), order.fees, -1));
    const rates = marginRatesOf(instrument);
    const value = this.restValue(order, instrument, price);
    const currency = instrument.settlementCurrency;
    if (rates) return fees + amountOf(currency, [major(value, currency), rates.initial]);
    const interest = this.fillInterest(order, instrument, rest, this.now());
    return fees + value + interest + (value > 0 ? amountOf(currency, [fixedBlockOf(instrument.exchangeCode)]) : 0);
  }
}

/** What a ticket is told before it is sent. Its price is already in the major currency. */
export function quoteFees(instrument: Instrument, side: string, quantity: number, price: number, value: number): Fees {
  const currency = instrument.settlementCurrency;
  // Bonds are asked for by pieces, not by their face amount.
  const units = kindOf(instrument) === 'bond' ? quantity * PAR_VALUE : quantity;
  // The value of options is told for single shares.
  const isWhole = value > 0 && kindOf(instrument) !== 'option';
  const amount = isWhole ? amountOf(currency, [value]) : amountOf(currency, [units, instrument.multiplier, price]);
  return amount > 0 ? feesOf(instrument, !isBuying(side), amount) : NO_FEES;
}
