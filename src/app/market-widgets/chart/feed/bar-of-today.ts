import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownDate } from '@app/stores/market-data/quotes/unset-values';
import { Bar } from './bars';

const DAY = 'YYYYMMDD';

/** What the quote makes of today's candle; nothing before the first trades have drawn one. */
export function barOfToday(stock: StockEntity, nowMs: number): Bar | undefined {
  const { openPrice, highPrice, lowPrice, updatedLastTradePrice, volume, lastTradedDate, marketDate } = stock;
  const isDrawn = openPrice > 0 && highPrice > lowPrice && updatedLastTradePrice > 0;
  // At its exchange it may be tomorrow already, or still yesterday.
  const today = isKnownDate(marketDate) ? marketDate : writeDate(nowMs, DAY);
  if (!isDrawn || lastTradedDate !== today) return undefined;
  return {
    timestamp: readDate(lastTradedDate, DAY),
    open: openPrice,
    high: highPrice,
    low: lowPrice,
    close: updatedLastTradePrice,
    volume,
  };
}
