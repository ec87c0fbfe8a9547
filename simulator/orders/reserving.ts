import { OptionType } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import type { Refusal } from '../accounts/accounts';
import type { Funding } from '../accounts/books';
import type { TradingAccounts } from '../accounts/create-accounts';
import { kindOf, marginRatesOf, numberField, underlyingOf } from '../accounts/instrument-kind';
import { addQuantities, portion, valueOf, type Minor } from '../accounts/money';
import { notFound, refuse } from '../accounts/outcome';
import { isBuying } from '../accounts/sides';
import type { PositionId, Reservation, SecurityAccount } from '../accounts/state';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { instrumentOf } from './off-market-symbols';
import type { Order, Ticket } from './order';
import type { Pricing } from './pricing';
import { isMarginable } from './rules';

export function positionOf(ticket: Ticket): PositionId {
  return {
    account: ticket.account,
    key: ticket.key,
    ...(ticket.strategyId ? { strategyId: ticket.strategyId } : {}),
    ...(ticket.lotId ? { lotId: ticket.lotId } : {}),
  };
}

/** What an order needs: money in the settlement currency, or a quantity of something held. */
type Need = { readonly money: Minor } | { readonly selling: number; readonly of: PositionId } | Refusal;

/** Holds back what an order may still use; refuses what is not there. */
export class Reserving {
  constructor(
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    private readonly pricing: Pricing,
  ) {}

  hold(order: Order): Refusal | undefined {
    const { ticket } = order;
    const instrument = instrumentOf(this.market, ticket.key);
    const account = this.accounts.books.data().securities[ticket.account];
    if (!instrument || !account) return notFound();
    const need = this.need(order, instrument);
    if ('refused' in need) return need;
    const reservation = this.reservation(order, account, instrument, need);
    return this.accounts.books.reserve(reservation, fundingOf(ticket, account, instrument));
  }

  /** After a fill: what the rest still needs, without asking again whether it may be held back. */
  shrink(order: Order, filled: number): void {
    const { books, valuation } = this.accounts;
    const before = books.data().reservations[order.reservationId];
    const instrument = this.market.instruments.get(order.ticket.key);
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    if (!before || !instrument || rest <= 0) {
      books.release(order.reservationId);
      return;
    }
    const currency = books.data().cash[before.cashAccount]?.currency ?? '';
    const isPurchase = order.ticket.side === (OrderSides.Buy as string) && !marginRatesOf(instrument);
    const whole = addQuantities(rest, filled);
    books.replace({
      ...before,
      cash: isPurchase
        ? valuation.convert(this.pricing.needed(order, instrument), instrument.settlementCurrency, currency, true)
        : portion(before.cash, rest, whole),
      ...(before.buying === undefined ? {} : { buying: rest }),
      ...(before.selling === undefined ? {} : { selling: Number(((before.selling * rest) / whole).toFixed(8)) }),
    });
  }

  private reservation(order: Order, account: SecurityAccount, instrument: Instrument, need: Need): Reservation {
    const { ticket } = order;
    const cash = this.accounts.books.data().cash[account.cashAccount];
    const money = 'money' in need ? need.money : 0;
    const rest = addQuantities(ticket.quantity, -order.filled);
    const isPaid = isBuying(ticket.side) && !marginRatesOf(instrument);
    return {
      id: order.reservationId,
      cashAccount: account.cashAccount,
      cash: this.accounts.valuation.convert(money, instrument.settlementCurrency, cash?.currency ?? '', isPaid),
      position: 'of' in need ? need.of : positionOf(ticket),
      ...('selling' in need ? { selling: need.selling } : {}),
      ...(isBuying(ticket.side) ? { buying: rest } : {}),
      dayOrder: ticket.dayOrder,
    };
  }

  private need(order: Order, instrument: Instrument): Need {
    const { ticket } = order;
    if (order.kind === 'exercise') return this.exercise(order, instrument);
    if (marginRatesOf(instrument)) return this.deposit(order, instrument);
    switch (ticket.side as OrderSides) {
      case OrderSides.Sell:
        return this.holding(order);
      case OrderSides.ShortSell:
        return this.shortSale(order, instrument);
      case OrderSides.BuyToCover:
        return this.buyBack(order, instrument);
      default:
        return { money: this.pricing.needed(order, instrument) };
    }
  }

  /** Calls need the money for the shares, puts the shares; both the contracts. */
  private exercise(order: Order, contract: Instrument): Need {
    const { ticket } = order;
    if (this.accounts.books.available(positionOf(ticket)) < ticket.quantity)
      return refuse('You do not hold this quantity');
    const strike = numberField(contract, 'strikePrice');
    if (numberField(contract, 'optionType') === Number(OptionType.Call)) {
      return { money: valueOf(contract, ticket.quantity, strike) };
    }
    const id = { account: ticket.account, key: underlyingOf(contract) ?? '' };
    const selling = ticket.quantity * contract.multiplier;
    return this.free(order, id) >= selling ? { selling, of: id } : refuse('You do not hold the shares to deliver');
  }

  /** Closing a position on deposit needs no new one. */
  private deposit(order: Order, instrument: Instrument): Need {
    const id = positionOf(order.ticket);
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    if (!isBuying(order.ticket.side) && this.free(order, id) >= rest) return { selling: rest, of: id };
    const isClosing = isBuying(order.ticket.side) && this.owed(order, id) >= rest;
    return { money: isClosing ? 0 : this.pricing.needed(order, instrument) };
  }

  private holding(order: Order): Need {
    const id = positionOf(order.ticket);
    const selling = addQuantities(order.ticket.quantity, -order.filled);
    return this.free(order, id) >= selling
      ? { selling, of: id }
      : refuse('You do not hold this quantity, or other orders already sell it');
  }

  /** What may be sold besides what an amended order holds back already. */
  private free(order: Order, id: PositionId): number {
    const before = this.accounts.books.data().reservations[order.reservationId];
    const own = (before?.dayOrder ?? false) === order.ticket.dayOrder ? (before?.selling ?? 0) : 0;
    return addQuantities(this.accounts.books.available(id, order.ticket.dayOrder), own);
  }

  private owed(order: Order, id: PositionId): number {
    const own = this.accounts.books.data().reservations[order.reservationId]?.buying ?? 0;
    return addQuantities(this.accounts.books.owed(id), own);
  }

  private shortSale(order: Order, instrument: Instrument): Need {
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    if (kindOf(instrument) === 'option') return this.writtenOption(order, instrument, rest);
    if (!isMarginable(instrument)) return refuse('This symbol cannot be sold short');
    const held = this.accounts.books.position(positionOf(order.ticket))?.quantity ?? 0;
    if (held > 0) return refuse('Sell what you hold first');
    const price = this.pricing.expected(order.ticket);
    const value = valueOf(instrument, rest, price);
    const collateral = this.accounts.valuation.collateral(instrument, { quantity: -rest, cost: value });
    return { money: collateral - value };
  }

  /** Written calls need the shares, written puts the money to buy them. */
  private writtenOption(order: Order, instrument: Instrument, contracts: number): Need {
    const isCall = numberField(instrument, 'optionType') === Number(OptionType.Call);
    if (!isCall) {
      return { money: this.accounts.valuation.collateral(instrument, { quantity: -contracts, cost: 0 }) };
    }
    const underlying = underlyingOf(instrument);
    const shares = contracts * instrument.multiplier;
    const id = { account: order.ticket.account, key: underlying ?? '' };
    return order.ticket.strategyId && this.free(order, id) >= shares
      ? { selling: shares, of: id }
      : refuse('A call can be written only on shares that you hold');
  }

  /** The money held for the short position pays for buying it back. */
  private buyBack(order: Order, instrument: Instrument): Need {
    const id = positionOf(order.ticket);
    const position = this.accounts.books.position(id);
    const rest = addQuantities(order.ticket.quantity, -order.filled);
    if (!position || this.owed(order, id) < rest) return refuse('You are not short of this quantity');
    const released = portion(this.accounts.valuation.collateral(instrument, position), rest, -position.quantity);
    return { money: Math.max(0, this.pricing.needed(order, instrument) - released) };
  }
}

function fundingOf(ticket: Ticket, account: SecurityAccount, instrument: Instrument): Funding {
  if (!isMarginable(instrument)) return 'cash';
  if (ticket.dayOrder && account.dayMargin) return 'dayMargin';
  return account.overnightMargin ? 'overnightMargin' : 'cash';
}
