import { signal } from '@angular/core';
import type { DataLoader, DataLoaderGetBarsParams, DataLoaderSubscribeBarParams, KLineData } from 'klinecharts';
import { Subscription, switchMap, take, timer } from 'rxjs';
import { ChartPeriod } from '@protocol/codes/market-data';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { Bar } from '../feed/bars';
import { BarAnswer, BarRequest, ChartDataFeed } from '../feed/chart-data-feed';

/** Brings the library the candles of what is shown, and of nothing else: what is late ends with its subscription. */
export class BarLoader implements DataLoader {
  /** Where the candles of the present symbol and size stand. */
  readonly state = signal<AnswerState>('awaited');

  /** The close of the last candle. */
  readonly lastClose = signal<number | undefined>(undefined);

  /** The chart goes up to this moment, where it doesn't follow the price. */
  readonly untilMs = signal<number | undefined>(undefined);

  private newest: Subscription | undefined;
  private older: Subscription | undefined;
  private live: Subscription | undefined;
  private push: ((bar: Bar) => void) | undefined;
  private last: Bar | undefined;

  constructor(
    private readonly feed: ChartDataFeed,
    private readonly wanted: () => BarRequest,
  ) {}

  readonly getBars = ({ type, timestamp, callback }: DataLoaderGetBarsParams): void => {
    const request = this.wanted();
    this.older?.unsubscribe();
    if (type !== 'init') {
      const answers = this.feed.getBars({ ...request, beforeMs: timestamp ?? undefined });
      this.older = answers.pipe(take(1)).subscribe(answer => {
        if (answer === 'failed')
          callback([], { forward: true }); // asked again with the next movement
        else callback(copy(answer.bars), { forward: answer.hasOlder });
      });
      return;
    }
    this.newest?.unsubscribe();
    this.state.set('awaited');
    this.lastClose.set(undefined);
    this.untilMs.set(undefined);
    let isDrawn = false;
    // Symbol and size may change together, each with a question of its own: only the last one is sent.
    this.newest = timer(0)
      .pipe(switchMap(() => this.feed.getBars(request)))
      .subscribe(answer => {
        if (isDrawn) this.addNewer(answer);
        else this.draw(answer, callback);
        isDrawn ||= answer !== 'failed';
      });
  };

  readonly subscribeBar = ({ callback }: DataLoaderSubscribeBarParams): void => {
    const { stock, size } = this.wanted();
    this.unsubscribeBar();
    if (this.state() === 'failed') return; // today's candle alone would look like the whole history
    this.push = bar => {
      this.last = bar;
      this.lastClose.set(bar.close);
      callback({ ...bar });
    };
    if (size.frequency !== ChartPeriod.OneDay) return;
    const { push } = this;
    this.live = this.feed.subscribeBars(stock).subscribe(bar => {
      this.push = undefined; // the price itself knows more than the trades that were counted before
      this.state.set('there');
      push(bar);
    });
  };

  readonly unsubscribeBar = (): void => {
    this.live?.unsubscribe();
    this.push = undefined;
  };

  end(): void {
    this.newest?.unsubscribe();
    this.older?.unsubscribe();
    this.unsubscribeBar();
  }

  private draw(answer: BarAnswer, callback: DataLoaderGetBarsParams['callback']): void {
    if (answer === 'failed') {
      this.state.set('failed');
      callback([]); // or the former candles stay
      return;
    }
    this.state.set(answer.bars.length ? 'there' : 'none');
    this.lastClose.set(answer.bars.at(-1)?.close);
    this.last = answer.bars.at(-1);
    this.untilMs.set(answer.untilMs);
    callback(copy(answer.bars), { forward: answer.hasOlder });
  }

  /** The last candle may have gone on, others may have followed it. */
  private addNewer(answer: BarAnswer): void {
    if (answer === 'failed') return;
    this.untilMs.set(answer.untilMs);
    const { timestamp: lastTime = 0, volume: counted } = this.last ?? {};
    const isNew = ({ timestamp, volume }: Bar) =>
      timestamp > lastTime || (timestamp === lastTime && volume !== counted);
    for (const bar of answer.bars.filter(isNew)) this.push?.(bar);
  }
}

/** The library adds to what it is given. */
function copy(bars: readonly Bar[]): KLineData[] {
  return bars.map(bar => ({ ...bar }));
}
