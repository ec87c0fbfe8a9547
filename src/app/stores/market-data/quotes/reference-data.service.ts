import { Injectable, Injector, inject } from '@angular/core';
import { Subscription, filter, interval, startWith, switchMap, take } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { DataService } from '@app/core/connections/data.service';
import { PriceService } from '@app/core/price/price.service';
import { ExchangeDataStore } from './exchange-data-store';
import { StockEntity } from './stock-entity';

/** A symbol that the back end doesn't know is not asked for without end: once it has been silent so often, there is none. */
const MOST_QUESTIONS = 3;

/** For everyone who needs the reference data of a symbol before he can go on. */
@Injectable({ providedIn: 'root' })
export class ReferenceDataService {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceService = inject(PriceService);
  private readonly injector = inject(Injector);

  /** Counts the questions of each line: an answer may get lost, alone or with its line. */
  private readonly attempts = inject(AcceptedLogins)
    .on(Channels.PriceMeta)
    .pipe(
      startWith(undefined),
      switchMap(() => interval(TimeIntervals.TenSeconds).pipe(startWith(-1), take(MOST_QUESTIONS + 1))),
    );

  /** Calls back once: at once when the data is there, else when a request for it has been answered. */
  whenLoaded(exgSym: SymbolPair, use: (stock: StockEntity) => void): Subscription {
    const stock = this.exchangeDataStore.getOrAddStock(exgSym);
    const waiting = stock.metaDataLoadedObserver.pipe(filter(Boolean), take(1)).subscribe(use);
    if (!waiting.closed) {
      const asking = this.attempts.subscribe(repetition => {
        if (repetition < MOST_QUESTIONS - 1) this.ask(exgSym);
        else if (this.injector.get(DataService).isReady(Channels.PriceMeta)) stock.noteMissing();
      });
      waiting.add(asking);
    }
    return waiting;
  }

  private ask(exgSym: SymbolPair): void {
    this.priceService.sendToPrice(false, Channels.PriceMeta, { exgSyms: [exgSym] }, PriceMessageTypes.SymbolMeta);
  }
}
