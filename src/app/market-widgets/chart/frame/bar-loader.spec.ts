/*
 * Checks BarLoader against a feed whose answers are sent by hand, so that late, repeated and
 * failed ones can come in a chosen order. Stage plays the chart: it keeps the closes it is handed
 * and subscribes to further candles from within the first callback. Timers are faked because the
 * loader puts its first question only after a timer of zero.
 */
import type { DataLoaderGetBarsParams } from 'klinecharts';
import { ReplaySubject, Subject } from 'rxjs';
import { tradingViewResolutions } from '@app/config/chart-resolutions';
import { Bar } from '../feed/bars';
import { BarAnswer, BarRequest, ChartDataFeed } from '../feed/chart-data-feed';
import { BarLoader } from './bar-loader';

const DAY = 86_400_000;
const bar = (day: number, close = 1): Bar => ({ timestamp: day * DAY, open: 1, high: 2, low: 1, close, volume: 1 });

/** A chart before a feed that answers when the test says so. */
class Stage {
  /**
   * By symbol and, for older candles, the time before which they are wanted: 'NEW7' is NEW before
   * 7. Asking again under the same key replaces the subject.
   */
  readonly answers: Record<string, Subject<BarAnswer>> = {};
  /**
   * Replays the last price, so a loader that subscribes when it shouldn't would draw it at once.
   */
  readonly prices = new ReplaySubject<Bar>(1);
  symbol = '';
  size = '1D';
  drawn: readonly number[] | undefined;

  readonly loader = new BarLoader(
    {
      getBars: ({ stock, beforeMs = 0 }: BarRequest) =>
        (this.answers[`${stock.symbolCode}${beforeMs || ''}`] = new Subject<BarAnswer>()),
      subscribeBars: () => this.prices,
    } as unknown as ChartDataFeed,
    () => ({ stock: { symbolCode: this.symbol }, size: tradingViewResolutions[this.size] }) as BarRequest,
  );

  show(symbol: string, type: 'init' | 'forward' = 'init', timestamp: number | null = null): void {
    this.symbol = symbol;
    const callback: DataLoaderGetBarsParams['callback'] = bars => {
      this.drawn = bars.map(({ close }) => close);
      const update = ({ close }: { readonly close: number }) => (this.drawn = [...(this.drawn ?? []), close]);
      // Older candles come without a new subscription.
      if (type === 'init') this.loader.subscribeBar({ callback: update } as never);
    };
    this.loader.getBars({ type, timestamp, callback } as DataLoaderGetBarsParams);
    // Lets the loader's timer run; before that there is no entry in answers to reply to.
    vi.advanceTimersByTime(0);
  }

  /**
   * Each close gets the day of its place in the list, so a longer second answer repeats the former
   * candles and adds new days.
   */
  answer(request: string, ...closes: readonly number[]): void {
    const bars = closes.map((close, index) => bar(index, close));
    this.answers[request]?.next({ bars, hasOlder: true });
  }
}

describe('BarLoader', () => {
  let stage: Stage;

  beforeEach(() => {
    vi.useFakeTimers();
    stage = new Stage();
  });

  afterEach(() => {
    vi.useRealTimers();
  });

  it('never draws the late candles of one symbol under another one', () => {
    stage.show('OLD');
    stage.show('NEW');
    stage.answer('OLD', 1, 2);
    expect([stage.drawn, stage.loader.state()]).toEqual([undefined, 'awaited']);
    stage.answer('NEW', 3, 4);
    expect([stage.drawn, stage.loader.state()]).toEqual([[3, 4], 'there']);
    stage.show('NEW', 'forward', 7);
    stage.show('OTHER');
    // OTHER has ended the question for older candles of NEW, so the 9 goes nowhere.
    stage.answer('NEW7', 9);
    expect(stage.drawn).toEqual([3, 4]);
  });

  it('adds the trades of today, until the price itself tells of them', () => {
    stage.show('A');
    stage.answer('A', 1, 2);
    stage.answer('A', 1, 2, 3);
    expect(stage.drawn).toEqual([1, 2, 3]);
    // From here on candles come from the price alone, and the third answer adds nothing.
    stage.prices.next(bar(3, 4));
    stage.answer('A', 1, 2, 3);
    expect(stage.drawn).toEqual([1, 2, 3, 4]);
  });

  it('says that a history has failed, and draws no candle of today in its place', () => {
    stage.prices.next(bar(3, 4));
    stage.show('A');
    stage.answers['A']?.next('failed');
    expect([stage.drawn, stage.loader.state(), stage.prices.observed]).toEqual([[], 'failed', false]);
  });

  it('follows the price with days alone; minutes go on with each answer, and say until when', () => {
    stage.size = '5';
    stage.show('A');
    stage.answer('A', 1);
    expect(stage.prices.observed).toBe(false);
    // Day 0 is known already with the same volume, so only the 5 of day 1 is added.
    stage.answers['A']?.next({ bars: [bar(0, 1), bar(1, 5)], hasOlder: false, untilMs: 2 * DAY });
    expect([stage.drawn, stage.loader.untilMs()]).toEqual([[1, 5], 2 * DAY]);
  });
});
