/*
 * Sends the figures of exchanges, live or late according to the access of each listener. Market
 * events only note which figures changed; a periodic flush turns these notes into frames, first
 * for live listeners and then, through a delay line for each item, for late ones. A new subscriber
 * gets a full frame at once and later only changes and the time. The periodic work is tied to
 * having listeners, and records left from an earlier run are cleared when it starts again.
 */
import { writeFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import { wireTime } from '../../accounts/times';
import type { Clock } from '../../clock/clock';
import type { ExchangeFigures, Market } from '../../market/market';
import { DelayLine } from './delay-line';
import { Feed, readExchangeItem, sendNoData, splitList } from './feed';
import { accessOf, Listener, PUBLICATION_DELAY_MS } from './listener';
import { PeriodicWork } from './periodic-work';
import { Subscriptions, TimedSubscriptions } from './subscriptions';

type FigureName = keyof ExchangeFigures;

const FLUSH_MS = 1000;
/** Clients show the time of an open market; it must never stand still for longer. */
const TIME_INTERVAL_MS = 10_000;

/**
 * A first frame holds all of these; later ones pick from them in this order.
 */
const frameNames: readonly FigureName[] = [
  'marketDate',
  'marketTime',
  'marketStatus',
  'marketStates',
  'turnover',
  'volume',
  'trades',
  'averageTurnover5D',
  'averageVolume5D',
  'averageTrades5D',
  'delayTime',
];

/** State, time and totals of exchanges and their sub-markets; totals change with each trade and leave once a second. */
export class ExchangeFeed implements Feed {
  readonly types = [PriceMessageTypes.Exchange, PriceMessageTypes.ExchangeAndSubmarket];

  /** By item and message type: the answer repeats the type of the request. */
  private readonly listeners = new TimedSubscriptions();
  /**
   * By exchange code, not by item: a sub-market shares the notes of its exchange.
   */
  private readonly changed = new Map<string, Set<FigureName>>();
  /**
   * By item, so requests of both message types read the same line.
   */
  private readonly delayed = new Map<string, DelayLine<ExchangeFigures>>();
  private readonly work: PeriodicWork;
  private lastTimeFrame = 0;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {
    market.on('exchange', event => this.note(event.exchangeCode, event.changed));
    // The last function tells whether anybody listens, live or late.
    this.work = new PeriodicWork(
      clock,
      FLUSH_MS,
      () => this.flush(),
      () => !this.listeners.live.isEmpty || !this.listeners.late.isEmpty,
    );
  }

  subscribe(listener: Listener, request: PriceRequest): void {
    for (const item of splitList(request.EXG)) {
      const access = accessOf(listener.feedLevels, readExchangeItem(item).exchangeCode);
      if (access === 'none') {
        sendNoData(listener, request.MT, { EXG: item });
        continue;
      }
      // Must come before `write`, which may create a delay line: `start` clears those lines when
      // the work was idle.
      this.start();
      this.listeners.add(listener, topic(request.MT, item), access);
      // Without figures for the item nothing is sent now, but the subscription stays.
      const text = this.write(request.MT, item, access === 'delayed', frameNames);
      if (text) listener.send(text, request.MT);
    }
  }

  release(listener: Listener, request: PriceRequest): void {
    const topics = splitList(request.EXG).map(item => topic(request.MT, item));
    this.listeners.remove(listener, topics);
  }

  forget(listener: Listener): void {
    this.listeners.forget(listener);
  }

  /** Nothing was recorded while nobody listened. */
  private start(): void {
    // While the work runs, lines and notes belong to current listeners and must survive a further
    // subscription.
    if (this.work.isRunning) return;
    this.delayed.clear();
    this.changed.clear();
    this.work.start();
  }

  private note(exchangeCode: string, changed: readonly FigureName[]): void {
    const names = this.changed.get(exchangeCode) ?? new Set<FigureName>();
    changed.forEach(name => names.add(name));
    this.changed.set(exchangeCode, names);
  }

  /**
   * The order matters. Lines take the notes of this round before `changed` is cleared, and are
   * advanced before their own changes are read.
   */
  private flush(): void {
    const now = this.clock.now();
    // Counted for the feed as a whole, so every item gets its time in the same round.
    const withTime = now - this.lastTimeFrame >= TIME_INTERVAL_MS;
    if (withTime) this.lastTimeFrame = now;
    const changesOf = (item: string) => [...(this.changed.get(readExchangeItem(item).exchangeCode) ?? [])];
    this.publish(this.listeners.live, false, withTime, changesOf);
    for (const [item, line] of this.delayed) {
      const figures = this.market.exchange(item);
      if (figures) line.record(now, figures, changesOf(item));
      line.advance(now - PUBLICATION_DELAY_MS);
    }
    this.changed.clear();
    // Taken once for each item, because `takeChanges` empties the line: with topics of two message
    // types on one item, the second would otherwise find nothing.
    const late = new Map([...this.delayed].map(([item, line]) => [item, line.takeChanges()]));
    this.publish(this.listeners.late, true, withTime, item => late.get(item) ?? []);
  }

  private publish(
    subscriptions: Subscriptions,
    isDelayed: boolean,
    withTime: boolean,
    changedOf: (item: string) => readonly FigureName[],
  ): void {
    for (const name of subscriptions.items) {
      const { type, item } = readTopic(name);
      const changed = new Set(changedOf(item));
      // Without changes an item is silent until the time is due.
      if (changed.size === 0 && !withTime) continue;
      // Every frame carries the time, also one that leaves because of a changed total.
      const names = frameNames.filter(each => each === 'marketTime' || changed.has(each));
      const text = this.write(type, item, isDelayed, names);
      if (text) subscriptions.of(name).forEach(listener => listener.send(text, type));
    }
  }

  private write(type: number, item: string, isDelayed: boolean, names: readonly FigureName[]): string | undefined {
    const figures = isDelayed ? this.lateFigures(item) : this.market.exchange(item);
    const { exchangeCode, marketID } = readExchangeItem(item);
    // `exchangeCode` and `marketID` are put over the figures, so the frame names the item that was
    // asked for.
    return figures && writeFieldFrame(type, { ...figures, exchangeCode, marketID }, ['marketID', ...names]);
  }

  /** Whoever sees an exchange late also sees by how much. */
  private lateFigures(item: string): ExchangeFigures | undefined {
    const shown = this.delayedLine(item)?.shown;
    // Reckoned from the clock rather than taken from the line, so the time moves on even when no
    // change has come out.
    const marketTime = wireTime(this.clock.now() - PUBLICATION_DELAY_MS).slice(8);
    return shown && { ...shown, marketTime, delayTime: PUBLICATION_DELAY_MS / 60_000 };
  }

  /** Recorded from its first reader on. */
  private delayedLine(item: string): DelayLine<ExchangeFigures> | undefined {
    const known = this.delayed.get(item);
    const figures = known ? undefined : this.market.exchange(item);
    if (!figures) return known;
    // The line writes into the object it is given when it advances, so it gets its own copy and
    // not the figures of the market.
    const line = new DelayLine({ ...figures });
    this.delayed.set(item, line);
    return line;
  }
}

function topic(type: number, item: string): string {
  return `${type}:${item}`;
}

function readTopic(name: string): { readonly type: number; readonly item: string } {
  // Split at the first colon: the type is a number and has none, so '5:A:B' gives type 5 and item
  // 'A:B'.
  const at = name.indexOf(':');
  return { type: Number(name.slice(0, at)), item: name.slice(at + 1) };
}
