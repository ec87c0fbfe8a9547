/*
 * Runs ProductPages against a stub of the store, with a subject for the answers and fake timers,
 * to prove that the patience timer of the first question doesn't empty the list while a second
 * page is awaited.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { ProductPages, ProductQuestion } from './product-pages.service';

const question: ProductQuestion = {
  query: '',
  sortBy: '_return1Y',
  sortOrder: '0',
  sharia: '0',
  regions: [],
  pageSize: 2,
  language: 'EN',
};

describe('ProductPages', () => {
  afterEach(() => vi.useRealTimers());

  it('keeps the products that are there while the next page is late', () => {
    vi.useFakeTimers();
    const $dataLoadedObserver = new Subject<object>();
    // Serves as the token too, so answer() always replies to the latest request.
    let asked = 0;
    const store = {
      $dataLoadedObserver,
      pages: { state: signal('awaited'), isLatest: () => true },
      sendWatchlistRequest: () => String(++asked),
    };
    TestBed.configureTestingModule({
      providers: [ProductPages, { provide: StoreWatchListDataStore, useValue: store }],
    });
    const pages = TestBed.inject(ProductPages);
    const answer = (...stockEntitylist: string[]) => {
      $dataLoadedObserver.next({ token: [String(asked)], stockEntitylist, numberOfRecords: 4 });
    };

    expect(pages.state()).toBe('awaited');
    pages.ask(question);
    // Still within the 300 ms of patience.
    vi.advanceTimersByTime(200);
    answer('A', 'B');
    pages.askForMore();
    // Well past them, with page two pending: had the first answer not cleared the timer, A and B
    // would be gone and only C and D remain.
    vi.advanceTimersByTime(1000);
    answer('C', 'D');

    expect(pages.rows()).toEqual(['A', 'B', 'C', 'D']);
  });
});
