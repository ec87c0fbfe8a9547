import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, debounceTime } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { instrumentTypes } from '@app/config/instrument-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SearchType } from '@app/constants/market-screens';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { generateKey } from '@app/core/formatting/keys';
import { SearchResult, VeltaSearchService, searchText } from '@app/core/price/search-services/velta-search.service';
import { UserState } from '@auth/user-state';

export interface FoundSymbol extends SymbolReference {
  readonly dispCode?: string;
  readonly shortDesc?: string;
  readonly assetClass?: number;
}

export interface SearchLimits {
  readonly exchangeList?: readonly string[] | null;
  readonly types?: readonly InstrumentTypeKey[] | null;
  readonly assetClass?: number | null;
}

interface Answer {
  readonly query: string;
  readonly symbols: readonly FoundSymbol[];
  readonly hasFailed: boolean;
}

/** Looks up symbols while the user types, for one field. */
@Injectable()
export class QuickSymbolSearch {
  private readonly searchService = inject(VeltaSearchService);
  private readonly userState = UserState.getInstance();
  /** Answers carry it, so that two fields on the page don't take each other's. */
  private readonly token = `field-${this.userState.getWidgetId()}`;
  private readonly typing = new Subject<SearchLimits>();
  private readonly query = signal('');
  private readonly answer = signal<Answer | null>(null);

  /** Null until the present text has been answered. */
  readonly result = computed(() => (this.query() && this.answer()?.query === this.query() ? this.answer() : null));

  constructor() {
    this.typing.pipe(debounceTime(TimeIntervals.ThreeHundredMSeconds), takeUntilDestroyed()).subscribe(limits => {
      this.request(limits);
    });
    this.searchService
      .getSearchResultResponseStream()
      .pipe(takeUntilDestroyed())
      .subscribe(result => {
        this.take(result);
      });
  }

  search(text: string, limits: SearchLimits): void {
    if (!text) this.answer.set(null); // the next search may have other limits
    this.query.set(searchText(text.trim()));
    this.typing.next(limits);
  }

  private request({ exchangeList, types, assetClass }: SearchLimits): void {
    const query = this.query();
    if (!query) return;
    const page = { query, pageCount: 0, exchangeList: exchangeList ?? this.userState.searchableExchangeList };
    if (assetClass) {
      this.searchService.setSearchConfig({ searchTypesList: [SearchType.SymbolSearch], token: this.token });
      this.searchService.requestSubItemSearchResult(SearchType.SymbolSearch, {
        searchParams: page,
        assetClasses: [assetClass],
      });
      return;
    }
    const TCLS = types?.length ? classificationKeys(types) : undefined;
    this.searchService.requestTCLSearchResults(
      { token: this.token },
      { ...page, TCLS, ignoreOthers: !!TCLS },
      () => {},
    );
  }

  private take({ TKN, SYMS, searchType }: SearchResult): void {
    const [, token, ...query] = TKN ?? [];
    if (token !== this.token) return;
    const symbols = Array.isArray(SYMS) ? SYMS.filter(isSymbol) : [];
    this.answer.set({ query: query.join('|'), symbols, hasFailed: searchType === undefined });
  }
}

function classificationKeys(types: readonly InstrumentTypeKey[]): string[] {
  return instrumentTypes
    .filter(({ key }) => types.includes(key))
    .flatMap(({ tclValues }) => tclValues.map(({ tcl1, tcl2 = 0, tcl3 = 0 }) => generateKey(tcl1, tcl2, tcl3)));
}

function isSymbol(value: unknown): value is FoundSymbol {
  const { exchangeCode, symbolCode } = (value ?? {}) as Partial<FoundSymbol>;
  return typeof exchangeCode === 'string' && typeof symbolCode === 'string';
}
