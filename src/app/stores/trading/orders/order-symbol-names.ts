import { Injectable, inject } from '@angular/core';
import { Observable, Subject, Subscription, filter, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { PriceService } from '@app/core/price/price.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';

/** Orders may be in symbols of which nothing is known yet: asks for their reference data, once a symbol. */
@Injectable({ providedIn: 'root' })
export class OrderSymbolNames {
  private readonly priceService = inject(PriceService);
  private readonly waiting = new Map<StockEntity, Subscription>();
  private readonly loaded = new Subject<StockEntity>();

  /** The stocks whose names have arrived. */
  get loadedStocks(): Observable<StockEntity> {
    return this.loaded;
  }

  request(stock: StockEntity): void {
    if (stock.isMetaLoaded || this.waiting.has(stock)) return;
    const wait = stock.metaDataLoadedObserver.pipe(filter(Boolean), take(1)).subscribe(() => {
      this.waiting.delete(stock);
      this.loaded.next(stock);
    });
    this.waiting.set(stock, wait);
    const exgSyms = [[stock.exchangeCode, stock.symbolCode]] as const;
    this.priceService.sendToPrice(true, Channels.PriceMeta, { exgSyms }, PriceMessageTypes.SymbolMeta);
  }

  /** Whoever comes after this session asks anew. */
  stopWaiting(): void {
    for (const wait of this.waiting.values()) wait.unsubscribe();
    this.waiting.clear();
  }
}
