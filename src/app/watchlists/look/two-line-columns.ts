import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { watchlistColumns } from './watchlist-columns';

type Column = GridColumn<StockEntity>;

const { symbol, last, change, volume, dayRange } = watchlistColumns.classic.columnDefs;
const changeInLines = { ...change, cellRenderer: 'changeLines' };
const named: Column = { ...symbol, cellClass: undefined, cellRendererSelector: undefined };

/** Rows of two lines: the symbol over its name, the way of the day, price and change. */
export const twoLineColumns: readonly Column[] = [
  { ...named, width: 180, cellRenderer: 'watchlistSymbol' },
  { colId: 'chart', headerName: '', width: 100, sortable: false, menuTabs: [], cellRenderer: 'chart', fitsFrom: 440 },
  { ...last, width: 80 },
  { ...changeInLines, width: 80 },
  { ...volume, width: 84, fitsFrom: 530 },
  { ...dayRange, width: 98, fitsFrom: 630 },
];

/** A phone held upright has room for three. */
export const phoneColumns: readonly Column[] = [
  { ...named, width: 180, cellRenderer: 'symbolDescription' },
  { ...last, width: 90 },
  { ...changeInLines, width: 90 },
];

/** The same with the way of the day. */
export const phoneChartColumns: readonly Column[] = [
  { ...named, width: 130, cellRenderer: 'symbolDescription' },
  { colId: 'chart', headerName: '', width: 70, sortable: false, menuTabs: [], cellRenderer: 'chart' },
  { ...last, width: 80 },
  { ...changeInLines, width: 80 },
];
