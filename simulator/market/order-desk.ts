/*
 * Turns a customer's order into a book entry in whole units, lets it trade at once while trading
 * is on, and rests what is left in the symbol's book. A map by order id leads back to the resting
 * entry, so that it can be cut or withdrawn later. The entry's own fill callback drops the id once
 * nothing is left. Quantities are converted on the way in and again on the way out.
 */
import { BookEntry } from './book';
import { BookOrder } from './market';
import { TradedSymbol } from './traded-symbol';

/** Farthest that an order at market goes from the last price. */
const MARKET_ORDER_REACH = 0.05;

interface StandingOrder {
  readonly symbol: TradedSymbol;
  readonly entry: BookEntry;
}

/** Brings orders of customers into the books and finds them there again. */
export class OrderDesk {
  private readonly orders = new Map<string, StandingOrder>();

  constructor(
    private readonly now: () => number,
    /** Tells the market of a symbol whose book or trades have changed. */
    private readonly announce: (symbol: TradedSymbol) => void,
  ) {}

  place(symbol: TradedSymbol, order: BookOrder): number {
    const entry = this.entryOf(symbol, order);
    const isTrading = symbol.state.isTrading && !symbol.isHalted;
    // Without trading, a limit order skips this step and rests whole, even at a price that crosses
    // the other side.
    if (isTrading) entry.quantity = symbol.takeFor(entry, this.now());
    // An order at market never rests: what found no counterpart is dropped, so the result is 0
    // whether it was filled or not.
    if (order.limit === 0) entry.quantity = 0;
    if (entry.quantity > 0) {
      symbol.book.rest(entry);
      this.orders.set(order.id, { symbol, entry });
    }
    this.announce(symbol);
    return symbol.units.quantity(entry.quantity);
  }

  withdraw(orderId: string): number {
    const order = this.orders.get(orderId);
    if (!order) return 0;
    const { symbol, entry } = order;
    this.orders.delete(orderId);
    symbol.book.remove(entry);
    const left = symbol.units.quantity(entry.quantity);
    this.announce(symbol);
    return left;
  }

  /**
   * The quantity is what shall remain, not what to take off: with 100 left, 60 cuts the order to
   * 60, 150 changes nothing and 0 withdraws it.
   */
  reduce(orderId: string, quantity: number): number {
    const order = this.orders.get(orderId);
    if (!order) return 0;
    const { symbol, entry } = order;
    const wanted = symbol.units.quantityUnits(quantity);
    if (wanted <= 0) {
      this.withdraw(orderId);
      return 0;
    }
    if (wanted < entry.quantity) {
      symbol.book.reduce(entry, wanted);
      this.announce(symbol);
    }
    return symbol.units.quantity(entry.quantity);
  }

  private entryOf(symbol: TradedSymbol, order: BookOrder): BookEntry {
    const { units, tape } = symbol;
    const isBuy = order.side === 'BUY';
    // Limit 0 stands for an order at market. From a last price of 2000 units a purchase reaches up
    // to 2100 and a sale down to 1900, before alignment.
    const entry: BookEntry = {
      id: order.id,
      isBuy,
      price:
        order.limit === 0
          ? units.align(tape.last * (isBuy ? 1 + MARKET_ORDER_REACH : 1 - MARKET_ORDER_REACH))
          : units.priceUnits(order.limit),
      quantity: units.quantityUnits(order.quantity),
      marketMaker: 'QVD',
      onFill: (price, quantity) => {
        // Relies on the quantity being lowered before this call. For fills during place the id is
        // not in the map yet, and the delete does nothing.
        if (entry.quantity === 0) this.orders.delete(order.id);
        order.onFill({ price: units.price(price), quantity: units.quantity(quantity), time: this.now() });
      },
    };
    return entry;
  }
}
