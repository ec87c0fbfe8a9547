/*
 * Describes the columns that watchlists can show and arranges them into a table for quotes and one
 * for bonds, each with its defaults. The raw descriptions run through withIds once, when the
 * module loads, and both tables and default lists are picked from the result. Bond terms are not
 * part of a quote, so their columns look them up in WatchedBonds for each cell. columnTableOf is
 * the way in for code that has a list.
 */
import { ValueGetterParams } from 'ag-grid-community';
import { NO_SORT, WatchlistColumn } from '@app/constants/watchlists';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { WatchedBonds } from '@app/stores/store-lists/watched-bonds';
import { markDelayed } from '@app/widget-framework/cells/symbols/delayed-symbol-cell.component';
import { serviceOf } from '@app/widget-framework/texts/cell-texts';
import * as columns from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { OfferedList } from '../lists/offered-list';
import { webWatchlistTypes } from './view-modes';

/**
 * The id is required here, since the default lists and the customer's kept columns refer to
 * columns by it.
 */
type Column = GridColumn<StockEntity> & { readonly id: WatchlistColumn };

const { change, changeInPercent, count, millions, percent, price, text } = columns;
const Field = WatchlistColumn;
const isUnsetAtZero = true;
const strong = 'num strong';

/**
 * satisfies checks the entries but keeps their literal names, from which withIds infers Name.
 * Annotated as a Record of string, the names taken out below would no longer be known to the
 * compiler.
 */
const described = {
  checkbox: { colId: Field.Checkbox, width: 34, sortable: false, menuTabs: [], hide: true },
  symbol: columns.symbol(Field.Symbol, 'SYMBOL', { width: 92, cellRendererSelector: markDelayed }),
  symbolDescription: text(Field.SymbolDescription, 'COMPANY', {
    width: 126,
    minWidth: 90,
    cellClass: 'muted',
    tooltipField: 'longDesc',
    fitsFrom: 530,
  }),
  last: price(Field.Last, 'LAST', { width: 66, cellClass: strong, cellRenderer: 'price' }),
  change: change(Field.Change, 'CHANGE', { width: 60 }),
  perChange: changeInPercent(Field.PerChange, 'CHG_PER', { width: 66 }),
  bid: price(Field.Bid, 'BID', { width: 60 }),
  ask: price(Field.Ask, 'ASK', { width: 60 }),
  volume: count(Field.Volume, 'VOLUME', { isUnsetAtZero, width: 84, cellClass: 'num muted', fitsFrom: 614 }),
  dayRange: {
    field: Field.DayRange,
    lanKey: 'DAY_RANGE',
    width: 98,
    cellRenderer: 'range',
    fitsFrom: 712,
    // without a range there is no place in it, so that a price at the low of the day counts as a change
    valueGetter: ({ data }) => (data && data.highPrice > data.lowPrice ? data.dayRangePercentage : undefined),
  },
  bidQty: count(Field.BidQty, 'BID_QTY', { isUnsetAtZero, width: 80 }),
  askQty: count(Field.AskQty, 'ASK_QTY', { isUnsetAtZero, width: 80 }),
  open: price(Field.Open, 'OPEN', { width: 66 }),
  previousClose: price(Field.PreviousClose, 'PREV_CLOSE', { width: 70 }),
  high: price(Field.High, 'HIGH', { width: 66 }),
  low: price(Field.Low, 'LOW', { width: 66 }),
  vwap: price(Field.Vwap, 'VWAP', { width: 66 }),
  trades: count(Field.Trades, 'TRADES', { isUnsetAtZero, width: 66 }),
  turnover: millions(Field.Turnover, 'TURNOVER', { isUnsetAtZero, width: 84 }),
  min: price(Field.Min, 'MIN', { width: 76 }),
  max: price(Field.Max, 'MAX', { width: 76 }),
  averageVolume: millions(Field.AverageVolume, 'AVG_VOL_30D', { isUnsetAtZero, width: 110 }),
  dividendYield: percent(Field.DividendYield, 'DIV_YIELD', { width: 66 }),
  lastQty: count(Field.LastQty, 'LAST_QTY', { isUnsetAtZero, width: 80 }),
  high52: price(Field.High52, 'FIFTY_TWO_WK_HIGH', { width: 90 }),
  low52: price(Field.Low52, 'FIFTY_TWO_WK_LOW', { width: 90 }),
  exchange: text(Field.Exchange, 'EXCHANGE', { width: 80 }),
  currency: text(Field.Currency, 'CURRENCY', { width: 70 }),
  isin: text(Field.Isin, 'ISIN', { width: 110, cellClass: 'sym' }),
  ytm: termColumn(percent('ytm', 'YIELD', { width: 80 })),
  coupon: termColumn(percent('couponRate', 'COUPON', { width: 70 })),
  maturity: termColumn(columns.date('maturity', 'MATURITY', { width: 90, headerClass: 'num', cellClass: 'num' })),
} satisfies Readonly<Record<string, GridColumn<StockEntity>>>;
/**
 * withIds and termColumn stand at the end but are hoisted function declarations, so they can run
 * here while the module loads.
 */
const columnDefs = withIds(described);

/**
 * The name change already belongs to the column factory above, so that column is reached through
 * columnDefs.
 */
const { checkbox, symbol, symbolDescription, exchange, last, perChange, bid, bidQty, ask, askQty } = columnDefs;
const { currency, isin } = columnDefs;
/**
 * The rest takes every column but the three bond terms. A column added to the descriptions is
 * therefore offered for quotes at once, but for bonds only when it is named in their table.
 */
const { ytm, coupon, maturity, ...quoteDefs } = columnDefs;

/**
 * The order of the arguments is the order in which the columns are shown.
 */
const idsOf = (...shown: readonly Column[]): readonly WatchlistColumn[] => shown.map(({ id }) => id);
/**
 * The fitsFrom values follow the widths: symbol to ask, with the name but not the hidden checkbox,
 * add up to 530, where the name fits. Volume adds 84 and needs 614, dayRange adds 98 and needs
 * 712. Whoever changes a width here shifts these sums.
 */
const quoteColumns = idsOf(
  ...[checkbox, symbol, symbolDescription, last, columnDefs.change, perChange],
  ...[bid, ask, columnDefs.volume, columnDefs.dayRange],
);
/**
 * The bond table sets later limits for its last columns: askQty needs 840, which is 760 for bidQty
 * plus its own 80, and currency 910, another 70 more.
 */
const bondColumns = idsOf(
  ...[checkbox, symbol, symbolDescription, last, ytm, coupon, maturity],
  ...[bid, bidQty, ask, askQty, currency],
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
  classic: {
    columnDefs: quoteDefs,
    defaultColumns: quoteColumns,
    definedWLdefaultColumns: quoteColumns,
    ...ownOrder,
    webWatchlistTypes,
  },
  fixedIncome: {
    columnDefs: {
      checkbox,
      symbol,
      symbolDescription,
      exchange,
      last,
      perChange,
      ytm,
      coupon,
      maturity,
      bid,
      ask,
      isin,
      bidQty: { ...bidQty, fitsFrom: 760 },
      askQty: { ...askQty, fitsFrom: 840 },
      currency: { ...currency, fitsFrom: 910 },
    },
    defaultColumns: bondColumns,
    definedWLdefaultColumns: bondColumns,
    ...ownOrder,
    webWatchlistTypes,
  },
};

/** The columns that a list can show. */
export function columnTableOf({ isForBonds }: Pick<OfferedList, 'isForBonds'>) {
  return isForBonds ? watchlistColumns.fixedIncome : watchlistColumns.classic;
}

/** Quotes don't have the terms of bonds. */
function termColumn(column: GridColumn<StoreWatchListEntity>): GridColumn<StockEntity> {
  // The field stays on the column although quotes lack it: withIds takes the id from it, and the
  // getter uses it to pick the term.
  const { field } = column;
  const valueGetter = (cell: ValueGetterParams<StockEntity>): unknown => {
    // A row without data, a missing service or a bond without known terms gives undefined instead
    // of an error.
    const bond = cell.data && serviceOf(cell, WatchedBonds)?.termsOf(cell.data.exgStock);
    return bond?.[field as 'ytm' | 'couponRate' | 'maturity'];
  };
  // The getter comes after the spread so that it replaces one the column may have. The casts
  // bridge two row types that the compiler won't convert directly.
  return { ...(column as GridColumn<never>), valueGetter } as GridColumn<StockEntity>;
}

/** The fields name the columns in the customer's settings. */
function withIds<Name extends string>(
  described: Readonly<Record<Name, GridColumn<StockEntity>>>,
): Record<Name, Column> {
  const entries = Object.entries<GridColumn<StockEntity>>(described).map(([name, column]) => {
    // The checkbox has no field and takes its colId.
    const id = column.field ?? column.colId;
    // The column is spread last, so an id or colId of its own wins over the derived one.
    return [name, { id, colId: id, ...column }];
  });
  // Object.fromEntries forgets the literal names; the cast restores them, which holds because each
  // entry keeps its name.
  return Object.fromEntries(entries) as Record<Name, Column>;
}
