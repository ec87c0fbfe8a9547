/** An order in the book. Prices and quantities are whole units. */
export interface BookEntry {
  readonly id: string;
  readonly isBuy: boolean;
  readonly price: number;
  quantity: number;
  readonly marketMaker: string;
  /** Told of fills of a customer's order; simulated participants need none. */
  readonly onFill?: FillListener;
}

export type FillListener = (price: number, quantity: number) => void;

export interface Level {
  readonly price: number;
  readonly entries: BookEntry[];
  quantity: number;
}

/** What an incoming order has taken at one price. */
export interface Execution {
  readonly price: number;
  readonly quantity: number;
  readonly splits: number;
}

/** A fill that its customer has still to hear of. */
export interface PendingFill {
  readonly listener: FillListener;
  readonly price: number;
  readonly quantity: number;
}

export interface MatchResult {
  readonly executions: Execution[];
  readonly fills: PendingFill[];
  /** What found nobody to trade with. */
  readonly left: number;
}

/** Orders of one symbol, best price first and in order of arrival at each price. */
export class Book {
  readonly bids: Level[] = [];
  readonly asks: Level[] = [];

  get bestBid(): Level | undefined {
    return this.bids[0];
  }

  get bestAsk(): Level | undefined {
    return this.asks[0];
  }

  get isCrossed(): boolean {
    const [bid] = this.bids;
    const [ask] = this.asks;
    return bid !== undefined && ask !== undefined && bid.price >= ask.price;
  }

  side(isBuy: boolean): Level[] {
    return isBuy ? this.bids : this.asks;
  }

  /** Puts an order behind all others of its price. */
  rest(entry: BookEntry): void {
    const levels = this.side(entry.isBuy);
    const isWorse = (level: Level): boolean => (entry.isBuy ? level.price <= entry.price : level.price >= entry.price);
    const index = levels.findIndex(isWorse);
    const position = index < 0 ? levels.length : index;
    const level = levels[position];
    if (level?.price === entry.price) {
      level.entries.push(entry);
      level.quantity += entry.quantity;
    } else {
      levels.splice(position, 0, { price: entry.price, entries: [entry], quantity: entry.quantity });
    }
  }

  remove(entry: BookEntry): void {
    const levels = this.side(entry.isBuy);
    const index = levels.findIndex(level => level.price === entry.price);
    const level = levels[index];
    const position = level?.entries.indexOf(entry) ?? -1;
    if (!level || position < 0) return;
    level.entries.splice(position, 1);
    level.quantity -= entry.quantity;
    if (level.entries.length === 0) levels.splice(index, 1);
  }

  reduce(entry: BookEntry, quantity: number): void {
    const level = this.side(entry.isBuy).find(({ price }) => price === entry.price);
    if (level) level.quantity -= entry.quantity - quantity;
    entry.quantity = quantity;
  }

  /** Removes the orders of simulated participants; those of customers stay. */
  clearSimulated(): void {
    for (const levels of [this.bids, this.asks]) {
      const customers = levels.flatMap(level => level.entries.filter(entry => entry.onFill));
      levels.length = 0;
      for (const entry of customers) this.rest(entry);
    }
  }

  /** Trades an incoming order against the other side, as far as its limit goes. */
  match(isBuy: boolean, limit: number, quantity: number): MatchResult {
    const levels = this.side(!isBuy);
    const result = { executions: [] as Execution[], fills: [] as PendingFill[], left: quantity };
    for (let level = levels[0]; level && result.left > 0; level = levels[0]) {
      if (isBuy ? level.price > limit : level.price < limit) break;
      takeFrom(level, result);
      if (level.entries.length === 0) levels.shift();
    }
    return result;
  }
}

function takeFrom(level: Level, result: { executions: Execution[]; fills: PendingFill[]; left: number }): void {
  let taken = 0;
  let splits = 0;
  for (let entry = level.entries[0]; entry && result.left > 0; entry = level.entries[0]) {
    const quantity = Math.min(entry.quantity, result.left);
    entry.quantity -= quantity;
    level.quantity -= quantity;
    result.left -= quantity;
    taken += quantity;
    splits++;
    if (entry.onFill) result.fills.push({ listener: entry.onFill, price: level.price, quantity });
    if (entry.quantity === 0) level.entries.shift();
  }
  result.executions.push({ price: level.price, quantity: taken, splits });
}
