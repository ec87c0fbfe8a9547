/*
 * Answers questions about past prices from what the market holds: last prices by symbol, pages of
 * today's trades and a return curve from day bars. Each factory binds its sources once and returns
 * a handler that reads them afresh for each request. Snapshots and trades depend on the customer's
 * feed levels, so two customers can get different answers to the same request; the return history
 * is the same for both. With no record left to show, the handlers fall back on `nothingFound`.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKey } from '@protocol/price/symbol-key';
import type { Market } from '../../market/market';
import type { CustomerQuotes } from '../live/customer-quotes';
import { splitList } from '../live/feed';
import { accessOf, PUBLICATION_DELAY_MS } from '../live/listener';
import { tradeRecord } from '../live/trade-record';
import type { Clock } from '../../clock/clock';
import { readPeriod } from '../wire-time';
import { MetaHandler, nothingFound, pageIndexOf, pageSizeOf } from './meta-handler';

const DAY_MS = 86_400_000;
const USUAL_TRADES = 50;

/** Last traded prices without a subscription. */
export function backlogSnap(quotes: CustomerQuotes): MetaHandler {
  return (request, { customer }) => {
    const records = splitList(request.SYM).flatMap(key => {
      // A key without a quote for this customer drops out silently, and the others are still
      // answered.
      const quote = quotes.read(customer.feedLevels, key);
      const [exchangeCode, symbolCode] = readSymbolKey(key) ?? [];
      return quote ? [{ exchangeCode, symbolCode, lastTradePrice: quote.lastTradePrice }] : [];
    });
    return records.length > 0 ? { SNAP: records } : nothingFound;
  };
}

/** Earlier trades of today: page 0 holds the newest, each page is oldest first like the live list. */
export function earlierTrades(clock: Clock, market: Market): MetaHandler {
  return (request, { customer }) => {
    const isMarket = request.MT === PriceMessageTypes.TimeAndSalesFullMarket;
    const item = (isMarket ? request.EXG : request.SYM) ?? '';
    const exchangeCode = isMarket ? item : (market.instruments.get(item)?.exchangeCode ?? '');
    const access = accessOf(customer.feedLevels, exchangeCode);
    if (access === 'none') return nothingFound;
    const publicUntil = access === 'live' ? Infinity : clock.now() - PUBLICATION_DELAY_MS;
    // Filtered before paging, so `NOR` and the page borders count only trades that this customer
    // may see.
    const trades = (isMarket ? market.tradesOf(item) : market.trades(item)).filter(({ time }) => time <= publicUntil);
    const size = pageSizeOf(request, USUAL_TRADES);
    const page = pageIndexOf(request);
    // Pages are counted back from the newest trade: 120 trades in pages of 50 give 70 to 120, then
    // 20 to 70, then 0 to 20.
    const end = trades.length - page * size;
    // Page 3 of that example would end at -30, which `slice` would count from the back and so
    // return wrong trades.
    const shown = end > 0 ? trades.slice(Math.max(0, end - size), end) : [];
    if (shown.length === 0) return { ...nothingFound, NOR: trades.length };
    const records = shown.map(trade => tradeRecord(trade, market));
    return { STC: PriceAnswerStatus.Good, NOR: trades.length, PGI: page, TNS: records };
  };
}

/** Return of a symbol since the start of a period, in per cent, a value a day. */
export function returnHistory(market: Market): MetaHandler {
  return request => {
    const key = request.SYM ?? '';
    const isInPeriod = readPeriod(request.APM);
    const bars = market.instruments.has(key) ? market.dayBars(key).filter(bar => isInPeriod(bar.time)) : [];
    const first = bars[0]?.close;
    // Covers a period without bars and a first close of 0, by which nothing can be divided.
    if (!first) return nothingFound;
    // Closes of 50, 51 and 49 give 0, 2 and -2; `date` is a number of whole days.
    return {
      HIST: bars.map(bar => ({
        date: Math.floor(bar.time / DAY_MS),
        value: Number(((bar.close / first - 1) * 100).toFixed(2)),
      })),
    };
  };
}
