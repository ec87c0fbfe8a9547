import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { Bar } from './bars';

const DAY = 'YYYYMMDD';

/** What the quote makes of today's candle; nothing before the first trades have drawn one. */
export function barOfToday(stock: StockEntity, nowMs: number): Bar | undefined {
  const { openPrice, highPrice, lowPrice, updatedLastTradePrice, volume, lastTradedDate } = stock;
  const isDrawn = openPrice > 0 && highPrice > lowPrice && updatedLastTradePrice > 0;
  if (!isDrawn || lastTradedDate !== writeDate(nowMs, DAY)) return undefined;
  return {
    timestamp: readDate(lastTradedDate, DAY),
    open: openPrice,
    high: highPrice,
    low: lowPrice,
    close: updatedLastTradePrice,
    volume,
  };
}
