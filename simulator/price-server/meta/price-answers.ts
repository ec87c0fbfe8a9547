import { PriceMessageTypes } from '@protocol/price/message-types';
import type { Market } from '../../market/market';
import type { DelayedQuotes } from '../live/delayed-quotes';
import { splitList } from '../live/feed';
import { accessOf, PUBLICATION_DELAY_MS } from '../live/listener';
import { tradeRecord } from '../live/trade-record';
import type { Clock } from '../../clock/clock';
import { GOOD, MetaHandler, nothingFound } from './meta-handler';

const DAY_MS = 86_400_000;
const USUAL_TRADES = 50;

/** Last traded prices without a subscription. */
export function backlogSnap(market: Market, delayed: DelayedQuotes): MetaHandler {
  return (request, { customer }) => {
    const records = splitList(request.SYM).flatMap(key => {
      const instrument = market.instruments.get(key);
      if (!instrument) return [];
      const { exchangeCode, symbolCode } = instrument;
      const access = accessOf(customer.feedLevels, exchangeCode, market);
      if (access === 'none') return [];
      const quote = access === 'live' ? market.quote(key) : delayed.read(key);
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
    const access = accessOf(customer.feedLevels, exchangeCode, market);
    if (access === 'none') return nothingFound;
    const publicUntil = access === 'live' ? Infinity : clock.now() - PUBLICATION_DELAY_MS;
    const trades = (isMarket ? market.tradesOf(item) : market.trades(item)).filter(({ time }) => time <= publicUntil);
    const size = Math.max(1, request.PGS ?? USUAL_TRADES);
    const end = trades.length - Math.max(0, request.PGI ?? 0) * size;
    const shown = end > 0 ? trades.slice(Math.max(0, end - size), end) : [];
    if (shown.length === 0) return { ...nothingFound, NOR: trades.length };
    const records = shown.map(trade => tradeRecord(trade, market));
    return { STC: GOOD, NOR: trades.length, PGI: request.PGI ?? 0, TNS: records };
  };
}

/** Return of a symbol since the start of a period, in per cent, a value a day. */
export function returnHistory(market: Market): MetaHandler {
  return request => {
    const start = readDay(request.APM?.['SD'], 0);
    const end = readDay(request.APM?.['ED'], Infinity);
    const bars = market.instruments.has(request.SYM ?? '')
      ? market.dayBars(request.SYM ?? '').filter(bar => bar.time >= start && bar.time <= end)
      : [];
    const first = bars[0]?.close;
    if (!first) return nothingFound;
    return {
      HIST: bars.map(bar => ({
        date: Math.floor(bar.time / DAY_MS),
        value: Number(((bar.close / first - 1) * 100).toFixed(2)),
      })),
    };
  };
}

/** The day of a moment "YYYYMMDDHHmmss". */
function readDay(value: unknown, missing: number): number {
  const parts = typeof value === 'string' ? /^(\d{4})(\d\d)(\d\d)/.exec(value) : null;
  return parts ? Date.UTC(Number(parts[1]), Number(parts[2]) - 1, Number(parts[3])) : missing;
}
