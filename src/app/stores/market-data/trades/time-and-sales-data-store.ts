import { Injectable, inject } from '@angular/core';
import { Observable, Subject, Subscription, defer, filter, map, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isSymbol, symbolsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolIdentity } from '@protocol/price/records';
import { SymbolKey, SymbolPair, readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { FrameBatch } from '@app/core/live/frame-batch';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { ReferenceDataService } from '../quotes/reference-data.service';
import { TimeAndSalesEntity } from './time-and-sales-entity';
import { TradeNumbers, Trades, continueList, tradeId, tradesAfter, withEarlier } from './trade-lists';

const MOST_TRADES_OF_SYMBOL = 500;
const MOST_TRADES_OF_MARKET = 2000;
const EARLIER_TRADES = 50;
const DAY_PAGE_SIZE = 200;
/** Mark the answers that don't belong to the list of a symbol, and those that continue it. */
const DAY_PAGE = 'DayPage';
const EARLIER = 'Earlier';

/** What happened to a list of trades. Lists are newest first. */
export interface TradeUpdate {
  /** The new trade, or a whole list. */
  readonly entity: TimeAndSalesEntity | Trades;
  readonly exgSym: SymbolPair;
  /** The list takes the place of everything shown. */
  readonly isReset?: boolean;
  /** The list is what a whole market has traded so far. */
  readonly isFullMarketSnapShotArray?: boolean;
}

/** Some of today's trades, the newest page first. */
export interface DayPage {
  readonly trades: Trades;
  readonly isLast: boolean;
}

export interface FollowedWatchlist {
  readonly watchListName: string;
  /** Symbol keys. */
  readonly symbols: readonly string[];
}

/** Keeps the trades of symbols and of whole markets, and tells each new one. */
@Injectable({ providedIn: 'root' })
export class TimeAndSalesDataStore {
  // What a widget shows; it sets and clears these itself.
  isFullMarketTimeAndSales = false;
  isSymbolTimeAndSales = false;
  isWatchlistSymbolTimeAndSales = false;
  selectedWatchlistName: string | undefined;
  selectedWatchlistObject: FollowedWatchlist | undefined;

  /** By the key that names the exchange twice. */
  readonly fullMarketTimeAndSalesData = new Map<SymbolKey, TimeAndSalesEntity[]>();
  readonly mapTimeAndSalesStore = new Map<SymbolKey, TimeAndSalesEntity[]>();
  /** What the kept trades of a symbol add up to, with those that were dropped for newer ones. */
  readonly mapTimeAndSalesAccumulatedVolume = new Map<SymbolKey, number>();
  readonly $latestTradeEntity = new Map<SymbolKey, Subject<TradeUpdate>>();
  /** By symbol: who waits for its reference data. */
  readonly $replaySubscription = new Map<SymbolKey, Subscription>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceAnswerHandlers = inject(PriceAnswerHandlers);
  private readonly priceService = inject(PriceService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly dayPages = new Subject<ParsedPriceAnswer>();
  private numberOfPages = 0;
  private readonly withoutDecimals = new Map<SymbolKey, TimeAndSalesEntity[]>();
  /** By symbol: the newest trade that the followed watchlist has been told of. */
  private readonly lastTold = new Map<SymbolKey, TimeAndSalesEntity>();
  private readonly tradeNumbers = new TradeNumbers(exgSym => {
    this.renewList(exgSym);
  });

  constructor() {
    this.subscribeToRestNotification();
    inject(SessionEndService).onEnd(() => {
      this.forgetAll();
    });
  }

  /** The updates of a symbol, or of a market when its exchange is named twice. */
  getLatestTradeEntitySubscription(exgSym: SymbolPair): Subject<TradeUpdate> {
    const key = symbolKey(...exgSym);
    let updates = this.$latestTradeEntity.get(key);
    if (!updates) this.$latestTradeEntity.set(key, (updates = new Subject()));
    return updates;
  }

  getTimeAndSalesDataArray(exgSym: SymbolPair): Trades {
    return [...(this.mapTimeAndSalesStore.get(symbolKey(...exgSym)) ?? [])];
  }

  subscribeRealtimeTimeAndSales(subscribe: boolean, exgSym: SymbolPair): void {
    this.priceService.sendToPrice(subscribe, Channels.Price, { exgSym }, PriceMessageTypes.TimeAndSalesSymbol);
  }

  subscribeRealtimeFullMarketTimeAndSales(subscribe: boolean, exchangeCode: string): void {
    this.priceService.sendToPrice(
      subscribe,
      Channels.Price,
      { exgs: [exchangeCode] },
      PriceMessageTypes.TimeAndSalesFullMarket,
    );
  }

  /** Asks for trades of today that were made before the kept ones; they come as a new list. */
  requestEarlierTrades(exgSym: SymbolPair): void {
    const kept = this.mapTimeAndSalesStore.get(symbolKey(...exgSym))?.length ?? 0;
    const page = { pgi: Math.floor(kept / EARLIER_TRADES), pgs: EARLIER_TRADES };
    const token = `${EARLIER}|${symbolKey(...exgSym)}`;
    this.priceService.sendToPrice(
      true,
      Channels.PriceMeta,
      { exgSym, ...page, token },
      PriceMessageTypes.TimeAndSalesSymbol,
    );
  }

  /** Forgets the trades of a symbol, unless somebody else still follows them. */
  reset(exgSym: SymbolPair): void {
    const key = symbolKey(...exgSym);
    this.lastTold.delete(key);
    if (this.$latestTradeEntity.get(key)?.observed) return;
    this.mapTimeAndSalesStore.delete(key);
    this.mapTimeAndSalesAccumulatedVolume.delete(key);
  }

  /** Asks for a page of the whole day. The list that is kept stays as it is: it ends where screens do. */
  readDayPage(exgSym: SymbolPair, page: number): Observable<DayPage> {
    return defer(() => {
      const id = String(++this.numberOfPages);
      const parameters = { exgSym, pgi: page, pgs: DAY_PAGE_SIZE, token: `${DAY_PAGE}|${id}` };
      this.priceService.sendToPrice(true, Channels.PriceMeta, parameters, PriceMessageTypes.TimeAndSalesSymbol);
      return this.dayPages.pipe(
        filter(({ TKN }) => TKN?.[1] === id),
        take(1),
        map(({ TNS }) => this.readTrades(TNS)),
        map(trades => ({ trades, isLast: trades.length < DAY_PAGE_SIZE })),
      );
    });
  }

  /** A market without trades is answered by its name alone. */
  setFullMarketSnapshotData({ TNS, EXG }: ParsedPriceAnswer): void {
    const trades = this.readTrades(TNS);
    const exchangeCode = trades[0]?.exchangeCode ?? EXG;
    if (typeof exchangeCode !== 'string') {
      this.publishUnnamed(TNS, ([exchange, symbol]) => exchange === symbol);
      return;
    }
    const exgSym: SymbolPair = [exchangeCode, exchangeCode];
    const key = symbolKey(...exgSym);
    const former = this.fullMarketTimeAndSalesData.get(key) ?? [];
    this.tradeNumbers.takeList(exgSym, trades.reverse());
    const list = trades.length ? continueList(trades, former).slice(0, MOST_TRADES_OF_MARKET) : former;
    this.fullMarketTimeAndSalesData.set(key, [...list]);
    this.publish({ entity: [...list], exgSym, isFullMarketSnapShotArray: true });
  }

  /** Gives the trade the decimals of its symbol, as soon as they are known. */
  updateDecimalPlaces(trade: TimeAndSalesEntity): void {
    const exgSym: SymbolPair = [trade.exchangeCode, trade.symbolCode];
    const { isMetaLoaded, decimalPlaces } = this.exchangeDataStore.getOrAddStock(exgSym);
    if (isMetaLoaded) {
      trade.decimalPlaces = decimalPlaces;
      return;
    }
    const key = symbolKey(...exgSym);
    const waiting = this.withoutDecimals.get(key) ?? [];
    this.withoutDecimals.set(key, waiting);
    waiting.push(trade);
    if (waiting.length > MOST_TRADES_OF_MARKET) waiting.shift(); // a symbol may never be defined
    if (waiting.length === 1) this.awaitDecimals(exgSym, key);
  }

  /** Trades come over the socket and, earlier ones, as answers to requests. */
  subscribeToRestNotification(): void {
    this.priceAnswerHandlers.registerPriceHandler(PriceMessageTypes.TimeAndSalesSymbol, answer => {
      if (isSymbol(answer)) this.addTrade(answer);
      else if (answer.TKN?.[0] === DAY_PAGE) this.dayPages.next(answer);
      else this.takeList(answer);
    });
    this.priceAnswerHandlers.registerPriceHandler(PriceMessageTypes.TimeAndSalesFullMarket, answer => {
      if (isSymbol(answer)) this.addMarketTrade(answer);
      else this.setFullMarketSnapshotData(answer);
    });
  }

  private awaitDecimals(exgSym: SymbolPair, key: SymbolKey): void {
    const subscription = this.referenceDataService.whenLoaded(exgSym, ({ decimalPlaces }) => {
      for (const trade of this.withoutDecimals.get(key) ?? []) {
        trade.decimalPlaces = decimalPlaces;
        this.frameBatch.add(trade);
      }
      this.withoutDecimals.delete(key);
      this.$replaySubscription.delete(key);
    });
    this.$replaySubscription.set(key, subscription);
  }

  private addTrade(record: SymbolIdentity): void {
    const trade = this.readTrade(record);
    const exgSym: SymbolPair = [trade.exchangeCode, trade.symbolCode];
    const key = symbolKey(...exgSym);
    const trades = this.mapTimeAndSalesStore.get(key);
    if (!this.tradeNumbers.isNews(exgSym, trade, trades)) return;
    this.mapTimeAndSalesStore.set(key, addNewest(trades, trade, MOST_TRADES_OF_SYMBOL));
    this.addVolume(key, [trade]);
    this.publish({ entity: trade, exgSym });
    this.publishToWatchlist(key, [trade]);
  }

  private addMarketTrade(record: SymbolIdentity): void {
    const trade = this.readTrade(record);
    const exgSym: SymbolPair = [trade.exchangeCode, trade.exchangeCode];
    const key = symbolKey(...exgSym);
    const trades = this.fullMarketTimeAndSalesData.get(key);
    if (!this.tradeNumbers.isNews(exgSym, trade, trades)) return;
    this.fullMarketTimeAndSalesData.set(key, addNewest(trades, trade, MOST_TRADES_OF_MARKET));
    this.publish({ entity: trade, exgSym });
  }

  /** A list of the feed takes the place of what it repeats; a page of earlier trades goes behind what is kept. */
  private takeList({ TNS, TKN = [], SYM }: ParsedPriceAnswer): void {
    const trades = this.readTrades(TNS);
    const [first] = trades;
    const [kind, name = String(SYM)] = TKN;
    const exgSym = first ? ([first.exchangeCode, first.symbolCode] as const) : readSymbolKey(name);
    if (!exgSym) {
      this.publishUnnamed(TNS, ([exchangeCode, symbolCode]) => exchangeCode !== symbolCode);
      return;
    }
    const key = symbolKey(...exgSym);
    const isEarlier = kind === EARLIER;
    const kept = this.mapTimeAndSalesStore.get(key) ?? [];
    const newestFirst = trades.toReversed();
    const all = isEarlier ? withEarlier(kept, newestFirst) : continueList(newestFirst, kept);
    const known = new Set(all.some(trade => trade === kept.at(-1)) ? kept.map(tradeId) : []);
    if (!known.size) this.mapTimeAndSalesAccumulatedVolume.delete(key);
    const added = all.filter(trade => !known.has(tradeId(trade)));
    this.addVolume(key, added);
    const list = all.slice(0, MOST_TRADES_OF_SYMBOL);
    this.mapTimeAndSalesStore.set(key, list);
    this.publish({ entity: [...list], exgSym, isReset: true });
    if (isEarlier) return;
    this.tradeNumbers.takeList(exgSym, newestFirst);
    this.publishToWatchlist(key, tradesAfter(this.lastTold.get(key), trades));
  }

  /** A feed that is taken again begins with its list, whoever else holds it. */
  private renewList([exchangeCode, symbolCode]: SymbolPair): void {
    const isMarket = exchangeCode === symbolCode;
    const type = isMarket ? PriceMessageTypes.TimeAndSalesFullMarket : PriceMessageTypes.TimeAndSalesSymbol;
    const item = isMarket ? { exgs: [exchangeCode] } : { exgSym: [exchangeCode, symbolCode] as const };
    this.priceService.validateAndSendToPrice(true, Channels.Price, item, type);
  }

  private readTrades(records: unknown): TimeAndSalesEntity[] {
    return symbolsIn(records).map(record => this.readTrade(record));
  }

  private readTrade(record: object): TimeAndSalesEntity {
    const trade = new TimeAndSalesEntity(record);
    if (!trade.hasDecimals) this.updateDecimalPlaces(trade);
    return trade;
  }

  private addVolume(key: SymbolKey, trades: Trades): void {
    const volume = this.mapTimeAndSalesAccumulatedVolume.get(key) ?? 0;
    this.mapTimeAndSalesAccumulatedVolume.set(
      key,
      trades.reduce((sum, { lastQty }) => sum + lastQty, volume),
    );
  }

  /** A watchlist is followed like a market: under its name given twice, one trade after the other. */
  private publishToWatchlist(key: SymbolKey, oldestFirst: Trades): void {
    const { selectedWatchlistObject: watchlist, selectedWatchlistName: name = watchlist?.watchListName } = this;
    if (!this.isWatchlistSymbolTimeAndSales || !name || !watchlist?.symbols.includes(key)) return;
    for (const entity of oldestFirst) {
      this.publish({ entity, exgSym: [name, name] });
      this.lastTold.set(key, entity);
    }
  }

  private publish(update: TradeUpdate): void {
    this.$latestTradeEntity.get(symbolKey(...update.exgSym))?.next(update);
  }

  /** An empty list that names nobody may be that of anyone who waits. */
  private publishUnnamed(list: unknown, isMeant: (exgSym: SymbolPair) => boolean): void {
    if (!Array.isArray(list)) return;
    for (const [key, { observed }] of this.$latestTradeEntity) {
      const exgSym = readSymbolKey(key);
      const isWaiting = observed && !this.mapTimeAndSalesStore.has(key) && !this.fullMarketTimeAndSalesData.has(key);
      if (!exgSym || !isWaiting || !isMeant(exgSym) || !this.exchangeDataStore.getExchange(exgSym[0])) continue;
      this.publish({ entity: [], exgSym, isReset: true, isFullMarketSnapShotArray: exgSym[0] === exgSym[1] });
    }
  }

  private forgetAll(): void {
    for (const waiting of this.$replaySubscription.values()) waiting.unsubscribe();
    this.$replaySubscription.clear();
    this.withoutDecimals.clear();
    this.lastTold.clear();
    this.tradeNumbers.clear();
    this.fullMarketTimeAndSalesData.clear();
    this.mapTimeAndSalesStore.clear();
    this.mapTimeAndSalesAccumulatedVolume.clear();
  }
}

/** Newest first; the oldest make room. */
function addNewest(trades: TimeAndSalesEntity[] = [], trade: TimeAndSalesEntity, most: number): TimeAndSalesEntity[] {
  trades.unshift(trade);
  if (trades.length > most) trades.length = most;
  return trades;
}
