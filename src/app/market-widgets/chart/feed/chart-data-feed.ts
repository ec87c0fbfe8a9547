import { Injectable, inject } from '@angular/core';
import { Observable, distinctUntilChanged, filter, map, startWith, switchMap, throttleTime, timer } from 'rxjs';
import { ChartPeriod } from '@protocol/codes/market-data';
import { symbolPair } from '@protocol/price/symbol-key';
import { ChartResolution } from '@app/config/chart-resolutions';
import { TimeIntervals } from '@app/config/time-intervals';
import { ChartTimeWindowMode } from '@app/constants/charts';
import { CLOCK } from '@app/core/platform/browser';
import { Candle } from '@app/stores/market-data/charts/candle';
import { ChartDataStore } from '@app/stores/market-data/charts/chart-data-store';
import { missingCandles } from '@app/stores/market-data/charts/chart-series';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { barOfToday } from './bar-of-today';
import { Bar, joinDays, toBar } from './bars';

const { MilliSecondPerDay, SecondPerYear, FiveHundredMSeconds } = TimeIntervals;
/** Until the last trades of a candle have been counted. */
const COUNTING_MS = 2000;
const TRADING_DAYS_OF_YEAR = 260;
/** Years of days that are loaded at a time, by the label of the size. */
const YEARS_AT_A_TIME: Readonly<Record<string, number>> = { '1D': 2, '1W': 5, '1M': 12 };

/** What candles are wanted. */
export interface BarRequest {
  readonly stock: StockEntity;
  readonly size: ChartResolution;
  /** Those before this moment; up to now without it. */
  readonly beforeMs?: number;
  /** From here on, where it is longer ago than what is loaded at a time. */
  readonly fromMs?: number;
  /** Prices are adjusted for splits, and corporate actions come with them. */
  readonly isAdjusted: boolean;
}

export interface Bars {
  readonly bars: readonly Bar[];
  readonly hasOlder: boolean;
  /** The trades up to this moment are in them, where they don't follow the price. */
  readonly untilMs?: number;
}

export type BarAnswer = Bars | 'failed';

/** Gives charts the candles of a symbol. */
@Injectable({ providedIn: 'root' })
export class ChartDataFeed {
  private readonly chartDataStore = inject(ChartDataStore);
  private readonly clock = inject(CLOCK);

  /** The candles, oldest first, and again when the trades of today have been added, or when a candle has ended. */
  getBars(request: BarRequest): Observable<BarAnswer> {
    const { stock, size, beforeMs = Infinity } = request;
    const candles$ = size.isHistory ? this.history(request) : this.minutes(request);
    return candles$.pipe(
      map(candles => {
        if (candles === missingCandles) return 'failed';
        const isWanted = ({ close, utcDateMills }: Candle) => close > 0 && utcDateMills < beforeMs;
        const bars = candles.filter(isWanted).map(toBar);
        if (!size.isHistory) return { bars, hasOlder: false, untilMs: this.endOf(bars, size) };
        const hasOlder = bars.length > 0; // what is older than the first day of trade is an empty answer
        if (size.frequency === ChartPeriod.OneDay) return { bars, hasOlder };
        return { bars: wholePeriods(joinDays(bars, size.frequency, stock.weekStart)), hasOlder };
      }),
    );
  }

  /** Today's candle each time it has changed. Only charts of days have one. */
  subscribeBars(stock: StockEntity): Observable<Bar> {
    return stock.getUpdatedValues().pipe(
      startWith(stock),
      map(() => barOfToday(stock, this.clock.now())),
      filter(bar => bar !== undefined),
      distinctUntilChanged((one, other) => one.close === other.close && one.volume === other.volume),
      throttleTime(FiveHundredMSeconds, undefined, { leading: true, trailing: true }), // each one renews all studies
    );
  }

  private history({ stock, size, beforeMs, fromMs, isAdjusted }: BarRequest): Observable<readonly Candle[]> {
    // At noon it is the day before for nearly every device, and for none an earlier one.
    const to = Math.floor((beforeMs === undefined ? this.clock.now() : beforeMs - MilliSecondPerDay / 2) / 1000);
    const usual = to - (YEARS_AT_A_TIME[size.tradingViewLabel] ?? 1) * SecondPerYear;
    const from = Math.min(usual, fromMs === undefined ? usual : Math.floor(fromMs / 1000));
    const rows = Math.ceil(((to - from) / SecondPerYear) * TRADING_DAYS_OF_YEAR);
    return this.chartDataStore.getHistoryData(symbolPair(stock), rows, from, to, isAdjusted);
  }

  private minutes({ stock, size }: BarRequest): Observable<readonly Candle[]> {
    const { advanceChartPeriod, frequency, timeMills } = size;
    const mode = ChartTimeWindowMode.TimeWindow;
    const candleEnds = timer(timeMills - (this.clock.now() % timeMills) + COUNTING_MS, timeMills);
    return candleEnds.pipe(
      startWith(0),
      switchMap(() => this.chartDataStore.getChartData(symbolPair(stock), advanceChartPeriod, frequency, mode)),
    );
  }

  private endOf(bars: readonly Bar[], { timeMills }: ChartResolution): number | undefined {
    const last = bars.at(-1);
    return last && Math.min(last.timestamp + timeMills, this.clock.now());
  }
}

/** The oldest week or month may have begun before: it comes whole with the candles before it. */
function wholePeriods(bars: readonly Bar[]): readonly Bar[] {
  return bars.length > 1 ? bars.slice(1) : bars;
}
