import { Injectable, inject } from '@angular/core';
import { Observable, filter, map, merge, throttleTime } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/market-screens';
import { PriceService } from '@app/core/price/price.service';
import { DepthDataStore } from '../depth/depth-data-store';
import { TimeAndSalesDataStore } from './time-and-sales-data-store';
import { TradingMatrixRow, tradingMatrix } from './trading-matrix';

/** Nobody reads faster. */
const LEAST_INTERVAL_MS = 250;
const { ShowAllLevels } = DepthDisplayLevels;

/** Joins the book of a symbol with what has been traded at each price. */
@Injectable({ providedIn: 'root' })
export class TradingMatrixDataStore {
  private readonly depthDataStore = inject(DepthDataStore);
  private readonly priceService = inject(PriceService);
  private readonly timeAndSalesDataStore = inject(TimeAndSalesDataStore);

  /** Takes the feeds of the symbol for as long as somebody listens. */
  getTradingMatrixData(exgSym: SymbolPair): Observable<readonly TradingMatrixRow[]> {
    return new Observable(subscriber => {
      const table = this.depthDataStore.getDepthByPriceSymbol(exgSym, ShowAllLevels);
      const rows = () => tradingMatrix(table, this.timeAndSalesDataStore.getTimeAndSalesDataArray(exgSym));
      const updates = this.changesOf(exgSym)
        .pipe(throttleTime(LEAST_INTERVAL_MS, undefined, { leading: true, trailing: true }), map(rows))
        .subscribe(subscriber);
      this.subscribeFeeds(true, exgSym);
      return () => {
        updates.unsubscribe();
        this.subscribeFeeds(false, exgSym);
      };
    });
  }

  private changesOf([exchange, symbol]: SymbolPair): Observable<unknown> {
    const ofBook = filter(
      ({ exgSym }: { readonly exgSym: SymbolPair }) => exgSym[0] === exchange && exgSym[1] === symbol,
    );
    return merge(
      this.depthDataStore.dataStoreUpdateNotify.pipe(ofBook),
      this.timeAndSalesDataStore.getLatestTradeEntitySubscription([exchange, symbol]),
    );
  }

  private subscribeFeeds(isWanted: boolean, exgSym: SymbolPair): void {
    this.priceService.sendToPrice(isWanted, Channels.Price, { exgSym }, PriceMessageTypes.DepthByPriceAllRecords);
    this.timeAndSalesDataStore.subscribeRealtimeTimeAndSales(isWanted, exgSym);
  }
}
