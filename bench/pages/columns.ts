/** What a frame says of a symbol; numbers that did not change are missing. */
export interface Quote {
  readonly symbolCode: string;
  readonly [field: string]: unknown;
}

export interface Column {
  readonly field: string;
  readonly title: string;
  readonly format: (value: unknown) => string;
}

const wholeNumbers = new Intl.NumberFormat('en');
export const text = (value: unknown) => (typeof value === 'string' ? value : '');
export const price = (value: unknown) => (typeof value === 'number' ? value.toFixed(2) : '');
export const quantity = (value: unknown) => (typeof value === 'number' ? wholeNumbers.format(value) : '');

export const COLUMNS: readonly Column[] = [
  { field: 'symbolCode', title: 'Symbol', format: text },
  { field: 'lastTradePrice', title: 'Last', format: price },
  { field: 'lastQty', title: 'Last qty', format: quantity },
  { field: 'change', title: 'Change', format: price },
  { field: 'perChange', title: '% change', format: price },
  { field: 'bestBidPrice', title: 'Bid', format: price },
  { field: 'bestBidQty', title: 'Bid qty', format: quantity },
  { field: 'bestAskPrice', title: 'Ask', format: price },
  { field: 'bestAskQty', title: 'Ask qty', format: quantity },
  { field: 'volume', title: 'Volume', format: quantity },
  { field: 'trades', title: 'Trades', format: quantity },
];

export const ROW_HEIGHT = 25;
