import { Injectable, inject } from '@angular/core';
import { Subscription, filter, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from './exchange-data-store';
import { StockEntity } from './stock-entity';

/** For everyone who needs the reference data of a symbol before he can go on. */
@Injectable({ providedIn: 'root' })
export class ReferenceDataService {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);

  /** Calls back once: at once when the data is there, else when the request for it has been answered. */
  whenLoaded(exgSym: SymbolPair, use: (stock: StockEntity) => void): Subscription {
    const stock = this.exchangeDataStore.getOrAddStock(exgSym);
    const waiting = stock.metaDataLoadedObserver.pipe(filter(Boolean), take(1)).subscribe(use);
    if (!waiting.closed) {
      this.priceService.sendToPrice(false, Channels.PriceMeta, { exgSyms: [exgSym] }, PriceMessageTypes.SymbolMeta);
    }
    return waiting;
  }
}
