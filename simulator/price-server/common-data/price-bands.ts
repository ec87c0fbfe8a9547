import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Bar, Market } from '../../market/market';
import { candleSizeMs } from '../../services/search/candles';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

/** Asks the store for bands. */
export const PRICE_BANDS_TOKEN = 'sr';

const SUPPORT = 0;
const RESISTANCE = 1;
/** Bars over which a price must have held to count. */
const WINDOWS = [20, 60, 150];
/** A level is as wide as this part of its price. */
const WIDTH = 0.004;

/** Prices at which a symbol has turned before: lows below today's price and highs above it. */
export function priceBands(market: Market): MetaHandler {
  return request => {
    const key = request.SYM ?? '';
    const last = market.quote(key)?.lastTradePrice ?? 0;
    if (last <= 0) return nothingFound;
    const bars = barsOf(market, key, request.FRQ ?? '');
    const lows = levels(bars, window => Math.min(...window.map(({ low }) => low))).filter(level => level < last);
    const highs = levels(bars, window => Math.max(...window.map(({ high }) => high))).filter(level => level > last);
    const BANDS = [...lows.map(level => band(SUPPORT, level)), ...highs.map(level => band(RESISTANCE, level))];
    return { STC: PriceAnswerStatus.Good, BANDS };
  };
}

function barsOf(market: Market, key: string, frequency: string): readonly Bar[] {
  const sizeMs = candleSizeMs(frequency);
  return sizeMs === undefined ? market.dayBars(key) : market.candles(key, sizeMs);
}

function levels(bars: readonly Bar[], turn: (window: readonly Bar[]) => number): readonly number[] {
  const windows = WINDOWS.map(length => bars.slice(-length, -1)).filter(window => window.length > 0);
  return [...new Set(windows.map(turn))];
}

function band(type: number, levelValue: number) {
  const reach = (levelValue * WIDTH) / 2;
  const price = (value: number): number => Number(value.toFixed(4));
  return { type, min: price(levelValue - reach), max: price(levelValue + reach), levelValue };
}
