import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { watchlistColumns } from './watchlist-columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

const { symbol, last, change } = watchlistColumns.classic.columnDefs;

/** A phone held upright has room for three, of two lines each: the symbol and its name, the price, the change. */
export const phoneColumns: GridColumn<StockEntity>[] = [
  { ...symbol, width: 180, cellClass: undefined, cellRendererSelector: undefined, cellRenderer: 'symbolDescription' },
  { ...last, width: 90 },
  { ...change, width: 90, cellRenderer: 'changeLines' },
];
