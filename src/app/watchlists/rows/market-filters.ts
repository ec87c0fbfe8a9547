/*
 * Works out which sectors and sub-markets a full-market list can be narrowed by, and which of them
 * hold now. The results are computed from the list and the master data, so they change with
 * either; for another kind of list there is no exchange code, and no sectors are offered.
 */
import { Signal, computed, inject } from '@angular/core';
import { WatchlistKind } from '@app/constants/watchlists';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MasterDataType } from '@app/stores/market-data/master-data/master-data-type';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { MarketLook, OfferedList } from '../lists/offered-list';
import { ALL_SECTORS } from './market-rows';

export interface FilterOption {
  readonly id: string;
  readonly name: string;
  /** Code of a flag before the name. */
  readonly flag?: string;
}

/** What a whole market can be narrowed by, and how it is. To be made where injection is possible. */
export class MarketFilters {
  private readonly texts = injectTexts();
  private readonly masterDataStore = inject(PriceMasterDataStore);

  readonly sectors = computed((): readonly FilterOption[] => {
    const exchange = this.exchangeCode();
    if (!exchange) return [];
    const sectors = this.masterDataStore.getSectors(exchange);
    const all = { id: ALL_SECTORS, name: this.texts.ALL_SECTORS };
    return [all, ...sectors.map(({ id, description }) => ({ id: String(id), name: description }))];
  });

  readonly subMarkets = computed((): readonly FilterOption[] =>
    this.subMarketRecords().map(({ marketID, longDesc }) => ({ id: marketID, name: longDesc })),
  );

  /** With what holds until the customer has chosen. */
  readonly look = computed((): MarketLook => {
    // Works on a copy: defaults are filled in for reading and are not stored with the list.
    const { look } = this.list() ?? {};
    const { selectedSector, selectedSubMarket, ...others }: MarketLook = look ?? {};
    const markets = this.subMarketRecords();
    // The record flagged 1 wins, else the last one: of A, B and C without a flag, C is taken. With
    // no records the result is empty, which marketRows() takes as no narrowing.
    const first = markets.find(market => Number(market.default) === 1) ?? markets.at(-1);
    return {
      ...others,
      selectedSector: selectedSector ?? ALL_SECTORS,
      selectedSubMarket: selectedSubMarket ?? first?.marketID ?? '',
    };
  });

  private readonly exchangeCode = computed(() => {
    // Read for the dependency, so that everything built on the code is computed again once the
    // master data are loaded.
    this.masterDataStore.isSystemDataLoaded();
    const list = this.list();
    return list?.type === WatchlistKind.FullMarket ? list.id : undefined;
  });

  private readonly subMarketRecords = computed(() => {
    this.masterDataStore.isSystemDataLoaded();
    const markets = this.masterDataStore.getMasterDataByType(MasterDataType.SubMarket);
    return Object.values(markets[this.exchangeCode() ?? ''] ?? {});
  });

  /**
   * The fields above use the list inside computed callbacks, which first run when read, after it
   * has been assigned.
   */
  constructor(private readonly list: Signal<OfferedList | undefined>) {}
}
