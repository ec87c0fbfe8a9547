import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subscription, distinctUntilChanged, filter, map, merge, skip, throttleTime } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { PriceMasterDataStore } from '../../market-data/master-data/price-master-data-store';
import { StoreProfileDataStore } from '../../market-data/profiles/store-profile-data-store';
import { StoreProfileEntity } from '../../market-data/profiles/store-profile-entity';
import { ReferenceDataService } from '../../market-data/quotes/reference-data.service';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { HoldingEntity } from '../holdings/holding-entity';

export interface HeldStockListeners {
  /** Units, currencies and classes are known that were not before. */
  readonly referenceDataLoaded: () => void;
  /** At most once a second. */
  readonly pricesChanged: () => void;
}

/** Follows the instruments that are held. What nobody knows of them yet is asked for: no position can be valued without. */
export class HeldStocks {
  private readonly referenceDataService = inject(ReferenceDataService);
  private stocks: ReadonlySet<StockEntity> = new Set();
  private readonly awaited = new Map<StockEntity, Subscription>();

  /** To be created with a store, as its fields are. */
  constructor({ referenceDataLoaded, pricesChanged }: HeldStockListeners) {
    const flushed = inject(FrameBatch).flushed.pipe(takeUntilDestroyed());
    merge(flushed.pipe(filter(() => this.takeReferenceData())), systemDataLoads()).subscribe(referenceDataLoaded);
    merge(flushed.pipe(filter(changed => this.hasAnyOf(changed))), this.productPrices())
      .pipe(throttleTime(TimeIntervals.OneSecond, undefined, { leading: true, trailing: true }))
      .subscribe(pricesChanged);
  }

  follow(holdings: readonly HoldingEntity[]): void {
    this.stocks = new Set(holdings.flatMap(({ stockObject }) => stockObject ?? []));
    for (const stock of [...this.awaited.keys()].filter(stock => !this.stocks.has(stock))) this.stopWaiting(stock);
    for (const stock of this.stocks) if (!stock.isMetaLoaded && !this.awaited.has(stock)) this.await(stock);
  }

  private await(stock: StockEntity): void {
    const pair = [stock.exchangeCode, stock.symbolCode] as const;
    this.awaited.set(
      stock,
      this.referenceDataService.whenLoaded(pair, () => undefined),
    );
  }

  private stopWaiting(stock: StockEntity): void {
    this.awaited.get(stock)?.unsubscribe();
    this.awaited.delete(stock);
  }

  /** True when something that was missing has arrived. */
  private takeReferenceData(): boolean {
    const arrived = [...this.awaited.keys()].filter(stock => stock.isMetaLoaded);
    for (const stock of arrived) this.stopWaiting(stock);
    return arrived.length > 0;
  }

  /** Funds have no feed: their price comes with their profile. */
  private productPrices(): Observable<unknown> {
    const { $dataLoaded } = inject(StoreProfileDataStore);
    return $dataLoaded.pipe(
      filter(product => !!product && this.hasProduct(product)),
      takeUntilDestroyed(),
    );
  }

  private hasProduct({ exchangeCode, symbolCode }: StoreProfileEntity): boolean {
    return [...this.stocks].some(stock => stock.exchangeCode === exchangeCode && stock.symbolCode === symbolCode);
  }

  private hasAnyOf(changed: ReadonlySet<LiveEntity>): boolean {
    return [...this.stocks].some(stock => changed.has(stock));
  }
}

/** Currencies and their units may come after the first holdings. */
function systemDataLoads(): Observable<unknown> {
  const loads = inject(PriceMasterDataStore).masterDataLoaded$.pipe(map(({ SD }) => SD));
  return loads.pipe(distinctUntilChanged(), skip(1), filter(Boolean), takeUntilDestroyed());
}
