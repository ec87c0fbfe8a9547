/*
 * Plays the server for QuickSymbolSearch: requests are collected in a list, and the tests answer
 * them by hand in whatever order they need. `type` enters a text and lets the typing pause run
 * out, `answer` sends a reply through the shared stream, and `codes` reads the rows on show. Time
 * is faked, so the pause and the ten seconds of silence pass only when a test advances them.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SearchType } from '@app/constants/market-screens';
import {
  SearchResult,
  SymbolSearchParameters,
  VeltaSearchService,
} from '@app/core/price/search-services/velta-search.service';
import { QuickSymbolSearch } from './quick-symbol-search';

interface Request extends SymbolSearchParameters {
  readonly token: string;
}

describe('QuickSymbolSearch', () => {
  let search: QuickSymbolSearch;
  let requests: Request[];
  const results = new Subject<SearchResult>();

  beforeEach(() => {
    // Must come before any search, whose timers would otherwise be real ones that
    // advanceTimersByTime cannot move.
    vi.useFakeTimers();
    requests = [];
    const requestTCLSearchResults = ({ token = '' }, parameters: SymbolSearchParameters) => {
      requests.push({ token, ...parameters });
    };
    const service = { getSearchResultResponseStream: () => results, requestTCLSearchResults };
    TestBed.configureTestingModule({
      providers: [QuickSymbolSearch, { provide: VeltaSearchService, useValue: service }],
    });
    search = TestBed.inject(QuickSymbolSearch);
    search.token = 'app-search';
  });

  afterEach(() => vi.useRealTimers());

  /** `count` symbols from the number `start` on; without a count the request has failed. */
  function answer(request: Request | undefined, total: number, start = 0, count?: number): void {
    // The second element of TKN is what the search compares with its pending token; a reply with
    // another token is dropped. Leaving out `searchType` is what marks a refusal, whatever the
    // total says.
    results.next({
      MT: PriceMessageTypes.SymbolSearch,
      TKN: ['0', request?.token ?? '', request?.query ?? ''],
      ...(count !== undefined && { searchType: SearchType.SymbolSearch }),
      NOR: total,
      SYMS: Array.from({ length: count ?? 0 }, (_, index) => ({
        exchangeCode: 'NSDQ',
        symbolCode: `S${start + index}`,
      })),
    });
  }

  // Returns the latest request, which is an earlier one if this text caused none, for instance
  // because its answer was kept.
  function type(text: string): Request | undefined {
    search.search(text, {});
    vi.advanceTimersByTime(100);
    return requests.at(-1);
  }

  const codes = () => search.shown()?.symbols.map(({ symbolCode }) => symbolCode);

  it('keeps the old rows until the latest request is answered, however the answers arrive', () => {
    answer(type('a'), 1, 1, 1);
    expect(codes()).toEqual(['S1']);
    const slow = type('ac');
    expect([codes(), search.result()]).toEqual([['S1'], null]);
    // The area is part of the key, so the same text with another area is a new search. With
    // `isTyping` false it is sent without a pause, and the request for `slow` stops being the
    // pending one.
    search.search('ac', { TCLS: ['1~0~0'] }, false); // a choice beside the text
    const latest = requests.at(-1);
    answer(latest, 1, 2, 1);
    answer(slow, 1, 3, 1);
    expect(codes()).toEqual(['S2']);
    type('a');
    // Still three requests: the answer to "a" was kept under its key, so its row returns without
    // asking.
    expect([codes(), requests.length]).toEqual([['S1'], 3]);
    type('');
    expect(search.shown()).toBeNull();
  });

  it('finds whatever there is before anything is typed, where that is wanted', () => {
    expect(type('')).toBeUndefined();
    search.needsText = false;
    answer(type(''), 2, 0, 2);
    expect(codes()).toEqual(['S0', 'S1']);
    search.close();
    expect(search.shown()).toBeNull();
  });

  it.each([
    [70, [30, 30, 10]],
    [60, [30, 30]],
  ])('leafs through %i matches and repeats none', (total, pages) => {
    answer(type('a'), total, 0, pages[0]);
    for (const [index, count] of pages.slice(1).entries()) {
      search.more();
      expect(requests.at(-1)?.pageCount).toBe(index + 1);
      // With a total of 70, the second page brings S29 to S59 and the third S59 to S69. S29 and
      // S59 are there already and get dropped, which leaves 30, 60 and then 70 rows.
      answer(requests.at(-1), total, (index + 1) * 30 - 1, count + 1); // a symbol has moved to the next page
    }
    expect(new Set(codes()).size).toBe(total);
    expect(search.result()).toMatchObject({ total, pageCount: pages.length });
    // One page past the end: an empty reply must leave the rows alone.
    search.more();
    answer(requests.at(-1), total, 0, 0);
    expect(codes()).toHaveLength(total);
  });

  it('gives a hasty user the first row of what he has typed, and nothing of what he has changed since', async () => {
    answer(type('a'), 1, 1, 1);
    search.search('ac', {});
    // The pause has not run out yet, so nothing has been sent for "ac". `answered` sends the
    // request itself, synchronously, which is why the next line can already answer it.
    const first = search.answered();
    answer(requests.at(-1), 1, 2, 1);
    expect((await first)?.symbols[0]?.symbolCode).toBe('S2');
    search.search('acm', {});
    const given = search.answered();
    search.search('acme', {});
    expect(await given).toBeNull();
    // The text is already the wanted one, so `type` merely lets its pause run out. The refusal
    // leaves a failed result without rows, which does not count as an answer, so `answered` below
    // asks again.
    answer(type('acme'), 0); // refused
    const again = search.answered();
    answer(requests.at(-1), 1, 3, 1);
    expect((await again)?.symbols[0]?.symbolCode).toBe('S3');
  });

  it('gives whoever waits an answer that comes after the search has counted as failed, and gives it once', async () => {
    type('a');
    // Both wait for the request already under way. The second call makes the first one outdated,
    // so the first gets null.
    const [first, second] = [search.answered(), search.answered()];
    vi.advanceTimersByTime(10_000);
    expect(search.result()?.hasFailed).toBe(true);
    answer(requests.at(-1), 1, 1, 1);
    expect([await first, (await second)?.symbols.length]).toEqual([null, 1]);
    type('ab');
    vi.advanceTimersByTime(10_000);
    const again = search.answered();
    // Requests for "a", for "ab" and the repeat: after the silence the search no longer waits, so
    // `answered` asks anew.
    expect(requests).toHaveLength(3);
    answer(requests.at(-1), 1, 2, 1);
    expect((await again)?.symbols[0]?.symbolCode).toBe('S2');
  });

  it('says of a page that is refused or lost that it failed, keeps the rows, and asks again', () => {
    answer(type('a'), 50, 0, 30);
    search.more();
    answer(requests.at(-1), 0);
    expect([codes()?.length, search.result()?.hasFailed]).toEqual([30, true]);
    // The refusal left `pageCount` at 1, so this asks for the same page again, not the one after
    // it.
    search.more();
    vi.advanceTimersByTime(10_000);
    expect([search.isWaiting(), search.result()?.hasFailed]).toEqual([false, true]);
    // Silence marks the page as failed but keeps its request pending, so S30 to S49 still join the
    // 30 rows and clear the failure.
    answer(requests.at(-1), 50, 30, 20); // late
    expect([codes()?.length, search.result()?.hasFailed]).toEqual([50, false]);
  });
});
