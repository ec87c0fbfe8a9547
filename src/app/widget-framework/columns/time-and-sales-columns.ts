import { TimeAndSalesEntity } from '@app/stores/market-data/trades/time-and-sales-entity';
import { GridColumn } from '../grid/grid-column';

type Column = GridColumn<TimeAndSalesEntity>;

const WHOLE = { type: 'numberFormatter', cellRendererParams: { decimalPlaces: 0 } };

const time: Column = { field: 'lastTradedTime', lanKey: 'TIME', width: 76, cellClass: 'num' };
const price: Column = { field: 'lastTradePrice', lanKey: 'PRICE', width: 76, type: 'numberFormatter' };
const quantity: Column = { field: 'lastQty', lanKey: 'QUANTITY', width: 80, ...WHOLE };
const splits: Column = { field: 'splits', lanKey: 'SPLITS', width: 64, ...WHOLE };
const value: Column = { field: 'turnOver', lanKey: 'VALUE', width: 100, ...WHOLE };
const side: Column = {
  field: 'typeString',
  lanKey: 'SIDE',
  width: 64,
  cellClassRules: { 'green-text': ({ value: way }) => way === 'BUY', 'red-text': ({ value: way }) => way === 'SELL' },
};

/** The trades of a symbol; spot instruments are not filled from several orders. */
export const timeAndSalesColumns = {
  columnDefs: [time, price, quantity, value, splits, side],
  columnDefsMob: [time, price, quantity, splits],
  columnDefsSpot: [time, price, quantity, value, side],
};
