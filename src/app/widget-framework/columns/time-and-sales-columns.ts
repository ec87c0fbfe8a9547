/*
 * Describes the columns in which a grid lists single trades and bundles them into three lists, two
 * of which leave some columns out. The pieces number and count hold the classes and the formatter
 * that several columns share by spreading them. Values reach the formatters from the grid, row by
 * row, and the side column also looks up its texts through the grid's context.
 */
import { ValueFormatterParams } from 'ag-grid-community';
import { formatNumber } from '@app/core/formatting/number-text';
import { Translations } from '@app/core/localization/translations';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { GridColumn } from '../grid/grid-column';

type Column = GridColumn<TimeAndSalesEntity>;
type Cell<Value> = ValueFormatterParams<TimeAndSalesEntity, Value>;

const number = { headerClass: 'num', cellClass: 'num' };
const count = { ...number, valueFormatter: ({ value }: Cell<number>) => formatNumber(value, 0) };

const time: Column = {
  field: 'lastTradedTime',
  lanKey: 'TIME',
  width: 76,
  cellClass: 'sym muted',
  // A missing time or exchange is handed on as an empty string.
  valueFormatter: ({ value, data }: Cell<string>) =>
    PriceHelperService.getInstance().formatTimeByExchange(value ?? '', data?.exchangeCode ?? ''),
};
/**
 * cellClass comes after the spread and replaces the one in it, so 'num' has to be named again.
 */
const price: Column = {
  field: 'displayLastTradePrice',
  lanKey: 'PRICE',
  width: 76,
  ...number,
  cellClass: 'num strong',
};
const quantity: Column = { field: 'lastQty', lanKey: 'QUANTITY', width: 80, ...count };
const value: Column = { field: 'turnOver', lanKey: 'VALUE', width: 100, ...count };
const side: Column = {
  field: 'typeString',
  lanKey: 'SIDE',
  width: 64,
  // The grid's context must be set, as the texts are read through it. Without a componentParent or
  // a matching text the raw BUY or SELL is shown, and a trade without a side gives an empty cell.
  valueFormatter: ({ value: way, context }: Cell<'BUY' | 'SELL'>) =>
    way ? ((context as TradesContext).componentParent?.texts[way] ?? way) : '',
  cellClassRules: { 'green-text': ({ value: way }) => way === 'BUY', 'red-text': ({ value: way }) => way === 'SELL' },
};
const splits: Column = { field: 'splits', lanKey: 'SPLITS', width: 60, ...count, cellClass: 'num muted' };

interface TradesContext {
  readonly componentParent?: { readonly texts: Translations };
}

/** The trades of a symbol; spot instruments are not filled from several orders. */
export const timeAndSalesColumns = {
  columnDefs: [time, price, quantity, value, side, splits],
  columnDefsMob: [time, price, quantity, splits],
  columnDefsSpot: [time, price, quantity, value, side],
};
