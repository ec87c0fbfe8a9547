import { ScreenerResultField } from '@protocol/codes/research';

const { symbol, exchange, symbolDes, lastTradedPrice, change, pctChange } = ScreenerResultField;
const { volume, marketCap, wk52High, wk52Low, country, currency } = ScreenerResultField;

/** Columns of the screener's results. Selectable ones fill up the row, in this order, until it has its maximum. */
export const screenerSettings = {
  screenerPageSize: 50,
  maxWebColumns: 12,
  maxMobileColumns: 7,
  fixedColumns: [symbol, exchange, symbolDes, lastTradedPrice, change, pctChange],
  MobileFixedColumns: [symbol, exchange, symbolDes, lastTradedPrice, pctChange],
  selectableColumns: [marketCap, volume, wk52High, wk52Low, country, currency],
  mobileSortColumns: [marketCap, volume],
} as const;
