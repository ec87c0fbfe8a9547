import { ChartPointRecord } from '@protocol/price/records';

/** One point of a chart. */
export interface Candle {
  /** In the time of the exchange. */
  readonly Date: string;
  /** In UTC. */
  readonly actualDate: string;
  readonly utcDateMills: number;
  readonly open: number;
  readonly high: number;
  readonly low: number;
  readonly close: number;
  readonly volume: number;
  /** Seconds since the epoch. */
  readonly time: number;
  /** The close again, for lines. */
  readonly value: number;
}

/** A point as services send it: also texts in place of numbers. */
export type ReceivedPoint = Readonly<Record<keyof ChartPointRecord, number | string | null | undefined>>;

export type CandlePrices = Pick<Candle, 'open' | 'high' | 'low' | 'close' | 'volume'>;

/** How the moment of a candle reads. */
export type CandleDates = (timeMs: number) => Pick<Candle, 'Date' | 'actualDate'>;

/** Some feeds send this where a point has no lowest price. */
const NO_LOW = -1;

export function createCandle(
  timeMs: number,
  { open, high, low, close, volume }: CandlePrices,
  dates: CandleDates,
): Candle {
  const time = Math.floor(timeMs / 1000);
  return { ...dates(timeMs), utcDateMills: timeMs, open, high, low, close, volume, time, value: close };
}

/** Received points are newest first, candles oldest first. Times are cut to whole units. */
export function toCandles(points: readonly ReceivedPoint[], unitMs: number, dates: CandleDates): Candle[] {
  const known = points.filter(point => !Number.isNaN(timeOf(point))); // without a date a point has no place
  return known.toReversed().map(point => {
    return createCandle(Math.floor(timeOf(point) / unitMs) * unitMs, pricesOf(point), dates);
  });
}

const WITHOUT_ZONE = /^(\d{4})[-/]?(\d\d)[-/]?(\d\d)(?:[ T](\d\d:\d\d(?::\d\d(?:\.\d+)?)?))?$/;
/** Few around 1970, and below 0 before. */
const MILLISECONDS = /^-?\d{1,13}$/;

/** A day without a zone is in UTC, whether or not it has a time. Not every browser reads another form than that of ISO. */
export function timeOf({ date }: Partial<ReceivedPoint>): number {
  const text = String(date ?? '');
  const [, year, month, day, time = '00:00'] = WITHOUT_ZONE.exec(text) ?? [];
  const start = Date.parse(`${year}-${month}-${day}T${time}Z`);
  if (!Number.isNaN(start)) return start;
  return MILLISECONDS.test(text) ? Number(text) : Date.parse(text);
}

export function oldestFirst(points: readonly ReceivedPoint[]): readonly ReceivedPoint[] {
  return points.toSorted((one, other) => timeOf(one) - timeOf(other));
}

/** Windows of a history share their border day. */
export function withoutRepeats(candles: readonly Candle[]): readonly Candle[] {
  return candles.filter((candle, index) => candle.time !== candles[index - 1]?.time);
}

/** Folds points, oldest first, into one candle, or into the one that has begun. */
export function joinPoints(points: readonly ReceivedPoint[], begun?: CandlePrices): CandlePrices {
  const parts = [...(begun ? [begun] : []), ...points.map(pricesOf)];
  const lows = parts.map(({ low }) => low).filter(low => low !== NO_LOW);
  const close = parts.at(-1)?.close ?? 0;
  return {
    open: parts[0]?.open ?? 0,
    high: Math.max(0, ...parts.map(({ high }) => high)),
    low: lows.length > 0 ? Math.min(...lows) : close,
    close,
    volume: parts.reduce((sum, { volume }) => sum + volume, 0),
  };
}

function pricesOf(point: ReceivedPoint): CandlePrices {
  return {
    open: readNumber(point.openPrice),
    high: readNumber(point.highPrice),
    low: readNumber(point.lowPrice),
    close: readNumber(point.closePrice),
    volume: Math.trunc(readNumber(point.volume)),
  };
}

function readNumber(value: number | string | null | undefined): number {
  const number = Number(value);
  return Number.isFinite(number) ? number : 0;
}
