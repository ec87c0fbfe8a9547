import { wireTime } from '../../accounts/times';
import type { Clock } from '../../clock/clock';
import type { SymbolKey } from '../../market/instrument';
import type { Bar, Market, Quote } from '../../market/market';
import { readMoment } from '../wire-time';
import { DelayLine } from './delay-line';
import { PUBLICATION_DELAY_MS } from './listener';
import { rounded } from '../../market/rounded';

const MINUTE_MS = 60_000;

/**
 * Quotes as they stood a quarter of an hour ago. A symbol is recorded from its first reader on; what was before comes
 * from its minute bars, so that nothing is kept for symbols that nobody reads late.
 */
export class DelayedQuotes {
  private readonly lines = new Map<SymbolKey, DelayLine<Quote>>();

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {
    market.on('quote', ({ key, quote, changed }) => {
      const line = this.lines.get(key);
      if (!line) return;
      line.record(clock.now(), quote, changed);
      // Also when nobody reads it any more: what is public need not be kept.
      line.advance(clock.now() - PUBLICATION_DELAY_MS);
    });
  }

  read(key: SymbolKey): Readonly<Quote> | undefined {
    const line = this.line(key);
    line?.advance(this.clock.now() - PUBLICATION_DELAY_MS);
    return line?.shown;
  }

  /** The fields that became public since the last call. */
  takeChanges(key: SymbolKey): readonly (keyof Quote)[] {
    return this.lines.get(key)?.takeChanges() ?? [];
  }

  private line(key: SymbolKey): DelayLine<Quote> | undefined {
    const known = this.lines.get(key);
    const quote = known ? undefined : this.market.quote(key);
    if (!quote) return known;
    const line = lineFromBars(quote, this.market.minuteBars(key), this.clock.now());
    this.lines.set(key, line);
    return line;
  }
}

function lineFromBars(quote: Readonly<Quote>, bars: readonly Bar[], now: number): DelayLine<Quote> {
  const dayStart = readMoment(quote.lastTradedDate) ?? 0;
  const today = bars.filter(bar => bar.time >= dayStart);
  const isPublic = (bar: Bar) => bar.time + MINUTE_MS <= now - PUBLICATION_DELAY_MS;
  const known = today.filter(isPublic);
  const late = today.slice(known.length);
  if (late.length === 0) return new DelayLine({ ...quote });
  const shown = { ...quote, ...figuresAfter(quote, known) };
  const steps = late.slice(0, -1).map((bar, index) => ({
    time: bar.time + MINUTE_MS,
    values: figuresAfter(quote, today.slice(0, known.length + index + 1)),
  }));
  return new DelayLine(shown, [...steps, { time: now, values: { ...quote } }]);
}

/** Nobody has recorded the book: its best prices stood as far from the last trade as they do now. */
function bestPricesAround(last: number, quote: Readonly<Quote>): Partial<Quote> {
  const moved = (price: number) => (price > 0 ? rounded(price - quote.lastTradePrice + last, 6) : price);
  return { bestBidPrice: moved(quote.bestBidPrice), bestAskPrice: moved(quote.bestAskPrice) };
}

function untraded(quote: Readonly<Quote>): Partial<Quote> {
  const last = quote.previousClosePrice;
  return {
    ...bestPricesAround(last, quote),
    lastTradePrice: last,
    change: 0,
    perChange: 0,
    highPrice: last,
    lowPrice: last,
    volume: 0,
    turnover: 0,
    trades: 0,
  };
}

/** What a quote showed when the last of these bars was complete. */
function figuresAfter(quote: Readonly<Quote>, bars: readonly Bar[]): Partial<Quote> {
  const last = bars.at(-1);
  if (!last) return untraded(quote);
  const volume = bars.reduce((sum, bar) => sum + bar.volume, 0);
  const share = quote.volume > 0 ? Math.min(1, volume / quote.volume) : 0;
  const change = last.close - quote.previousClosePrice;
  return {
    ...bestPricesAround(last.close, quote),
    lastTradePrice: last.close,
    updatedLastTradePrice: last.close,
    lastTradedTime: wireTime(last.time).slice(8),
    change: rounded(change, 6),
    perChange: quote.previousClosePrice ? rounded((change / quote.previousClosePrice) * 100, 2) : 0,
    highPrice: Math.max(...bars.map(bar => bar.high)),
    lowPrice: Math.min(...bars.map(bar => bar.low)),
    volume,
    turnover: Math.round(quote.turnover * share),
    trades: Math.round(quote.trades * share),
  };
}
