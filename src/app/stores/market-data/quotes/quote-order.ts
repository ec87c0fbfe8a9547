import { StockEntity } from './stock-entity';

interface CountedQuote {
  readonly trades?: number;
  readonly marketDate?: string;
}

/**
 * Keeps an older quote from replacing a newer one: on the same day the number of trades only grows. A new line may bring
 * another feed, delayed or counted anew, so its first quote of a symbol always holds.
 */
export class QuoteOrder {
  /** Symbols with a quote from this line. */
  private readonly begun = new Set<StockEntity>();

  isOlder(quote: object, stock: StockEntity): boolean {
    const { trades, marketDate }: CountedQuote = quote;
    if (!this.begun.has(stock)) {
      this.begun.add(stock);
      return false;
    }
    return trades !== undefined && trades < stock.trades && (marketDate ?? stock.marketDate) === stock.marketDate;
  }

  beginLine(): void {
    this.begun.clear();
  }
}
