import { Injectable, inject } from '@angular/core';
import { Observable, filter, map, mergeMap } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { isFailedStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TimeIntervals } from '@app/config/time-intervals';
import { SearchType } from '@app/constants/market-screens';
import { plainText } from '../../formatting/values';
import { LocalizationService } from '../../localization/localization.service';
import { SessionEndService } from '../../events/session-end.service';
import { ParsedPriceAnswer } from '../parsed-price-answer';
import { PriceService } from '../price.service';
import { StreamingUtilService } from '../streaming-util.service';

const PAGE_SIZE = 30;

/** What one search screen looks for. Answers carry its token, so that screens tell theirs apart. */
export interface SearchConfig {
  readonly searchTypesList: readonly SearchType[];
  readonly token: string;
  readonly searchParams?: { readonly exchangeList?: readonly string[] | null };
  /** The chosen symbol is compared on a chart. */
  readonly isCompareSymbol?: boolean;
}

export interface SearchPage {
  readonly query: string;
  /** Counted from 0. */
  readonly pageCount: number;
  readonly exchangeList?: readonly string[] | null;
}

export interface SymbolSearchParameters extends SearchPage {
  /** Classification keys "tcl1~tcl2~tcl3". */
  readonly TCLS?: readonly string[];
  /** Narrows the types further; all when left out. */
  readonly assetClasses?: readonly number[];
  /** The three levels instead of the keys: "0" each for symbols without a classification. */
  readonly tcl1?: string;
  readonly tcl2?: string;
  readonly tcl3?: string;
  readonly ignoreOthers?: boolean;
  readonly sharia?: string;
  readonly risk?: string;
  readonly currency?: string;
}

/** An answer without `searchType` reports a failure. Its token parts are search type, screen token and query. */
export interface SearchResult extends ParsedPriceAnswer {
  readonly searchType?: SearchType;
}

/**
 * As the services know it: codes have ASCII digits, whatever keyboard they are typed on, and a name that was copied from a
 * page has lost its direction marks.
 */
export function searchText(typed: string): string {
  return plainText(typed.toUpperCase());
}

/** Looks symbols up by what the user types. */
@Injectable({ providedIn: 'root' })
export class VeltaSearchService {
  private readonly localizationService = inject(LocalizationService);
  private readonly priceService = inject(PriceService);
  private readonly results = inject(StreamingUtilService)
    .getRestResponseStream()
    .pipe(
      mergeMap(item => ('data' in item ? [] : item)),
      filter(({ MT }) => MT === PriceMessageTypes.SymbolSearch),
      map(toSearchResult),
    );

  private config: SearchConfig | null = null;
  private typing: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      clearTimeout(this.typing);
      this.config = null;
    });
  }

  setSearchConfig(config: SearchConfig): void {
    this.config = config;
  }

  /** While the user types (there is an event) only the text at which he pauses is looked up. */
  requestTCLSearchResults(
    screen: { readonly token?: string },
    parameters: SymbolSearchParameters,
    startSpinner: () => void,
    event?: Event,
  ): void {
    clearTimeout(this.typing);
    const { TCLS, assetClasses: AST, tcl1, tcl2, tcl3, ignoreOthers, sharia, risk, currency } = parameters;
    const types = TCLS ?? (tcl1 === undefined ? undefined : [[tcl1, tcl2, tcl3].join('~')]);
    const search = () => {
      startSpinner.call(screen);
      this.request(parameters, { AST, TCLS: types, ignoreOthers, sharia, risk, currency }, screen.token);
    };
    if (event) this.typing = setTimeout(search, TimeIntervals.SearchPause);
    else search();
  }

  /** One page of the symbols of some asset classes. */
  requestSubItemSearchResult(
    _searchType: SearchType,
    request: { readonly searchParams: SearchPage; readonly assetClasses: readonly number[] },
  ): void {
    this.request(request.searchParams, { AST: request.assetClasses });
  }

  getSearchResultResponseStream(): Observable<SearchResult> {
    return this.results;
  }

  /** The value with which a search dialog closes: the chosen symbol. */
  selectResultItem<Symbol>(item: { readonly data: Symbol }): Symbol {
    return item.data;
  }

  private request({ query, pageCount, exchangeList }: SearchPage, apm: object, token = this.config?.token): void {
    const text = searchText(query);
    const parameters = {
      keys: [text],
      exgs: exchangeList ?? this.config?.searchParams?.exchangeList ?? [],
      apm: { ...apm },
      token: [SearchType.SymbolSearch, token, text].join('|'),
      pgi: pageCount,
      pgs: PAGE_SIZE,
    };
    const [channel, type] = [Channels.SearchServicesApi, PriceMessageTypes.SymbolSearch];
    this.priceService.sendToPrice(true, channel, parameters, type, undefined, this.languageOf(text));
  }

  /** Arabic letters are looked up among the Arabic names, also while the interface is English. */
  languageOf(text: string): string {
    const { activeLanguageCode } = this.localizationService;
    return activeLanguageCode === 'EN'
      ? this.localizationService.getLanguageKeyForInputString(text)
      : activeLanguageCode;
  }
}

function toSearchResult(answer: ParsedPriceAnswer): SearchResult {
  const hasFailed = isFailedStatus(answer.STC);
  return hasFailed ? answer : { ...answer, searchType: SearchType.SymbolSearch };
}
