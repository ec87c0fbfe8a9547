/*
 * Defines the columns for both trade widgets from one set of shared definitions, so that a price
 * or a time looks the same in each. The sets differ in which columns they take and in what they
 * override by spreading a definition into a new object.
 */
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { count, quantity as quantityColumn, side, symbol, text, time } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

type Column = GridColumn<TimeAndSalesEntity>;

/**
 * Both widgets find this column by its key TIME and put the time zone into its header, so the key
 * must not change alone.
 */
const at: Column = time('lastTradedTime', 'TIME', { width: 88, cellClass: 'sym muted' });
const price: Column = text('displayLastTradePrice', 'PRICE', {
  width: 68,
  headerClass: 'num',
  cellClass: 'num strong',
});
const quantity: Column = quantityColumn('lastQty', 'QUANTITY', { width: 72 });
const value: Column = count('turnOver', 'VALUE', { width: 84 });
const way: Column = side('typeString', 'SIDE', { width: 56 });
/**
 * Only the desktop set adds a fitsFrom to it, on a copy.
 */
const splits: Column = count('splits', 'SPLITS', { width: 56, cellClass: 'num muted' });

/** The trades of a symbol; spot instruments are not filled from several orders. */
export const timeAndSalesColumns = {
  columnDefs: [at, price, quantity, value, way, { ...splits, fitsFrom: 420 }],
  columnDefsMob: [at, price, quantity, splits],
  columnDefsSpot: [at, price, quantity, value, way],
};

/** The trades of many symbols. */
export const fullMarketColumns: readonly Column[] = [
  at,
  symbol('symbolCode', 'SYMBOL', { width: 96, valueFormatter: nameOf }),
  price,
  quantity,
  { ...value, fitsFrom: 480 },
  way,
];

/**
 * Falls back to the code of the symbol when the store cannot be reached from the cell or the name
 * is empty.
 */
function nameOf({ data, ...cell }: Cell): string {
  const { exchangeCode, symbolCode } = data as TimeAndSalesEntity;
  return symbolName(serviceOf(cell, ExchangeDataStore)?.getOrAddStock([exchangeCode, symbolCode])) || symbolCode;
}
