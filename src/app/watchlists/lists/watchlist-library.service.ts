/*
 * Collects what a customer can open as a watchlist into one list in his stored order. Four
 * computed sources map their own data to a common shape, allWatchlists joins them, and keepOrder
 * writes a new order back to the preferences. Settings are read through read(), which touches the
 * preference revision first, so that computed values can follow changed preferences. The paths
 * from pathOf have to match the records that those sources read, because settings written there
 * come back as the look of a list.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { ALL_BONDS, WatchlistKind } from '@app/constants/watchlists';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { SharedWatchlist, WatchlistLook } from '@app/core/preferences/watchlist-entry';
import { MasterDataType } from '@app/stores/market-data/master-data/master-data-type';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { WatchedBonds } from '@app/stores/store-lists/watched-bonds';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { UserState } from '@auth/user-state';
import { DefinedList, MarketList, OfferedList, OwnList } from './offered-list';
import { inKeptOrder, reorder } from './row-order';

interface DefinedLook extends WatchlistLook {
  /** The customer's own order. */
  readonly symbols?: readonly SymbolPair[];
}

/**
 * Two arrays with the same contents are not equal in JavaScript, so current and stored pairs are
 * compared by this key.
 */
const keyOf = (pair: SymbolPair) => symbolKey(...pair);

/** Every watchlist that the customer can open: his own, those of the brokerage and whole markets. */
@Injectable({ providedIn: 'root' })
export class WatchlistLibrary {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly texts = injectTexts();
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userState = UserState.getInstance();
  private readonly watchedBonds = inject(WatchedBonds);
  /** Names of exchanges come and change with the reference data. */
  private readonly exchangeNews = signal(0);

  readonly ownLists = computed(() => {
    // Without fixed income the general lists take the place of all own lists, so the lists left
    // out are missing from allWatchlists and find() too.
    const hasBonds = this.tradeHelperService.isFixedIncomeEnabled();
    const lists = hasBonds ? this.sharedWatchlists.lists() : this.sharedWatchlists.getGeneralLists();
    return lists.map(ownList);
  });

  /** In the customer's order. */
  readonly allWatchlists = computed((): readonly OfferedList[] => {
    const lists = [...this.ownLists(), ...this.definedLists(), ...this.bondLists(), ...this.marketLists()];
    // Stored ids win over stored names. Even an empty array of ids counts, since [] is truthy;
    // names are used only where no ids are stored.
    const ids = this.read<readonly string[]>(Preferences.SortedWatchlistIds);
    if (ids) return inKeptOrder(lists, ids, ({ id }) => id);
    const names = this.read<readonly string[]>(Preferences.SortedWatchlistsOrder) ?? [];
    return inKeptOrder(lists, names, list => this.storedNameOf(list));
  });

  private readonly definedLists = computed((): readonly DefinedList[] => {
    // Stays empty until the system data is loaded, so the segments and tickers below are not read
    // before that.
    if (!this.masterDataStore.isSystemDataLoaded()) return [];
    const { WatchListDef, WatchListDefEx } = MasterDataSegment;
    const { metaSegments } = this.masterDataStore;
    const tickers = this.masterDataStore.getMasterDataByType(MasterDataType.WatchListTickerDefs);
    const looks = this.read<Readonly<Record<string, DefinedLook>>>(Preferences.DefinedWatchlists);
    // Both segments become lists of the same kind. A list without tickers gets no symbols, and one
    // without stored settings an empty look, so readers need no check for undefined.
    return [...metaSegments.get(WatchListDef), ...metaSegments.get(WatchListDefEx)].map(
      ({ id, description, countryCode }) => ({
        id,
        type: WatchlistKind.Defined,
        displayWLName: description,
        cssCountryCode: (countryCode ?? '').toLowerCase(),
        isForBonds: false,
        symbols: inKeptOrder(tickers[id] ?? [], looks?.[id]?.symbols?.map(keyOf) ?? [], keyOf),
        look: looks?.[id] ?? {},
      }),
    );
  });

  /** All that there are, once the list has been opened. */
  private readonly bondLists = computed((): readonly DefinedList[] => {
    if (!this.tradeHelperService.isFixedIncomeEnabled()) return [];
    // The look lies under ALL_BONDS in the same preference as those of the defined lists. That is
    // why this list can carry the type Defined and pathOf needs no case for it.
    const look = this.read<Readonly<Record<string, DefinedLook>>>(Preferences.DefinedWatchlists)?.[ALL_BONDS];
    const symbols = inKeptOrder(this.watchedBonds.all, look?.symbols?.map(keyOf) ?? [], keyOf);
    const { BONDS_SUKUK } = this.texts;
    const type = WatchlistKind.Defined;
    const names = { displayWLName: BONDS_SUKUK, cssCountryCode: '' };
    return [{ id: ALL_BONDS, type, ...names, isForBonds: true, symbols, look: look ?? {} }];
  });

  private readonly marketLists = computed((): readonly MarketList[] => {
    // The value is not used: reading the signal makes this computed depend on it, so that longDesc
    // is read again after exchange data has changed.
    this.exchangeNews();
    const looks = this.read<Readonly<Record<string, MarketList['look']>>>(Preferences.FullMarketWatchlist);
    return this.userState.defaultExchangeList.map(id => {
      const exchange = this.exchangeDataStore.getOrAddExchange(id);
      // Spreading undefined gives {}, so a market without settings still has a look.
      const look = { ...looks?.[id] };
      return {
        id,
        type: WatchlistKind.FullMarket,
        displayWLName: exchange.longDesc,
        isForBonds: false,
        exchange,
        look,
      };
    });
  });

  /**
   * takeUntilDestroyed() without an argument needs an injection context, which the constructor
   * provides.
   */
  constructor() {
    this.exchangeDataStore
      .getExchangeMetaUpdateNotify()
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        // The number has no meaning of its own. It only has to differ from the last one, as a
        // signal set to an equal value notifies nobody.
        this.exchangeNews.update(count => count + 1);
      });
  }

  /** Puts the lists into this order; what the customer can't see today keeps its place among them. */
  keepOrder(ids: readonly string[]): void {
    const lists = new Map(this.allWatchlists().map(list => [list.id, list]));
    const former = this.read<readonly string[]>(Preferences.SortedWatchlistIds) ?? [];
    // The Set joins former and current ids without duplicates, the former first. With a, x, b
    // stored and a, b, c visible, reorder gets a, x, b, c, so the hidden x is not lost.
    const order = reorder([...new Set([...former, ...lists.keys()])], ids);
    this.preferenceService.setStringPrefArray(Preferences.SortedWatchlistIds, order);
    // Hidden lists are looked up by id. An id without any name gives [], which flatMap drops, so
    // there can be fewer names than ids.
    const names = order.flatMap(id => {
      const list = lists.get(id);
      return list ? this.storedNameOf(list) : (this.sharedWatchlists.storedNameOf(id) ?? []);
    });
    this.preferenceService.setStringPrefArray(Preferences.SortedWatchlistsOrder, names); // for other editions
    this.preferenceService.savePreferences(true);
  }

  /** The first of these that there still is, or else the customer's first list. */
  find(...ids: readonly string[]): OfferedList | undefined {
    const lists = new Map(this.allWatchlists().map(list => [list.id, list]));
    // Ids are tried in the order given: for x and b, where x is gone, b is found. Without any own
    // list the first of all lists is taken, and undefined remains when there is none.
    const id = ids.find(id => lists.has(id)) ?? this.ownLists()[0]?.id;
    return id === undefined ? this.allWatchlists()[0] : lists.get(id);
  }

  /** Where the settings of a list are kept; undefined when it has been deleted. */
  pathOf({ type, id }: OfferedList): string | undefined {
    switch (type) {
      case WatchlistKind.Custom:
        return this.sharedWatchlists.pathOf(id);
      case WatchlistKind.Defined:
        return `${Preferences.DefinedWatchlists}.${id}`;
      case WatchlistKind.FullMarket:
        return `${Preferences.FullMarketWatchlist}.${id}`;
    }
  }

  /**
   * Writing names in keepOrder and matching them in allWatchlists both go through here; if they
   * differed, an order stored by name would no longer match.
   */
  private storedNameOf({ id, displayWLName }: OfferedList): string {
    return this.sharedWatchlists.storedNameOf(id) ?? displayWLName;
  }

  private read<T>(preference: Preferences): T | undefined {
    // Called for its effect on computed callers, which are to run again when preferences change. T
    // is merely asserted: nothing here checks the shape of what was stored.
    this.preferenceService.revision();
    return this.preferenceService.getPrefAsStringArray<T>(preference);
  }
}

function ownList({
  id,
  watchListName,
  displayWLName = watchListName,
  type,
  symbols = [],
  ...look
}: SharedWatchlist): OwnList {
  // The stored type is compared as a string. Lists of bonds become Custom as well and differ by
  // isForBonds, while all properties not named in the parameter end up in the look.
  const isForBonds = type === String(WatchlistKind.FixedIncome);
  return { id, type: WatchlistKind.Custom, displayWLName, isForBonds, symbols, look };
}
