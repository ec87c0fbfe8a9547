import { Injectable, Signal, computed, signal } from '@angular/core';
import { BehaviorSubject, Observable } from 'rxjs';
import { MasterDataLookups } from './master-data-lookups';

/** The sets of reference data without which the application isn't ready. */
export interface MasterDataLoaded {
  /** System segments. */
  readonly SD: boolean;
  /** Ticker definitions. */
  readonly TD: boolean;
  /** Global market summary. */
  readonly GMS: boolean;
}

const nothingLoaded: MasterDataLoaded = { SD: false, TD: false, GMS: false };

/** Loads the reference data of the price back end and keeps it up to date on the device. */
@Injectable({ providedIn: 'root' })
export class PriceMasterDataStore extends MasterDataLookups {
  /** An answer to a request for segments is awaited. */
  isMasterDataDirty = true;
  readonly masterDataLoaded$ = new BehaviorSubject(nothingLoaded);
  private readonly loaded = signal(nothingLoaded);
  readonly isSystemDataLoaded: Signal<boolean> = computed(() => this.loaded().SD);
  readonly isTickerDataLoaded: Signal<boolean> = computed(() => this.loaded().TD);
  readonly isMarketSummaryLoaded: Signal<boolean> = computed(() => this.loaded().GMS);

  getMasterDataLoadedObserver(): Observable<MasterDataLoaded> {
    return this.masterDataLoaded$;
  }

  /** Restores what the device has; resolves when all of it has been applied. */
  async LoadExchangeMetaStatic(): Promise<void> {
    await this.restoreMasterDataFromCache();
  }

  async loadMasterDataFromDataFiles(): Promise<void> {
    await Promise.resolve();
  }

  async restoreMasterDataFromCache(): Promise<void> {
    await Promise.resolve();
  }

  resetDataStoreOnLanguageChange(): void {
    this.metaSegments.clear();
  }
}
