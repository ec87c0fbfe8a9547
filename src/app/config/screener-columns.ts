import { ScreenerResultField } from '@protocol/codes/research';

export interface ScreenerColumn {
  readonly field: ScreenerResultField;
  /** Translation key of its title. */
  readonly lanKey: string;
  /** The order in which it sorts when nobody has chosen one. */
  readonly sortOrder: 'ASC' | 'DES';
}

const column = (field: ScreenerResultField, lanKey: string, sortOrder: 'ASC' | 'DES' = 'DES'): ScreenerColumn => ({
  field,
  lanKey,
  sortOrder,
});

/** What the screener's results can show besides the figures that its rules ask about. */
export const screenerColumns: readonly ScreenerColumn[] = [
  column(ScreenerResultField.symbol, 'SYMBOL', 'ASC'),
  column(ScreenerResultField.exchange, 'EXCHANGE', 'ASC'),
  column(ScreenerResultField.symbolDes, 'COMPANY', 'ASC'),
  column(ScreenerResultField.lastTradedPrice, 'LAST'),
  column(ScreenerResultField.change, 'CHANGE'),
  column(ScreenerResultField.pctChange, 'CHG_PER'),
  column(ScreenerResultField.volume, 'VOLUME'),
  column(ScreenerResultField.marketCap, 'MARKET_CAP'),
  column(ScreenerResultField.wk52High, 'FIFTY_TWO_WK_HIGH'),
  column(ScreenerResultField.wk52Low, 'FIFTY_TWO_WK_LOW'),
  column(ScreenerResultField.sector, 'SECTOR', 'ASC'),
  column(ScreenerResultField.country, 'COUNTRY', 'ASC'),
  column(ScreenerResultField.currency, 'CURRENCY', 'ASC'),
];
