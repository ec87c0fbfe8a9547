import { writeFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import type { Clock } from '../../clock/clock';
import type { ExchangeFigures, Market } from '../../market/market';
import { DelayLine } from './delay-line';
import { Feed, readExchangeItem, sendNoData, splitList } from './feed';
import { accessOf, Listener, PUBLICATION_DELAY_MS } from './listener';
import { Subscriptions } from './subscriptions';

type FigureName = keyof ExchangeFigures;

const FLUSH_MS = 1000;
/** Clients show the time of an open market; it must never stand still for longer. */
const TIME_INTERVAL_MS = 10_000;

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
  private readonly live = new Subscriptions();
  private readonly late = new Subscriptions();
  private readonly changed = new Map<string, Set<FigureName>>();
  private readonly delayed = new Map<string, DelayLine<ExchangeFigures>>();
  private lastTimeFrame = 0;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {
    for (const code of market.exchangeCodes) {
      const figures = market.exchange(code);
      if (figures) this.delayed.set(code, new DelayLine({ ...figures }));
    }
    market.on('exchange', event => this.note(event.exchangeCode, event.changed));
    clock.every(FLUSH_MS, () => this.flush());
  }

  subscribe(listener: Listener, request: PriceRequest): void {
    for (const item of splitList(request.EXG)) {
      const access = accessOf(listener.feedLevels, readExchangeItem(item).exchangeCode, this.market);
      if (access === 'none') {
        sendNoData(listener, request.MT, { EXG: item });
        continue;
      }
      (access === 'live' ? this.live : this.late).add(listener, topic(request.MT, item));
      const text = this.write(request.MT, item, access === 'delayed', frameNames);
      if (text) listener.send(text, request.MT);
    }
  }

  release(listener: Listener, request: PriceRequest): void {
    for (const item of splitList(request.EXG)) {
      this.live.remove(listener, topic(request.MT, item));
      this.late.remove(listener, topic(request.MT, item));
    }
  }

  forget(listener: Listener): void {
    this.live.forget(listener);
    this.late.forget(listener);
  }

  private note(exchangeCode: string, changed: readonly FigureName[]): void {
    const figures = this.market.exchange(exchangeCode);
    if (figures) this.delayed.get(exchangeCode)?.record(this.clock.now(), figures, changed);
    const names = this.changed.get(exchangeCode) ?? new Set<FigureName>();
    changed.forEach(name => names.add(name));
    this.changed.set(exchangeCode, names);
  }

  private flush(): void {
    const now = this.clock.now();
    const withTime = now - this.lastTimeFrame >= TIME_INTERVAL_MS;
    if (withTime) this.lastTimeFrame = now;
    this.publish(this.live, false, withTime, code => [...(this.changed.get(code) ?? [])]);
    this.changed.clear();
    const late = new Map([...this.delayed].map(([code, line]) => [code, line.advance(now - PUBLICATION_DELAY_MS)]));
    this.publish(this.late, true, withTime, code => late.get(code) ?? []);
  }

  private publish(
    subscriptions: Subscriptions,
    isDelayed: boolean,
    withTime: boolean,
    changedOf: (exchangeCode: string) => readonly FigureName[],
  ): void {
    for (const name of subscriptions.items) {
      const { type, item } = readTopic(name);
      const changed = new Set(changedOf(readExchangeItem(item).exchangeCode));
      if (changed.size > 0 || withTime) changed.add('marketTime');
      const text =
        changed.size > 0 &&
        this.write(
          type,
          item,
          isDelayed,
          frameNames.filter(each => changed.has(each)),
        );
      if (text) subscriptions.of(name).forEach(listener => listener.send(text, type));
    }
  }

  private write(type: number, item: string, isDelayed: boolean, names: readonly FigureName[]): string | undefined {
    const { exchangeCode, marketID } = readExchangeItem(item);
    const figures = isDelayed ? this.delayed.get(exchangeCode)?.shown : this.market.exchange(exchangeCode);
    if (!figures) return undefined;
    if (marketID === undefined) return writeFieldFrame(type, { ...figures }, names);
    return writeFieldFrame(type, { ...figures, ...this.totals(exchangeCode, marketID), marketID }, [
      'marketID',
      ...names,
    ]);
  }

  private totals(exchangeCode: string, marketID: string): Pick<ExchangeFigures, 'volume' | 'turnover' | 'trades'> {
    const totals = { volume: 0, turnover: 0, trades: 0 };
    for (const instrument of this.market.symbolsOf(exchangeCode)) {
      const quote = instrument.marketID === marketID ? this.market.quote(instrument.key) : undefined;
      if (!quote) continue;
      totals.volume += quote.volume;
      totals.turnover += quote.turnover;
      totals.trades += quote.trades;
    }
    return totals;
  }
}

function topic(type: number, item: string): string {
  return `${type}:${item}`;
}

function readTopic(name: string): { readonly type: number; readonly item: string } {
  const at = name.indexOf(':');
  return { type: Number(name.slice(0, at)), item: name.slice(at + 1) };
}
