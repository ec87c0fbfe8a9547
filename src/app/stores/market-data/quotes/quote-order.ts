import { StockEntity } from './stock-entity';

interface CountedQuote {
  readonly trades?: number;
  readonly marketDate?: string;
}

/**
 * Keeps an older quote from replacing a newer one: on the same day the number of trades only grows. A new line may bring
 * another feed, delayed or counted anew, so only what it has counted itself is compared.
 */
export class QuoteOrder {
  /** The trades of each symbol that this line has told of. */
  private readonly counted = new Map<StockEntity, number>();

  isOlder(quote: object, stock: StockEntity): boolean {
    const { trades, marketDate }: CountedQuote = quote;
    if (trades === undefined) return false;
    const isOlder = trades < (this.counted.get(stock) ?? 0) && (marketDate ?? stock.marketDate) === stock.marketDate;
    if (!isOlder) this.counted.set(stock, trades);
    return isOlder;
  }

  beginLine(): void {
    this.counted.clear();
  }
}
