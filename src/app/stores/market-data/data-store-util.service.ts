import { Injectable, inject } from '@angular/core';
import { PriceMasterDataStore } from './master-data/price-master-data-store';
import { ExchangeDataStore } from './quotes/exchange-data-store';

/** Further stores whose texts depend on the language. */
export type LanguageDependentStore = 'announcements' | 'portfolio' | 'tradeUser';

/** Empties the stores whose content depends on the language, when the user changes it. */
@Injectable({ providedIn: 'root' })
export class DataStoreUtilService {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly resets = new Map<LanguageDependentStore, () => void>();
  private readonly furtherResets: (() => void)[] = [];

  /** Each of these stores registers its reset when it is created: before that it has nothing to forget. */
  registerReset(store: LanguageDependentStore, reset: () => void): void {
    this.resets.set(store, reset);
  }

  /** For every other store that holds texts of the old language, or entities that are replaced with it. */
  onLanguageChange(reset: () => void): void {
    this.furtherResets.push(reset);
  }

  /** The order matters: what is restored in the end fills entities that are new by then. */
  clearOnLanguageChange(): void {
    this.exchangeDataStore.clearStore();
    for (const reset of this.furtherResets) reset();
    this.resets.get('announcements')?.();
    this.priceMasterDataStore.resetDataStoreOnLanguageChange();
    this.resets.get('portfolio')?.();
    this.resets.get('tradeUser')?.();
    void this.priceMasterDataStore.restoreMasterDataFromCache();
  }
}
