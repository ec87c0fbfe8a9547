import { Observable, ReplaySubject } from 'rxjs';
import { Candle, withoutRepeats } from './candle';

/** In place of a series that could not be had: a chart says that it failed, not that nothing was traded. */
export const missingCandles: readonly Candle[] = [];

export function stateOfCandles(candles: readonly Candle[]): 'there' | 'none' | 'failed' {
  if (candles.length) return 'there';
  return candles === missingCandles ? 'failed' : 'none';
}

/** What one chart has asked for, from its request on. */
export class ChartSeries {
  /** The whole series each time it is made anew. */
  readonly candles$: Observable<readonly Candle[]>;
  candles: readonly Candle[] = [];

  readonly #candles = new ReplaySubject<readonly Candle[]>(1);

  /** Different requests may share their key: then they differ in what else they say. */
  constructor(
    readonly key: string,
    readonly variant = '',
  ) {
    this.candles$ = this.#candles.asObservable();
  }

  get isObserved(): boolean {
    return this.#candles.observed;
  }

  publish(candles: readonly Candle[]): void {
    this.candles = candles;
    this.#candles.next(candles);
  }
}

/** A long history comes in windows, in any order; number 1 is the most recent. */
export class HistorySeries extends ChartSeries {
  private readonly windows = new Map<number, readonly Candle[] | null>();
  private numberOfWindows: number | undefined;

  /** Only a history up to today goes on with today's trades. */
  constructor(
    key: string,
    readonly reachesToday: boolean,
  ) {
    super(key);
  }

  /**
   * Gives the whole history once its last window is there. Null stands for a window that could not be had: the history
   * begins after it then, because a gap would look like a time without trades.
   */
  takeWindow(number: number, isLast: boolean, candles: readonly Candle[] | null): readonly Candle[] | undefined {
    this.windows.set(number, candles);
    if (isLast) this.numberOfWindows = number;
    if (this.windows.size !== this.numberOfWindows) return undefined;
    if (!this.windows.get(1)) return missingCandles;
    const joined: Candle[] = [];
    for (let each = 1; each <= this.numberOfWindows; each++) {
      const window = this.windows.get(each);
      if (!window) break;
      joined.unshift(...window);
    }
    this.windows.clear();
    return withoutRepeats(joined);
  }
}
