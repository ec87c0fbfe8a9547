/*
 * Builds the column descriptions of the watchlists, and the lists of column ids they start with.
 * Small shared pieces pair classes with the formatters from quote-formatters, column() adds the
 * id, field and width, and columnDefs keeps the results by name. From these, watchlistColumns puts
 * together a classic set with all the columns and a fixed income set with a selection. All of it
 * is computed once, when the module loads.
 */
import { NO_SORT, WatchlistColumn } from '@app/constants/watchlists';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '../grid/grid-column';
import * as format from './quote-formatters';

type Column = GridColumn<StockEntity> & { readonly id: WatchlistColumn };

const number = { headerClass: 'num', cellClass: 'num' };
const price = { ...number, valueFormatter: format.formatPrice };
const count = { ...number, valueFormatter: format.formatCount };
const millions = { ...number, valueFormatter: format.formatMillions };
/**
 * Has no formatter of its own: the absolute and the percentage change share the colours but each
 * column adds its own text.
 */
const change = { ...number, cellClassRules: format.changeColours };
/**
 * Also without a formatter, so volume can spread it after count: the classes are replaced by 'num
 * muted' while the formatter of count stays.
 */
const muted = { headerClass: 'num', cellClass: 'num muted' };

const symbolText = { cellClass: 'strong sym', valueFormatter: format.formatSymbol };
const text = { valueFormatter: format.formatText };

/**
 * The fitsFrom figures match sums of widths. Symbol 78, description 140, last 66, change 60,
 * perChange 66, bid 60 and ask 60 make 530; volume adds 84 for 614, and dayRange adds 98 for 712.
 * Whoever changes one of these widths should work out the sums again. The hidden checkbox column
 * is not counted.
 */
const columnDefs = {
  checkbox: column(WatchlistColumn.Checkbox, 34, { colId: 'checkbox', sortable: false, menuTabs: [], hide: true }),
  symbol: column(WatchlistColumn.Symbol, 78, { lanKey: 'SYMBOL', ...symbolText }),
  symbolDescription: column(WatchlistColumn.SymbolDescription, 140, {
    lanKey: 'COMPANY',
    ...text,
    cellClass: 'muted',
    tooltipField: 'longDesc',
    fitsFrom: 530,
  }),
  last: column(WatchlistColumn.Last, 66, {
    lanKey: 'LAST',
    ...price,
    cellClass: 'num strong',
    cellRenderer: 'price',
  }),
  change: column(WatchlistColumn.Change, 60, { lanKey: 'CHANGE', ...change, valueFormatter: format.formatChange }),
  perChange: column(WatchlistColumn.PerChange, 66, {
    lanKey: 'CHG_PER',
    ...change,
    valueFormatter: format.formatChangeInPercent,
  }),
  bid: column(WatchlistColumn.Bid, 60, { lanKey: 'BID', ...price }),
  ask: column(WatchlistColumn.Ask, 60, { lanKey: 'ASK', ...price }),
  volume: column(WatchlistColumn.Volume, 84, { lanKey: 'VOLUME', ...count, ...muted, fitsFrom: 614 }),
  dayRange: column(WatchlistColumn.DayRange, 98, { lanKey: 'DAY_RANGE', cellRenderer: 'range', fitsFrom: 712 }),
  bidQty: column(WatchlistColumn.BidQty, 80, { lanKey: 'BID_QTY', ...count }),
  askQty: column(WatchlistColumn.AskQty, 80, { lanKey: 'ASK_QTY', ...count }),
  open: column(WatchlistColumn.Open, 66, { lanKey: 'OPEN', ...price }),
  previousClose: column(WatchlistColumn.PreviousClose, 70, { lanKey: 'PREV_CLOSE', ...price }),
  high: column(WatchlistColumn.High, 66, { lanKey: 'HIGH', ...price }),
  low: column(WatchlistColumn.Low, 66, { lanKey: 'LOW', ...price }),
  vwap: column(WatchlistColumn.Vwap, 66, { lanKey: 'VWAP', ...price }),
  trades: column(WatchlistColumn.Trades, 66, { lanKey: 'TRADES', ...count }),
  turnover: column(WatchlistColumn.Turnover, 84, { lanKey: 'TURNOVER', ...millions }),
  min: column(WatchlistColumn.Min, 76, { lanKey: 'MIN', ...price }),
  max: column(WatchlistColumn.Max, 76, { lanKey: 'MAX', ...price }),
  averageVolume: column(WatchlistColumn.AverageVolume, 110, { lanKey: 'AVG_VOL_30D', ...millions }),
  dividendYield: column(WatchlistColumn.DividendYield, 66, {
    lanKey: 'DIV_YIELD',
    ...number,
    valueFormatter: format.formatYield,
  }),
  lastQty: column(WatchlistColumn.LastQty, 80, { lanKey: 'LAST_QTY', ...count }),
  high52: column(WatchlistColumn.High52, 90, { lanKey: 'FIFTY_TWO_WK_HIGH', ...price }),
  low52: column(WatchlistColumn.Low52, 90, { lanKey: 'FIFTY_TWO_WK_LOW', ...price }),
  exchange: column(WatchlistColumn.Exchange, 80, { lanKey: 'EXCHANGE', ...text }),
  currency: column(WatchlistColumn.Currency, 70, { lanKey: 'CURRENCY', ...text }),
  isin: column(WatchlistColumn.Isin, 110, { lanKey: 'ISIN', ...text, cellClass: 'sym' }),
};

/**
 * Both sets use these same objects, so altering a column in one alters it in the other. The change
 * column is still reached through columnDefs below, because the constant change above already has
 * that name.
 */
const { checkbox, symbol, symbolDescription, exchange, last, perChange, bid, bidQty, ask, askQty } = columnDefs;
const { currency, isin } = columnDefs;

/**
 * Keeps the order of its arguments, so the order written in a call is the order of the default
 * columns.
 */
const idsOf = (...columns: readonly Column[]): readonly WatchlistColumn[] => columns.map(({ id }) => id);
const quoteColumns = idsOf(
  ...[checkbox, symbol, symbolDescription, last, columnDefs.change, perChange],
  ...[bid, ask, columnDefs.volume, columnDefs.dayRange],
);
/** The customer's own order. */
const ownOrder = {
  sortColumnID: NO_SORT,
  sortOrder: NO_SORT,
  sortColumnIDLazyMode: NO_SORT,
  sortOrderLazyMode: NO_SORT,
};

/** What watchlists can show, and what they show until the user has chosen. */
export const watchlistColumns = {
  classic: { columnDefs, defaultColumns: quoteColumns, definedWLdefaultColumns: quoteColumns, ...ownOrder },
  fixedIncome: {
    columnDefs: {
      ...{ checkbox, symbol, symbolDescription, exchange, last, perChange },
      ...{ bid, bidQty, ask, askQty, currency, isin },
    },
    defaultColumns: idsOf(checkbox, symbol, symbolDescription, last, bid, bidQty, ask, askQty, currency),
    ...ownOrder,
  },
};

/**
 * Being a function declaration it is hoisted, which lets columnDefs call it further up while the
 * module loads. An arrow function in a constant would not be ready there.
 */
function column(id: WatchlistColumn, width: number, description: Omit<GridColumn<StockEntity>, 'id'>): Column {
  // The id doubles as the name of the stock property to show; the checkbox has no such property
  // and gets no field. The description is spread last and wins, which is how the checkbox column
  // replaces its colId with 'checkbox'.
  return { id, colId: id, ...(id !== WatchlistColumn.Checkbox && { field: id }), width, ...description };
}
