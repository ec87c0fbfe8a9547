/*
 * Answers a quote subscription with full snapshots and afterwards sends only the fields that
 * changed. Live listeners are served straight from the market's quote event, late ones from a run
 * each second that reads the delayed quotes. Both ways end in publish, which finds the listeners
 * by symbol key, exchange and sub-market, and writes a frame only if somebody is there to get it.
 */
import { SpecialExchangeCode } from '@protocol/codes/market-data';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceResponseTags } from '@protocol/price/fields';
import { writeFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import type { PriceRequest } from '@protocol/price/request';
import type { Clock } from '../../clock/clock';
import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Market, Quote } from '../../market/market';
import type { DelayedQuotes } from './delayed-quotes';
import { Feed, readExchangeItem, sendNoData, splitList } from './feed';
import { Access, accessOf, Listener } from './listener';
import { PeriodicWork } from './periodic-work';
import { sendToAll, Subscriptions, TimedSubscriptions } from './subscriptions';

const DELAYED_INTERVAL_MS = 1000;
const TRADES_FOR_A_CANCELLED_ONE = 10;

/** A snapshot holds the fields in the order of their identifiers. */
const snapshotNames = Object.values(PriceResponseTags).map(field => field.name);

/** Quotes by symbol, by exchange and by sub-market. Each frame is written once, however many listen. */
export class QuoteFeed implements Feed {
  readonly types = [
    PriceMessageTypes.SnapshotSymbol,
    PriceMessageTypes.SnapshotSymbolCrypto,
    PriceMessageTypes.SnapshotSymbolOvernight,
  ];

  private readonly listeners = new TimedSubscriptions();
  private readonly lateWork: PeriodicWork;

  constructor(
    clock: Clock,
    private readonly market: Market,
    private readonly delayed: DelayedQuotes,
    /** Now and then it tells of a trade that is cancelled at once. */
    private readonly hasCancelledTrades = false,
  ) {
    market.on('quote', ({ key, quote, changed }) => this.publish(this.listeners.live, key, quote, changed));
    this.lateWork = new PeriodicWork(
      clock,
      DELAYED_INTERVAL_MS,
      () => this.publishDelayed(),
      () => !this.listeners.late.isEmpty,
    );
  }

  subscribe(listener: Listener, request: PriceRequest): void {
    for (const key of splitList(request.SYM)) this.addSymbol(listener, key, request.MT);
    for (const item of splitList(request.EXG)) this.addExchange(listener, item, request.MT);
  }

  release(listener: Listener, request: PriceRequest): void {
    this.listeners.remove(listener, [...splitList(request.SYM), ...splitList(request.EXG)]);
  }

  forget(listener: Listener): void {
    this.listeners.forget(listener);
  }

  private add(listener: Listener, item: string, access: Access): void {
    this.listeners.add(listener, item, access);
    // Starting again while the work runs changes nothing. It stops by itself at the first run that
    // finds no late subscription, so release and forget need not stop it.
    if (access === 'delayed') this.lateWork.start();
  }

  private addSymbol(listener: Listener, key: SymbolKey, type: number): void {
    const instrument = this.market.instruments.get(key);
    const access = instrument ? accessOf(listener.feedLevels, instrument.exchangeCode) : 'none';
    if (!instrument || access === 'none') return sendNoData(listener, type, { SYM: key });
    // Added before the snapshot is sent: if the send closes a listener that reads too slowly, its
    // forget then also removes this entry. In the other order a closed listener would stay
    // subscribed.
    this.add(listener, key, access);
    this.sendSnapshot(listener, instrument, access === 'delayed');
  }

  private addExchange(listener: Listener, item: string, type: number): void {
    const { exchangeCode, marketID } = readExchangeItem(item);
    const access = accessOf(listener.feedLevels, exchangeCode);
    if (access === 'none') return sendNoData(listener, type, { EXG: item });
    this.add(listener, item, access);
    for (const instrument of this.market.symbolsOf(exchangeCode)) {
      // 'GLF' has no marketID and takes every symbol of the exchange; 'GLF`PM' takes only those
      // whose marketID is PM.
      if (marketID === undefined || instrument.marketID === marketID) {
        this.sendSnapshot(listener, instrument, access === 'delayed');
      }
    }
  }

  private sendSnapshot(listener: Listener, instrument: Instrument, isDelayed: boolean): void {
    const quote = isDelayed ? this.delayed.read(instrument.key) : this.market.quote(instrument.key);
    const { exchangeCode, symbolCode } = instrument;
    const type = frameType(instrument);
    const session = exchangeCode === String(SpecialExchangeCode.USON) ? { isOverNightTradeSession: true } : {};
    // The names and flags stand after the quote, so they win over fields of the same name. A
    // missing quote adds nothing, and the frame then still names its symbol.
    const values = { ...quote, ...session, exchangeCode, symbolCode, isSnapshotFrame: true, isDelayed };
    listener.send(writeFieldFrame(type, values, snapshotNames), type);
  }

  private publish(
    subscriptions: Subscriptions,
    key: SymbolKey,
    quote: Readonly<Quote>,
    changed: readonly (keyof Quote)[],
  ): void {
    const instrument = subscriptions.isEmpty ? undefined : this.market.instruments.get(key);
    if (!instrument || changed.length === 0) return;
    // The symbol GLF~1010 in sub-market PM is looked up as GLF~1010, GLF and GLF`PM. A listener
    // found under several of them still gets the frame once, through sendToAll.
    const groups = itemsOf(instrument).map(item => subscriptions.of(item));
    if (groups.every(group => group.size === 0)) return;
    const values: Record<string, unknown> = {
      exchangeCode: instrument.exchangeCode,
      symbolCode: instrument.symbolCode,
    };
    const type = frameType(instrument);
    const told = new Set(changed);
    // At every tenth trade a false one goes out first. With 20 trades, a last price of 10 and a
    // tick of 0.01, clients first read 10.01 and 21 trades, then 10 and 20 in the regular frame.
    if (this.hasCancelledTrades && told.has('trades') && quote.trades % TRADES_FOR_A_CANCELLED_ONE === 0) {
      const lastTradePrice = quote.lastTradePrice + this.market.tickSize(key, quote.lastTradePrice);
      sendToAll(groups, writeFieldFrame(type, { ...values, lastTradePrice, trades: quote.trades + 1 }), type);
      // The price must be told again even if it did not change, or clients would keep the price of
      // the cancelled trade.
      told.add('lastTradePrice');
    }
    for (const name of told) values[name] = quote[name];
    sendToAll(groups, writeFieldFrame(type, values), type);
  }

  private publishDelayed(): void {
    // A symbol subscribed by its key and also through its exchange appears once here, so its
    // changes are taken once a run and published to all its late listeners together.
    const keys = new Set([...this.listeners.late.items].flatMap(item => this.symbolsBehind(item)));
    for (const key of keys) {
      const quote = this.delayed.read(key);
      if (quote) this.publish(this.listeners.late, key, quote, this.delayed.takeChanges(key));
    }
  }

  private symbolsBehind(item: string): readonly SymbolKey[] {
    if (this.market.instruments.has(item)) return [item];
    // The sub-market is ignored here, so 'GLF`PM' yields all symbols of GLF. Publish narrows them
    // again, because it looks for listeners under each symbol's own items.
    return this.market.symbolsOf(readExchangeItem(item).exchangeCode).map(instrument => instrument.key);
  }
}

/** What a listener may have subscribed to hear of this symbol. */
function itemsOf({ key, exchangeCode, marketID }: Instrument): readonly string[] {
  return [key, exchangeCode, `${exchangeCode}\`${marketID}`];
}

function frameType(instrument: Instrument): PriceMessageTypes {
  // The asset class is asked first, so a crypto instrument gets the crypto type whatever its
  // exchange.
  if (instrument.assetClass === Number(AssetClassTypes.Crypto)) return PriceMessageTypes.SnapshotSymbolCrypto;
  if (instrument.exchangeCode === String(SpecialExchangeCode.USON)) return PriceMessageTypes.SnapshotSymbolOvernight;
  return PriceMessageTypes.SnapshotSymbol;
}
