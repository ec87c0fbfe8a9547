import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, distinctUntilChanged, filter, map, merge, skip, throttleTime } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { PriceService } from '@app/core/price/price.service';
import { PriceMasterDataStore } from '../../market-data/master-data/price-master-data-store';
import { StoreProfileDataStore } from '../../market-data/profiles/store-profile-data-store';
import { StoreProfileEntity } from '../../market-data/profiles/store-profile-entity';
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
  private readonly priceService = inject(PriceService);
  private stocks: ReadonlySet<StockEntity> = new Set();
  private awaited: ReadonlySet<StockEntity> = new Set();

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
    const unknown = [...this.stocks].filter(stock => !stock.isMetaLoaded);
    const exgSyms = unknown
      .filter(stock => !this.awaited.has(stock))
      .map(({ exchangeCode, symbolCode }) => [exchangeCode, symbolCode] as const);
    this.awaited = new Set(unknown);
    if (exgSyms.length) {
      this.priceService.sendToPrice(false, Channels.PriceMeta, { exgSyms }, PriceMessageTypes.SymbolMeta);
    }
  }

  /** True when something that was missing has arrived. */
  private takeReferenceData(): boolean {
    const missing = [...this.awaited].filter(stock => !stock.isMetaLoaded);
    if (missing.length === this.awaited.size) return false;
    this.awaited = new Set(missing);
    return true;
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
