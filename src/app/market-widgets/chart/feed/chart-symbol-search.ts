/*
 * Finds symbols for a chart and narrows them by exchange and asset class. `find` turns text and
 * choices into a request to `QuickSymbolSearch`, whose answer comes back as a signal. From it
 * `setFilteredSymbols` derives the list to show, while an effect writes the symbols found into the
 * store of quotes. The exchanges on offer are derived from settings, user state and the page's
 * list. The class is not provided in root, so whoever uses it must provide it together with
 * `QuickSymbolSearch`.
 */
import { Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { QuickSymbolSearch } from '@app/widget-framework/symbol-search-field/quick-symbol-search';
import { UserState } from '@auth/user-state';

const { Equity, Options, FixedIncome, Index, ETF, Forex, Commodity } = AssetClassTypes;
/**
 * Asked for when no type has been selected.
 */
const searchedClasses: readonly AssetClassTypes[] = [Equity, Options, FixedIncome, Index, ETF, Forex, Commodity];
/** Contracts are found from the stock behind them. */
const OPTIONS_EXCHANGE = 'OPRA';

/**
 * One entry in the choice of exchanges: `value` is what `find` takes, `name` is for reading.
 */
export interface ExchangeChoice {
  /** Empty for all of them. */
  readonly value: string;
  /**
   * The description of the exchange, or its code where none is known.
   */
  readonly name: string;
}

/** The search of a chart: by text, exchange and type. */
@Injectable()
export class ChartSymbolSearch {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly preferenceService = inject(PreferenceService);
  private readonly texts = injectTexts();
  private readonly userState = UserState.getInstance();
  private readonly search = inject(QuickSymbolSearch);

  /** The page offers no others. */
  readonly customExchangeList = signal<readonly string[]>([]);
  /** An asset class as text; empty for all of them. */
  readonly selectedSymbolType = signal('');
  readonly isWaiting = this.search.isWaiting;
  readonly answer = this.search.shown;

  private readonly preferdExchanges = computed(() => this.getUserSearchPreferences());
  /**
   * Sorted by name and not by code. The entry for all sources is outside the sorting and so stays
   * first; `sort` works on the new array from `map`, not on the list of codes.
   */
  readonly exchangeArrayObj = computed((): readonly ExchangeChoice[] => {
    const exchanges = this.preferdExchanges().map(code => ({ value: code, name: this.nameOf(code) }));
    return [
      { value: '', name: this.texts.APP_SEARCH_ALL_SOURCES },
      ...exchanges.sort((one, other) => one.name.localeCompare(other.name)),
    ];
  });
  /**
   * Narrows the present answer as soon as the type changes, without a new request. It is an empty
   * list as long as there is no answer.
   */
  readonly setFilteredSymbols = computed(() => {
    const type = this.selectedSymbolType();
    const symbols = this.answer()?.symbols ?? [];
    // The selected type is text and the asset class a number, so they are compared as numbers.
    return type === '' ? symbols : symbols.filter(({ assetClass }) => assetClass === Number(type));
  });

  constructor() {
    this.search.token = 'tv_chart';
    effect(() => {
      const symbols = this.answer()?.symbols ?? [];
      // Only a new answer may run the effect. Signals read while the store is written to would
      // otherwise become triggers too, and old search results could be written again.
      untracked(() => {
        for (const symbol of symbols) {
          this.exchangeDataStore.getOrAddStock([symbol.exchangeCode, symbol.symbolCode]).setValues(symbol);
        }
      });
    });
  }

  /** The type is asked for too: an answer holds the first matches only, and there may be others of the type. */
  find(text: string, exchange: string, isTyping = true): void {
    // An empty `exchange` means all that are offered, not all there are. The type is read at the
    // time of the call, so after a change of type `find` has to be called again to get more
    // matches.
    const exchangeList = exchange ? [exchange] : this.preferdExchanges();
    const type = this.selectedSymbolType();
    this.search.search(text, { exchangeList, assetClasses: type ? [Number(type)] : searchedClasses }, isTyping);
  }

  private getUserSearchPreferences(): readonly string[] {
    const preference = this.preferenceService.getPrefAsStringArray(Preferences.SearchSelectedExchanges);
    const chosen: readonly string[] | undefined = Array.isArray(preference) ? preference : undefined;
    const custom = this.customExchangeList();
    // A page's list is cut down to the user's choice, or taken whole where there is none: NYSE and
    // AMEX with only NYSE chosen leave NYSE. Without a page's list the choice itself counts, and
    // without that the list of the user state.
    const offered = custom.length
      ? custom.filter(code => chosen?.includes(code) ?? true)
      : (chosen ?? this.userState.searchableExchangeList);
    return offered.filter(code => code !== OPTIONS_EXCHANGE);
  }

  private nameOf(code: string): string {
    const { longDesc } = this.exchangeDataStore.getOrAddExchange(code).live();
    return isKnownText(longDesc) ? longDesc : code;
  }
}
