import { Injectable, Injector, inject } from '@angular/core';
import { BehaviorSubject, Observable, Subject } from 'rxjs';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { FrameBatch } from '@app/core/live/frame-batch';
import { SessionEndService } from '@app/core/events/session-end.service';
import { BaseDataStore } from './base-data-store';
import { ExchangeEntity } from './exchange-entity';
import { quoteOf } from './quote-fields';
import { StockEntity } from './stock-entity';

/** Keeps the one entity of every exchange and, through them, of every symbol. */
@Injectable({ providedIn: 'root' })
export class ExchangeDataStore extends BaseDataStore {
  private static instance: ExchangeDataStore | undefined;

  private readonly injector = inject(Injector);
  private readonly frameBatch = inject(FrameBatch);
  private readonly exchanges = new Map<string, ExchangeEntity>();
  private readonly stockUpdates = new Subject<string>();
  private readonly exchangeMetaUpdates = new BehaviorSubject(false);

  constructor() {
    super();
    ExchangeDataStore.instance = this;
    inject(SessionEndService).onEnd(() => {
      this.forgetUser();
    });
  }

  /** For plain functions such as the value formatters of grids. */
  static getInstance(): ExchangeDataStore {
    if (!ExchangeDataStore.instance) throw new Error('The exchange data store has not been created yet');
    return ExchangeDataStore.instance;
  }

  getOrAddExchange(exchangeCode: string): ExchangeEntity {
    let exchange = this.exchanges.get(exchangeCode);
    if (!exchange) {
      exchange = new ExchangeEntity(this.injector, exchangeCode);
      this.exchanges.set(exchangeCode, exchange);
    }
    return exchange;
  }

  getExchange(exchangeCode: string): ExchangeEntity | undefined {
    return this.exchanges.get(exchangeCode);
  }

  getOrAddStock([exchangeCode, symbolCode]: SymbolPair): StockEntity {
    return this.getOrAddExchange(exchangeCode).getOrAddStock(symbolCode);
  }

  *stocks(): Iterable<StockEntity> {
    for (const { stockStore } of this.exchanges.values()) yield* stockStore.values();
  }

  /** A stock that no exchange knows: a placeholder, or the row of a strategy with several legs. */
  getEmptyStock(): StockEntity {
    return new StockEntity(this.injector);
  }

  /** The symbol key of each stock to which prices have been applied. */
  getStockDataUpdateNotify(): Observable<string> {
    return this.stockUpdates;
  }

  /** True once the reference data of the exchanges has been applied, and again each time it has changed. */
  getExchangeMetaUpdateNotify(): Observable<boolean> {
    return this.exchangeMetaUpdates;
  }

  /** To be called by whoever applies prices. */
  notifyStockDataUpdate(stock: StockEntity): void {
    if (this.stockUpdates.observed) this.stockUpdates.next(stock.exgStock);
  }

  /** To be called by whoever applies reference data of exchanges, or what the user has of them. */
  notifyExchangeMetaUpdate(): void {
    for (const exchange of this.exchanges.values()) {
      exchange.updateStocks();
      this.frameBatch.add(exchange);
    }
    this.exchangeMetaUpdates.next(true);
  }

  /** Entities that screens still hold are not updated any more. */
  clearStore(): void {
    this.exchanges.clear();
    this.exchangeMetaUpdates.next(false);
  }

  /** Markets, feed levels and what came at these levels are the user's own. */
  private forgetUser(): void {
    const unquoted = quoteOf(this.getEmptyStock());
    for (const exchange of this.exchanges.values()) {
      exchange.isDefaultMarket = false;
      exchange.priceSubscriptionLevel = PriceSubscriptionLevels.Delayed;
      exchange.updateStocks();
      for (const stock of exchange.stockStore.values()) stock.forgetQuote(unquoted);
    }
  }
}
