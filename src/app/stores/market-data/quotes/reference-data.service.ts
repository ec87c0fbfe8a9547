import { Injectable, inject } from '@angular/core';
import { Subscription, filter, interval, merge, startWith, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from './exchange-data-store';
import { StockEntity } from './stock-entity';

/** A symbol that the back end doesn't know is not asked for without end. */
const MOST_RETRIES = 6;

/** For everyone who needs the reference data of a symbol before he can go on. */
@Injectable({ providedIn: 'root' })
export class ReferenceDataService {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);

  /** An answer may get lost, alone or with its line. */
  private readonly attempts = merge(
    inject(AcceptedLogins).on(Channels.PriceMeta),
    interval(TimeIntervals.TenSeconds).pipe(take(MOST_RETRIES)),
  ).pipe(startWith(undefined));

  /** Calls back once: at once when the data is there, else when a request for it has been answered. */
  whenLoaded(exgSym: SymbolPair, use: (stock: StockEntity) => void): Subscription {
    const stock = this.exchangeDataStore.getOrAddStock(exgSym);
    const waiting = stock.metaDataLoadedObserver.pipe(filter(Boolean), take(1)).subscribe(use);
    if (!waiting.closed) {
      const asking = this.attempts.subscribe(() => {
        this.priceService.sendToPrice(false, Channels.PriceMeta, { exgSyms: [exgSym] }, PriceMessageTypes.SymbolMeta);
      });
      waiting.add(asking);
    }
    return waiting;
  }
}
