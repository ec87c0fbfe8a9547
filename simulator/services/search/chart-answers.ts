/*
 * Answers chart queries with daily or intraday bars, cut to what the customer may see. Both
 * queries first find the instrument and check the customer's access, then take bars from the
 * market, limit them to the customer's public time and turn them into wire records. That public
 * time is the clock, less the publication delay for delayed access, and candles and the last daily
 * bar follow it too. Bars stay oldest first until the answer is built.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Customer } from '../../accounts/accounts';
import type { Clock } from '../../clock/clock';
import type { Instrument } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';
import { accessOf, PUBLICATION_DELAY_MS } from '../../price-server/live/listener';
import { readMoment } from '../../price-server/wire-time';
import { barRecord, daysOf, intradayCandles, joinBars } from './candles';

const DAY_MS = 86_400_000;
const USUAL_ROWS = 200;
const MAX_ROWS = 1000;
const UNADJUSTED = 'L';
/** What a chart of a contract shows, where it is not what was traded. */
const MID_PRICE = 'MP';

/**
 * An unknown instrument and one that the customer has no access to get this same answer.
 */
const nothingFound = { STC: PriceAnswerStatus.NoData, NOR: 0 };

export type QueryAnswer = (query: URLSearchParams, customer: Customer) => Readonly<Record<string, unknown>>;

/** Bars behind the charts, as late for each customer as his quotes. */
export class ChartAnswers {
  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {}

  /** Daily bars up to a day, newest first. */
  readonly history: QueryAnswer = (query, customer) => {
    const instrument = this.find(query, customer);
    if (!instrument) return nothingFound;
    // A bound that gives no moment leaves its side of the range open.
    const start = readMoment(query.get('start')) ?? -Infinity;
    const end = readMoment(query.get('end')) ?? Infinity;
    // A missing, zero or unreadable count becomes 200, -5 becomes 1 and 5000 becomes 1000.
    const rows = Math.min(Math.max(1, Number(query.get('rows')) || USUAL_ROWS), MAX_ROWS);
    const bars = this.dayBars(instrument, customer).filter(bar => bar.time >= start && bar.time <= end);
    const shown = query.get('prm') === UNADJUSTED ? this.beforeSplits(instrument, bars) : bars;
    // The newest bars are at the end, so the cut must come before the reversal. records makes a
    // new array, so reversing it leaves the market's own bars alone.
    return { HIST: records(shown.slice(-rows), query).reverse() };
  };

  readonly intraday: QueryAnswer = (query, customer) => {
    const instrument = this.find(query, customer);
    if (!instrument) return nothingFound;
    const days = daysOf(query.get('period') ?? '');
    const isMidPrice = query.get('OCT') === MID_PRICE;
    const minutes = this.minuteBars(instrument, customer, { days, isMidPrice });
    // Candles must be split at the customer's public time, not at the clock. At a public time of
    // 10:07, five-minute candles are complete up to 10:05, and the minutes from 10:05 on go into
    // REMAIN.
    const now = this.publicTime(instrument, customer);
    const { complete, remaining } = intradayCandles(minutes, query.get('frequency') ?? '', now);
    return { HIST: records(complete, query).reverse(), REMAIN: records(remaining, query) };
  };

  private find(query: URLSearchParams, { feedLevels }: Customer): Instrument | undefined {
    const instrument = this.market.instruments.get(`${query.get('exg') ?? ''}~${query.get('sym') ?? ''}`);
    const access = instrument ? accessOf(feedLevels, instrument.exchangeCode) : 'none';
    return access === 'none' ? undefined : instrument;
  }

  private publicTime({ exchangeCode }: Instrument, { feedLevels }: Customer): number {
    const isDelayed = accessOf(feedLevels, exchangeCode) === 'delayed';
    return this.clock.now() - (isDelayed ? PUBLICATION_DELAY_MS : 0);
  }

  /**
   * Without options, as dayBars calls it, the number of days is left to the market and traded
   * prices are used.
   */
  private minuteBars(
    instrument: Instrument,
    customer: Customer,
    { days, isMidPrice }: { readonly days?: number; readonly isMidPrice?: boolean } = {},
  ): readonly Bar[] {
    const now = this.publicTime(instrument, customer);
    const bars = this.market[isMidPrice ? 'midPriceBars' : 'minuteBars'](instrument.key, days);
    return bars.filter(bar => bar.time <= now);
  }

  /** Whoever sees prices late gets a last day made of the minutes that are public. */
  private dayBars(instrument: Instrument, customer: Customer): readonly Bar[] {
    const bars = this.market.dayBars(instrument.key);
    const today = bars.at(-1);
    // Without a delay the market's own daily bars are already right.
    if (!today || this.publicTime(instrument, customer) === this.clock.now()) return bars;
    // Early in a session no minute of the day may be public yet. The join then gives nothing, and
    // the list ends with the day before.
    const minutes = this.minuteBars(instrument, customer).filter(bar => bar.time >= today.time);
    return [...bars.slice(0, -1), ...joinBars(minutes, DAY_MS).slice(0, 1)];
  }

  /** The market's bars are adjusted for splits; this gives the prices that were paid at the time. */
  private beforeSplits(instrument: Instrument, bars: readonly Bar[]): readonly Bar[] {
    // A split that is announced but not yet effective has to be ignored, as it hasn't changed any
    // price.
    const splits = this.market
      .corporateActions(instrument.key)
      .filter(({ splitFactor, effective }) => splitFactor !== undefined && effective <= this.clock.now());
    if (splits.length === 0) return bars;
    return bars.map(bar => {
      // A bar at the very time of a split already has the new price, so only earlier bars are
      // scaled.
      const later = splits.filter(split => bar.time < split.effective);
      // Factors multiply: a bar before splits of 2 and 3 gets 6, so a price of 10 becomes 60 and a
      // volume of 600 becomes 100.
      const factor = later.reduce((product, split) => product * (split.splitFactor ?? 1), 1);
      return factor === 1 ? bar : scale(bar, factor, instrument.decimalPlaces);
    });
  }
}

/**
 * Volume is divided where prices are multiplied, which keeps the traded value about the same apart
 * from rounding.
 */
function scale(bar: Bar, factor: number, decimals: number): Bar {
  const price = (value: number) => Number((value * factor).toFixed(decimals));
  return {
    time: bar.time,
    open: price(bar.open),
    high: price(bar.high),
    low: price(bar.low),
    close: price(bar.close),
    volume: Math.round(bar.volume / factor),
  };
}

function records(bars: readonly Bar[], query: URLSearchParams) {
  // Splitting an empty string gives one empty name. Unless it is filtered out, barRecord would
  // take it for a choice and return only the date.
  const fields = (query.get('fields') ?? '').split(',').filter(Boolean);
  return bars.map(bar => barRecord(bar, fields));
}
