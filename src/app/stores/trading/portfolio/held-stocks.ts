import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, throttleTime } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LiveEntity } from '@app/core/live/live-entity';
import { PriceService } from '@app/core/price/price.service';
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
    flushed.pipe(filter(() => this.takeReferenceData())).subscribe(referenceDataLoaded);
    flushed
      .pipe(
        filter(changed => this.hasAnyOf(changed)),
        throttleTime(TimeIntervals.OneSecond, undefined, { leading: true, trailing: true }),
      )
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

  private hasAnyOf(changed: ReadonlySet<LiveEntity>): boolean {
    return [...this.stocks].some(stock => changed.has(stock));
  }
}
