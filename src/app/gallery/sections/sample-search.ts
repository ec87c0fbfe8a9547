/*
 * Answers symbol searches from a fixed list through one subject that both methods share. A request
 * filters the list and emits its result at once, so a caller must subscribe to the stream before
 * it sends a request: a plain Subject does not replay.
 */
import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SearchType } from '@app/constants/market-screens';
import { SearchResult, SymbolSearchParameters } from '@app/core/price/search-services/velta-search.service';
import { SAMPLE_STOCKS } from '../sample-stocks';

/** Finds the sample stocks, in place of the search of the back end. */
@Injectable()
export class SampleSearch {
  private readonly results = new Subject<SearchResult>();

  getSearchResultResponseStream(): Observable<SearchResult> {
    return this.results;
  }

  requestTCLSearchResults({ token = '' }: { readonly token?: string }, { query }: SymbolSearchParameters): void {
    // Only the stock's text is put in upper case, so the query has to arrive in upper case. It may
    // match inside the code or the English name.
    const found = SAMPLE_STOCKS.filter(({ symbol, en }) => `${symbol} ${en}`.toUpperCase().includes(query));
    this.results.next({
      MT: PriceMessageTypes.SymbolSearch,
      TKN: [String(SearchType.SymbolSearch), token, query],
      searchType: SearchType.SymbolSearch,
      SYMS: found.map(({ symbol, en }) => ({ exchangeCode: 'KAD', symbolCode: symbol, shortDesc: en })),
    });
  }
}
