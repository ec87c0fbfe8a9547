import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** A share that sharia-compliant portfolios may hold. */
export interface ShariaSymbol {
  readonly key: string;
  readonly exchangeCode: string;
  readonly symbolCode: string;
  /** By which its logo is found. */
  readonly company: string | undefined;
  /** Its names come with the reference data. */
  readonly stock: StockEntity;
  readonly shownEntities: readonly StockEntity[];
}
