/*
 * Keeps a symbol's price table current by joining its order book with the volume traded at each
 * price. Each subscriber gets a DayTally of its own, filled by the live trades and by the pages of
 * the day. A change of the book or of the tally is only a signal: the rows are then built anew
 * from both. The feeds are requested when a subscription starts and given up when it ends.
 */
import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  Observable,
  catchError,
  exhaustMap,
  expand,
  filter,
  map,
  merge,
  retry,
  startWith,
  tap,
  throttleTime,
  timeout,
} from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { LoggerService } from '@app/core/logging/logger.service';
import { PriceService } from '@app/core/price/price.service';
import { DepthDataStore } from '../depth/depth-data-store';
import { DayTally } from './day-tally';
import { DayPage, TimeAndSalesDataStore } from './time-and-sales-data-store';
import { TradingMatrixRow, tradingMatrix } from './trading-matrix';

/** Nobody reads faster. */
const LEAST_INTERVAL_MS = 250;
const MOST_TRIES = 3;
const { ShowAllLevels } = DepthDisplayLevels;

/** Joins the book of a symbol with what has been traded at each price. */
@Injectable({ providedIn: 'root' })
export class TradingMatrixDataStore {
  private readonly depthDataStore = inject(DepthDataStore);
  private readonly loggerService = inject(LoggerService);
  private readonly priceService = inject(PriceService);
  private readonly timeAndSalesDataStore = inject(TimeAndSalesDataStore);

  /** Takes the feeds of the symbol for as long as somebody listens. */
  getTradingMatrixData(exgSym: SymbolPair): Observable<readonly TradingMatrixRow[]> {
    return new Observable(subscriber => {
      const table = this.depthDataStore.getDepthByPriceSymbol(exgSym, ShowAllLevels);
      const tally = new DayTally();
      // Of a burst, the first change is drawn at once and the last one when the 250 ms are over,
      // so the final state is not left out. The values themselves are dropped: map reads table and
      // tally as they stand at that moment.
      const updates = this.changesOf(exgSym, tally)
        .pipe(
          throttleTime(LEAST_INTERVAL_MS, undefined, { leading: true, trailing: true }),
          map(() => tradingMatrix(table, tally.volumes)),
        )
        .subscribe(subscriber);
      // Comes after the subscription above, so that an answer to the request finds a listener.
      this.subscribeFeeds(true, exgSym);
      return () => {
        updates.unsubscribe();
        this.subscribeFeeds(false, exgSym);
      };
    });
  }

  private changesOf(exgSym: SymbolPair, tally: DayTally): Observable<unknown> {
    const trades = this.timeAndSalesDataStore.getLatestTradeEntitySubscription(exgSym);
    // A line that was lost brings the newest trades again, but not all that were made meanwhile.
    const lists = trades.pipe(filter(({ isReset }) => !!isReset));
    // Feed and pages may bring the same trade, so right volumes rely on DayTally counting it once.
    // startWith begins the first reading without a reset; exhaustMap ignores resets while a
    // reading is under way.
    return merge(
      this.depthDataStore.dataStoreUpdateNotify.pipe(filter(notice => isSameSymbol(notice.exgSym, exgSym))),
      trades.pipe(tap(({ entity }) => tally.add([entity].flat()))),
      lists.pipe(
        startWith(undefined),
        exhaustMap(() => this.readDay(exgSym)),
        tap(page => tally.add(page.trades)),
      ),
    );
  }

  /** Page by page, from the newest trades back to the first. */
  private readDay(exgSym: SymbolPair): Observable<DayPage> {
    // The time limit stands before retry and so starts anew with each try: one try and 3 - 1 = 2
    // repeats.
    const readPage = (number: number) =>
      this.timeAndSalesDataStore
        .readDayPage(exgSym, number)
        .pipe(timeout(TimeIntervals.SpinnerTimeout), retry(MOST_TRIES - 1));
    // Page 0 arrives with index 0 and leads to page 1, that one to page 2, until isLast. A failure
    // ends only this reading: pages already counted stay, and live trades go on, which an error
    // reaching merge would stop.
    return readPage(0).pipe(
      expand(({ isLast }, index) => (isLast ? EMPTY : readPage(index + 1))),
      catchError((error: unknown) => {
        this.loggerService.logWarning(`The trades of today can’t be had: ${String(error)}`, 'TradingMatrixDataStore');
        return EMPTY;
      }),
    );
  }

  private subscribeFeeds(isWanted: boolean, exgSym: SymbolPair): void {
    this.priceService.sendToPrice(isWanted, Channels.Price, { exgSym }, PriceMessageTypes.DepthByPriceAllRecords);
    this.timeAndSalesDataStore.subscribeRealtimeTimeAndSales(isWanted, exgSym);
  }
}
