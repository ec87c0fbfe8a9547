import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Market } from '../../market/market';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

const SHORT_DAYS = 10;
const LONG_DAYS = 30;
/** What is invested each time, and what each buy and sell costs. */
const STAKE = 1000;
const FEE = 1;

/** How a customer would have done who held a symbol only while its short average stood above the long one. */
export function tradingStrategies(market: Market): MetaHandler {
  return request => {
    const key = request.SYM ?? '';
    const closes = market.instruments.has(key) ? market.dayBars(key).map(({ close }) => close) : [];
    if (closes.length <= LONG_DAYS) return nothingFound;
    const returns = tradesOf(closes);
    const gross = returns.reduce((sum, each) => sum + each, 0);
    const commission = returns.length * 2 * FEE;
    const result = {
      trades: returns.length,
      wins: returns.filter(each => each > 0).length,
      losses: returns.filter(each => each <= 0).length,
      commission,
      grossPercentage: percentage(gross),
      netPercentage: percentage(gross - commission / STAKE),
    };
    return { STC: PriceAnswerStatus.Good, TRADE_STRATEGY_RESULTS: [result], TRADE_STRATEGY_CHARTS: [] };
  };
}

/** The return of each time that the symbol was held, as a fraction; the last one may not be over. */
function tradesOf(closes: readonly number[]): readonly number[] {
  const returns: number[] = [];
  let bought: number | undefined;
  for (let day = LONG_DAYS; day < closes.length; day++) {
    const close = closes[day] ?? 0;
    const isUp = average(closes, day, SHORT_DAYS) > average(closes, day, LONG_DAYS);
    if (isUp) bought ??= close;
    if (bought === undefined || (isUp && day < closes.length - 1)) continue;
    returns.push(close / bought - 1);
    bought = undefined;
  }
  return returns;
}

function average(closes: readonly number[], day: number, length: number): number {
  return closes.slice(day - length + 1, day + 1).reduce((sum, close) => sum + close, 0) / length;
}

function percentage(fraction: number): number {
  return Number((fraction * 100).toFixed(2));
}
