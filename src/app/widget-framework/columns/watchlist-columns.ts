import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { GridColumn } from '../grid/grid-column';

/** Stored in the user's watchlists, so a number never changes its meaning. */
export enum WatchlistColumn {
  Checkbox = 1,
  Symbol = 2,
  SymbolDescription = 3,
  Exchange = 4,
  Last = 5,
  Change = 6,
  PerChange = 7,
  LastQty = 8,
  Bid = 9,
  BidQty = 10,
  Ask = 11,
  AskQty = 12,
  Open = 13,
  High = 14,
  Low = 15,
  PreviousClose = 16,
  Volume = 17,
  Turnover = 18,
  Trades = 19,
  Vwap = 20,
  High52 = 21,
  Low52 = 22,
  Currency = 23,
  Isin = 24,
}

type Column = GridColumn<StockEntity> & { readonly id: WatchlistColumn };

const PRICE = 'numberFormatter';
const MOVE = 'numberFormatterWithcustomTextColors';
const WHOLE = { type: PRICE, cellRendererParams: { decimalPlaces: 0 } };
const TWO_DECIMALS = { cellRendererParams: { decimalPlaces: 2 } };

const columnDefs = {
  checkbox: { id: WatchlistColumn.Checkbox, colId: 'checkbox', width: 34, sortable: false, menuTabs: [], hide: true },
  symbol: { id: WatchlistColumn.Symbol, field: 'dispCode', lanKey: 'SYMBOL', width: 80, cellClass: 'strong sym' },
  symbolDescription: { id: WatchlistColumn.SymbolDescription, field: 'shortDesc', lanKey: 'COMPANY', width: 150 },
  exchange: { id: WatchlistColumn.Exchange, field: 'exchangeisplayCode', lanKey: 'EXCHANGE', width: 80 },
  last: { id: WatchlistColumn.Last, field: 'updatedLastTradePrice', lanKey: 'LAST', width: 76, type: PRICE },
  change: { id: WatchlistColumn.Change, field: 'change', lanKey: 'CHANGE', width: 72, type: MOVE },
  perChange: {
    id: WatchlistColumn.PerChange,
    field: 'perChange',
    lanKey: 'CHG_PER',
    width: 76,
    type: MOVE,
    ...TWO_DECIMALS,
  },
  lastQty: { id: WatchlistColumn.LastQty, field: 'lastQty', lanKey: 'LAST_QTY', width: 80, ...WHOLE },
  bid: { id: WatchlistColumn.Bid, field: 'bestBidPrice', lanKey: 'BID', width: 76, type: PRICE },
  bidQty: { id: WatchlistColumn.BidQty, field: 'bestBidQty', lanKey: 'BID_QTY', width: 80, ...WHOLE },
  ask: { id: WatchlistColumn.Ask, field: 'bestAskPrice', lanKey: 'ASK', width: 76, type: PRICE },
  askQty: { id: WatchlistColumn.AskQty, field: 'bestAskQty', lanKey: 'ASK_QTY', width: 80, ...WHOLE },
  open: { id: WatchlistColumn.Open, field: 'openPrice', lanKey: 'OPEN_PRICE', width: 76, type: PRICE },
  high: { id: WatchlistColumn.High, field: 'highPrice', lanKey: 'HIGH', width: 76, type: PRICE },
  low: { id: WatchlistColumn.Low, field: 'lowPrice', lanKey: 'LOW', width: 76, type: PRICE },
  previousClose: {
    id: WatchlistColumn.PreviousClose,
    field: 'previousClosePrice',
    lanKey: 'PREVIOUS_CLOSE',
    width: 90,
    type: PRICE,
  },
  volume: { id: WatchlistColumn.Volume, field: 'volume', lanKey: 'VOLUME', width: 100, ...WHOLE },
  turnover: { id: WatchlistColumn.Turnover, field: 'turnover', lanKey: 'TURNOVER', width: 120, ...WHOLE },
  trades: { id: WatchlistColumn.Trades, field: 'trades', lanKey: 'TRADES', width: 76, ...WHOLE },
  vwap: { id: WatchlistColumn.Vwap, field: 'vwap', lanKey: 'VWAP', width: 76, type: PRICE },
  high52: { id: WatchlistColumn.High52, field: 'high52', lanKey: 'FIFTY_TWO_WK_HIGH', width: 90, type: PRICE },
  low52: { id: WatchlistColumn.Low52, field: 'low52', lanKey: 'FIFTY_TWO_WK_LOW', width: 90, type: PRICE },
  currency: { id: WatchlistColumn.Currency, field: 'displayCurrency', lanKey: 'CURRENCY', width: 76 },
  isin: { id: WatchlistColumn.Isin, field: 'isin', lanKey: 'ISIN', width: 110, cellClass: 'sym' },
} as const satisfies Readonly<Record<string, Column>>;

const { checkbox, symbol, symbolDescription, exchange, last, perChange, bid, bidQty, ask, askQty, volume } = columnDefs;
const { currency, isin } = columnDefs;

const idsOf = (...columns: readonly Column[]) => columns.map(({ id }) => id);

/** What watchlists can show, and what they show until the user has chosen. */
export const watchlistColumns = {
  classic: {
    columnDefs,
    defaultColumns: idsOf(checkbox, symbol, symbolDescription, last, columnDefs.change, perChange, bid, ask, volume),
    definedWLdefaultColumns: idsOf(checkbox, symbol, symbolDescription, last, columnDefs.change, perChange, volume),
    sortColumnID: 'symbol',
    sortOrder: 'asc',
    sortColumnIDLazyMode: 'symbol',
    sortOrderLazyMode: 'asc',
  },
  fixedIncome: {
    columnDefs: {
      checkbox,
      symbol,
      symbolDescription,
      exchange,
      last,
      perChange,
      bid,
      bidQty,
      ask,
      askQty,
      currency,
      isin,
    },
    defaultColumns: idsOf(checkbox, symbol, symbolDescription, last, bid, bidQty, ask, askQty, currency),
    sortColumnID: 'symbol',
    sortOrder: 'asc',
    sortColumnIDLazyMode: 'symbol',
    sortOrderLazyMode: 'asc',
  },
};
