import { StockEntity } from './stock-entity';

interface CountedQuote {
  readonly trades?: number;
  readonly marketDate?: string;
}

/**
 * Keeps an older quote of another line from replacing a newer one: on the same day the number of trades seldom falls. A
 * new line may bring another feed, delayed or counted anew, so only what it has counted itself is compared.
 */
export class QuoteOrder {
  /** The trades of each symbol that this line has told of. */
  private readonly counted = new Map<StockEntity, number>();

  /** Live quotes come in order, also those after a trade was cancelled. */
  note(quote: object, stock: StockEntity): void {
    const { trades, marketDate = stock.marketDate }: CountedQuote = quote;
    if (marketDate !== stock.marketDate) this.counted.delete(stock); // a new day may come before its first trade
    if (trades !== undefined) this.counted.set(stock, trades);
  }

  isOlder(quote: object, stock: StockEntity): boolean {
    const { trades, marketDate }: CountedQuote = quote;
    const isSameDay = (marketDate ?? stock.marketDate) === stock.marketDate;
    return trades !== undefined && isSameDay && trades < (this.counted.get(stock) ?? 0);
  }

  beginLine(): void {
    this.counted.clear();
  }
}
