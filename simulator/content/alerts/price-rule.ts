/*
 * Turns the JSON settings of a price alert into a rule that can be tested on a quote. Reading the
 * rule looks up its figure, limit, period and lifetime once; on a trade the watcher asks for the
 * figure, passing a function that builds the candle, and then tests the value. Figures that need
 * no candle never call that function.
 */
import { AlertExpiry, AlertOperator, AlertPeriod, AlertPriceField } from '@protocol/codes/alerts';
import { parseRecord } from '@protocol/json';
import type { Bar, Quote } from '../../market/market';
import { Alert } from './alert';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;

const periods: Readonly<Record<string, number>> = {
  [AlertPeriod.OneMinute]: MINUTE_MS,
  [AlertPeriod.FiveMinutes]: 5 * MINUTE_MS,
  [AlertPeriod.TenMinutes]: 10 * MINUTE_MS,
  [AlertPeriod.FifteenMinutes]: 15 * MINUTE_MS,
  [AlertPeriod.ThirtyMinutes]: 30 * MINUTE_MS,
  [AlertPeriod.OneHour]: 60 * MINUTE_MS,
  [AlertPeriod.Daily]: DAY_MS,
};

const lifetimes: Readonly<Record<string, number>> = {
  [AlertExpiry.OneWeek]: 7 * DAY_MS,
  [AlertExpiry.TwoWeeks]: 14 * DAY_MS,
  [AlertExpiry.OneMonth]: 30 * DAY_MS,
  [AlertExpiry.TwoMonths]: 60 * DAY_MS,
};

/** The candle is only made for the figures that need it. */
type Figure = (quote: Readonly<Quote>, candle: () => Bar | undefined) => number;

/** Within a day the figures of a candle count; on a daily rule there is none, and the day's own figures do. */
const figures: Readonly<Record<string, Figure>> = {
  [AlertPriceField.Last]: quote => quote.lastTradePrice,
  [AlertPriceField.Change]: quote => quote.change,
  [AlertPriceField.PercentChange]: quote => quote.perChange,
  [AlertPriceField.Vwap]: quote => quote.vwap,
  // From here on the candle comes first. Without one, because the rule is daily or no bar lies in
  // the period, the quote's own figure is used.
  [AlertPriceField.Open]: (quote, candle) => candle()?.open ?? quote.openPrice,
  [AlertPriceField.High]: (quote, candle) => candle()?.high ?? quote.highPrice,
  [AlertPriceField.Low]: (quote, candle) => candle()?.low ?? quote.lowPrice,
  [AlertPriceField.Close]: (quote, candle) => candle()?.close ?? quote.lastTradePrice,
  [AlertPriceField.Volume]: (quote, candle) => candle()?.volume ?? quote.volume,
};

export interface PriceRule {
  readonly figure: Figure;
  readonly isMet: (value: number) => boolean;
  readonly periodMs: number;
  readonly expiresAt: number;
  readonly isRecurring: boolean;
}

/** The rule in an alert's settings; undefined when they name no known field, operator or number. */
export function readPriceRule({ values, created }: Pick<Alert, 'values' | 'created'>): PriceRule | undefined {
  const settings = parseRecord(values) ?? {};
  const figure = lookUp(figures, settings['field']);
  // `Number(null)` would be 0, a valid limit; NaN makes a missing or null value fail the check
  // below. Numbers sent as text are accepted.
  const limit = Number(settings['value'] ?? NaN);
  const operator = settings['operator'];
  // The limit itself counts for greater but not for less: at a limit of 100, a price of 100 meets
  // only the first.
  const isGreater = operator === AlertOperator.GreaterThan;
  if (!figure || !Number.isFinite(limit) || !(isGreater || operator === AlertOperator.LessThan)) return undefined;
  // An unknown period falls back to one minute, and an unknown expiry to a rule that never
  // expires.
  return {
    figure,
    isMet: isGreater ? value => value >= limit : value => value < limit,
    periodMs: lookUp(periods, settings['period']) ?? MINUTE_MS,
    expiresAt: created + (lookUp(lifetimes, settings['expiry']) ?? Infinity),
    isRecurring: settings['recurring'] === true || settings['recurring'] === 'true',
  };
}

/** The candle of the rule's period that holds this moment, from one-minute bars; undefined for a whole day. */
export function currentCandle(minutes: readonly Bar[], periodMs: number, now: number): Bar | undefined {
  if (periodMs >= DAY_MS) return undefined;
  // Periods start at multiples of their length: at 10:07 a five-minute period began at 10:05.
  const time = Math.floor(now / periodMs) * periodMs;
  // A period has at most one bar per minute, so only the last few are looked at. At 10:07 the bars
  // from 10:03 on are taken and those before 10:05 dropped. Bars must come oldest first, or open
  // and close would be wrong.
  const bars = minutes.slice(-periodMs / MINUTE_MS).filter(bar => bar.time >= time);
  const [first] = bars;
  if (!first) return undefined;
  return {
    time,
    open: first.open,
    high: Math.max(...bars.map(bar => bar.high)),
    low: Math.min(...bars.map(bar => bar.low)),
    close: bars.at(-1)?.close ?? first.close,
    volume: bars.reduce((sum, bar) => sum + bar.volume, 0),
  };
}

function lookUp<T>(table: Readonly<Record<string, T>>, name: unknown): T | undefined {
  // Names come from clients, so inherited ones such as `constructor` must not find anything.
  return typeof name === 'string' && Object.hasOwn(table, name) ? table[name] : undefined;
}
