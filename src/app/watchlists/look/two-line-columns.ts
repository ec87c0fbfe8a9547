import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { watchlistColumns } from './watchlist-columns';

type Column = GridColumn<StockEntity>;

const { symbol, last, change, volume, dayRange } = watchlistColumns.classic.columnDefs;
const changeInLines = { ...change, cellRenderer: 'changeLines' };
const named: Column = { ...symbol, cellClass: undefined, cellRendererSelector: undefined };
const chart: Column = { colId: 'chart', headerName: '', sortable: false, menuTabs: [], cellRenderer: 'chart' };

/** Rows of two lines: the symbol over its name, the way of the day, price and change. */
export const twoLineColumns: readonly Column[] = [
  { ...named, width: 180, cellRenderer: 'watchlistSymbol' },
  { ...chart, width: 100, fitsFrom: 440 },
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
  { ...chart, width: 70 },
  { ...last, width: 80 },
  { ...changeInLines, width: 80 },
];
