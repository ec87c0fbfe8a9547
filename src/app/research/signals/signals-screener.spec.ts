/*
 * Tests the store of the list against a fake signal service, and the filter panel on top of it.
 * The fake notes each search request and answers through two functions that a test can replace at
 * any moment. Fake timers run by default, because the store waits up to two seconds for reference
 * data before it hands out rows.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { SignalsAnswer, SignalsRequest } from '@protocol/services/signals';
import { UserState } from '@auth/user-state';
import { SessionEndService } from '@app/core/events/session-end.service';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { SignalFilterPanelComponent } from './signal-filter-panel.component';
import { SignalService } from './signal.service';
import { SignalsScreenerDataStore } from './signals-screener-data-store';

const signal = { _id: 's1', symbol: 'ACME', exchange: 'NSDQ', pattern: 'klp', direction: 1 };

describe('the list of signals', () => {
  const userState = UserState.getInstance();
  const requests: SignalsRequest[] = [];
  let answer: () => Promise<SignalsAnswer>;
  let exchanges: () => Promise<{ exchanges: readonly string[] }>;
  let store: SignalsScreenerDataStore;

  beforeEach(() => {
    requests.length = 0;
    answer = () => Promise.resolve({ records: [signal], properties: { more: 0 } } as unknown as SignalsAnswer);
    exchanges = () => Promise.resolve({ exchanges: ['NSDQ', 'NYSE'] });
    const signalService = {
      // Called through an arrow function, so that a test which replaces exchanges later is heard;
      // the function itself would be fixed here.
      supportedExchanges: () => exchanges(),
      searchSignals: (request: SignalsRequest) => {
        requests.push(request);
        return answer();
      },
    };
    const { providers } = new PriceSurroundings();
    TestBed.configureTestingModule({
      providers: [...providers, provideRouter([]), { provide: SignalService, useValue: signalService }],
    });
    // The customer has GLF and NSDQ, the service covers NSDQ and NYSE, so NSDQ alone is left as a
    // covered market.
    userState.nonVirtualExchangeList = ['GLF', 'NSDQ'];
    store = TestBed.inject(SignalsScreenerDataStore);
    vi.useFakeTimers();
  });

  afterEach(() => {
    vi.useRealTimers();
    userState.nonVirtualExchangeList = [];
  });

  async function block(...place: Parameters<typeof store.requestRows>) {
    const rows = store.requestRows(...place);
    // The request can fail while the timers are still being advanced, before the caller awaits it.
    // This handler keeps that from counting as an unhandled rejection; the returned promise still
    // rejects.
    rows.catch(() => undefined);
    await vi.advanceTimersByTimeAsync(2000); // the symbol stays unknown
    return rows;
  }

  it('asks for the markets of the customer, block by block, as the grid sorts them', async () => {
    await store.loadInitialData();
    // Rows 50 to 100 make a limit of 50 and page 100 / 50 = 2. One record comes and no more are
    // announced, so the list ends at 50 + 1 = 51.
    const { data, lastRow } = await block(50, 100, [{ colId: 'return', sort: 'desc' }], null);
    expect(requests).toMatchObject([
      {
        query: { exchanges: ['NSDQ'], klp: [0, 1], chp: [1] },
        properties: { sortColumn: 'return', sortOrder: -1, page: 2, limit: 50 },
      },
    ]);
    expect([data[0]?.stockEntity.symbolCode, lastRow]).toEqual(['ACME', 51]);
    answer = () => Promise.resolve({ records: [], properties: { more: 1 } });
    // With more to come the end stays open as -1, even if the block itself is empty.
    expect(await block(0, 50, [], null)).toEqual({ data: [], lastRow: -1 });
    expect(requests[1]?.properties).toMatchObject({ sortColumn: 'identified', sortOrder: 1 });
  });

  it('says what has failed, unless the customer looks for something else by now', async () => {
    await store.loadInitialData();
    answer = () => Promise.reject(new Error('busy'));
    await expect(block(0, 50, [], null)).rejects.toThrow('busy');
    // requestRows reads the query before its first await, so this request belongs to the old one.
    // clearFilter then sets a new object, and the failure ends in an empty block instead of an
    // error.
    const former = store.requestRows(0, 50, [], null);
    store.clearFilter();
    expect(await former).toEqual({ data: [], lastRow: 0 });
  });

  it('asks for nothing without a covered market, and again after a failure', async () => {
    exchanges = () => Promise.reject(new Error('closed'));
    expect(await store.loadInitialData()).toBe(false);
    expect(store.state()).toBe('failed');
    // A failure doesn't count as known, so the second call asks again. NYSE is not a market of the
    // customer: the state becomes 'none', which is a known result and therefore true.
    exchanges = () => Promise.resolve({ exchanges: ['NYSE'] });
    expect(await store.loadInitialData()).toBe(true);
    expect([store.state(), store.applicableExchanges()]).toEqual(['none', []]);
  });

  it('keeps a box of each group ticked, and forgets the filter with the session', async () => {
    // The panel is awaited with whenStable, which could hang on work that fake timers hold back.
    vi.useRealTimers();
    await store.loadInitialData();
    const panel = TestBed.createComponent(SignalFilterPanelComponent);
    await panel.whenStable();
    const press = (id: string) => {
      (panel.nativeElement as HTMLElement).querySelector<HTMLInputElement>(`#${id} input`)?.click();
      panel.detectChanges();
      return store.filterQuery();
    };
    expect(press('chp_klp__01').klp).toEqual([0]);
    // klp and chp share one group of boxes: chp may become empty as long as klp still has its 0.
    // The next press would untick the last box of the group and changes nothing.
    expect(press('chp_klp__10').chp).toEqual([]);
    expect(press('chp_klp__00').klp).toEqual([0]);
    expect(press('exchanges__NSDQ').exchanges).toEqual(['NSDQ']);
    // The first press takes 240 out, the second puts it back at the end.
    expect([press('intervals__1'), press('intervals__1')].map(({ intervals }) => intervals)).toEqual([
      [1440, 60],
      [1440, 60, 240],
    ]);
    await TestBed.inject(SessionEndService).endSession();
    // The markets are emptied before the filter is cleared, so the fresh query has no exchanges.
    expect(store.filterQuery()).toMatchObject({ klp: [0, 1], exchanges: [] });
  });
});
