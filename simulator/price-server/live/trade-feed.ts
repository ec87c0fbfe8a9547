/*
 * Answers a subscription with a list of past trades and then sends each new trade in a frame of
 * its own. Live listeners hear of a trade from the market's event. For late ones a run each second
 * sends the trades that have become public since the run before, and the time limit in publicUntil
 * joins their opening list to those runs without a gap or a repetition.
 */
import { writeFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import type { Clock } from '../../clock/clock';
import type { Market, Trade } from '../../market/market';
import { Feed, sendNoData, splitList } from './feed';
import { accessOf, Listener, PUBLICATION_DELAY_MS } from './listener';
import { PeriodicWork } from './periodic-work';
import { Subscriptions, TimedSubscriptions } from './subscriptions';
import { tradeFields, tradeRecord } from './trade-record';

const { TimeAndSalesSymbol, TimeAndSalesFullMarket } = PriceMessageTypes;
const BACKLOG = { [TimeAndSalesSymbol]: 50, [TimeAndSalesFullMarket]: 200 } as const;
const DELAYED_INTERVAL_MS = 1000;

type TradeListType = keyof typeof BACKLOG;

/** Time and sales of a symbol or of a whole market: today's last trades, then each new one. */
export class TradeFeed implements Feed {
  readonly types = [TimeAndSalesSymbol, TimeAndSalesFullMarket];

  /** By symbol key or exchange code. */
  private readonly listeners = new TimedSubscriptions();
  private readonly lateWork: PeriodicWork;
  /**
   * Trades up to this time have been shown to late listeners. The opening list ends here and the
   * next delayed run begins just after it.
   */
  private publicUntil = 0;

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {
    market.on('trade', trade => this.publish(this.listeners.live, trade));
    this.lateWork = new PeriodicWork(
      clock,
      DELAYED_INTERVAL_MS,
      () => this.publishDelayed(),
      () => !this.listeners.late.isEmpty,
    );
  }

  subscribe(listener: Listener, request: PriceRequest): void {
    const type = request.MT === TimeAndSalesFullMarket ? TimeAndSalesFullMarket : TimeAndSalesSymbol;
    for (const item of itemsOf(request)) {
      const access = this.accessTo(listener, item, type);
      // One refused item is answered with no data and does not stop the other items of the same
      // request.
      if (access === 'none') {
        sendNoData(listener, type, nameOf(type, item));
        continue;
      }
      this.listeners.add(listener, item, access);
      if (access === 'delayed') this.startLateWork();
      const shown = access === 'live' ? this.tradesBehind(item, BACKLOG[type]) : this.publicTrades(item, BACKLOG[type]);
      const records = shown.map(trade => tradeRecord(trade, this.market));
      // An empty list would otherwise belong to nobody.
      listener.send(JSON.stringify({ MT: type, ...nameOf(type, item), TNS: records }), type);
    }
  }

  release(listener: Listener, request: PriceRequest): void {
    this.listeners.remove(listener, itemsOf(request));
  }

  forget(listener: Listener): void {
    this.listeners.forget(listener);
  }

  private startLateWork(): void {
    // Set only when the work is idle. Moving it during the work would make the next run skip
    // trades that earlier listeners have not been sent yet.
    if (!this.lateWork.isRunning) this.publicUntil = this.clock.now() - PUBLICATION_DELAY_MS;
    this.lateWork.start();
  }

  private accessTo(listener: Listener, item: string, type: TradeListType) {
    // A symbol the market does not know has no exchange and so gives 'none'; for a whole market
    // the item is itself the exchange code.
    const exchangeCode = type === TimeAndSalesSymbol ? this.market.instruments.get(item)?.exchangeCode : item;
    return exchangeCode === undefined ? 'none' : accessOf(listener.feedLevels, exchangeCode);
  }

  private tradesBehind(item: string, last?: number): readonly Trade[] {
    return this.market.instruments.has(item) ? this.market.trades(item, last) : this.market.tradesOf(item, last);
  }

  private publicTrades(item: string, last: number): readonly Trade[] {
    // The full list is read and cut only after the filter. If the newest 50 trades were all too
    // young, cutting first would leave nothing to show although older public trades exist.
    return this.tradesBehind(item)
      .filter(trade => trade.time <= this.publicUntil)
      .slice(-last);
  }

  private publish(subscriptions: Subscriptions, trade: Trade): void {
    if (subscriptions.isEmpty) return;
    // The key starts with the exchange code: 'GLF~1010' gives 'GLF'.
    const exchangeCode = trade.key.slice(0, trade.key.indexOf('~'));
    // Somebody who subscribed both the symbol and its market gets two frames, one of each message
    // type.
    this.send(subscriptions.of(trade.key), TimeAndSalesSymbol, trade);
    this.send(subscriptions.of(exchangeCode), TimeAndSalesFullMarket, trade);
  }

  private send(listeners: ReadonlySet<Listener>, type: TradeListType, trade: Trade): void {
    if (listeners.size === 0) return;
    const text = writeFieldFrame(type, tradeFields(trade, this.market));
    listeners.forEach(listener => listener.send(text, type));
  }

  private publishDelayed(): void {
    const from = this.publicUntil;
    this.publicUntil = this.clock.now() - PUBLICATION_DELAY_MS;
    for (const item of this.listeners.late.items) {
      const type = this.market.instruments.has(item) ? TimeAndSalesSymbol : TimeAndSalesFullMarket;
      for (const trade of this.tradesBehind(item)) {
        // The lower limit is excluded and the upper one included, so a trade exactly on a limit is
        // sent by one run only. If the last run reached 13:45:00 and this one reaches 13:45:01, a
        // trade at 13:45:00 is not sent again.
        if (trade.time > from && trade.time <= this.publicUntil) this.send(this.listeners.late.of(item), type, trade);
      }
    }
  }
}

function nameOf(type: TradeListType, item: string): { readonly SYM: string } | { readonly EXG: string } {
  return type === TimeAndSalesSymbol ? { SYM: item } : { EXG: item };
}

function itemsOf(request: PriceRequest): readonly string[] {
  return splitList(request.MT === TimeAndSalesFullMarket ? request.EXG : request.SYM);
}
