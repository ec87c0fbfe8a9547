import { IDBFactory } from 'fake-indexeddb';
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Channels } from '@protocol/codes/connections';
import { UserState } from '@auth/user-state';
import { firstValueFrom } from 'rxjs';
import { CLOCK, CONSOLE, LOCAL_STORAGE } from '../platform/browser';
import { MemoryStorage } from '../platform/memory-storage';
import { fakeConsole } from '../platform/testing';
import { SessionEndService } from '../events/session-end.service';
import { CacheCategory } from './cache-category';
import { CacheService } from './cache.service';
import { DbController } from './db-controller';

const DAY_MS = 86_400_000;
const { CachedRequests, ChartLayouts, Default, Extended, Persistant, Portfolio, RateLimitedRequests } = CacheCategory;

describe('CacheService', () => {
  let now: number;
  let cache: CacheService;
  let sent: string[];
  let replayed: unknown[];

  const read = (token: string, category?: CacheCategory) => firstValueFrom(cache.get({ token, category }));
  const ask = (token: string, category: CacheCategory) =>
    firstValueFrom(cache.get({ token, category, data: { channel: Channels.PriceMeta, data: token } }));

  function loadPage(): void {
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: CLOCK, useValue: { now: () => now } },
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LOCAL_STORAGE, useValue: new MemoryStorage() },
      ],
    });
    cache = TestBed.inject(CacheService);
    cache.connectNetwork(request => sent.push(request.data));
    cache.getCacheResponseStream().subscribe(value => replayed.push(value));
  }

  beforeEach(async () => {
    // A test that ran before in this worker may have left a transaction open behind its stopped clock.
    globalThis.indexedDB = new IDBFactory();
    now = 1_000_000;
    sent = [];
    replayed = [];
    loadPage();
    await cache.clearStorage();
  });

  afterEach(() => {
    UserState.getInstance().clearInstance(true);
  });

  it('keeps answers by language and settings without', async () => {
    for (const category of [Extended, Default]) await cache.put({ token: 'k', category, data: 'english' });
    cache.activeLanguage = 'AR';
    expect([await read('k', Extended), await read('k', Default)]).toEqual([null, 'english']);
  });

  it('goes without a database that does not open, and waits for it only once', async () => {
    vi.spyOn(indexedDB, 'open').mockReturnValueOnce(new IDBOpenDBRequest());
    loadPage();
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const answers = [read('k', Extended), cache.put({ token: 'k', category: Extended, data: 1 })];
    vi.advanceTimersByTime(3000);
    expect(await Promise.allSettled(answers)).toMatchObject([{ status: 'rejected' }, { value: false }]);
    expect(await cache.put({ token: 'k', category: Extended, data: 1 })).toBe(false);
    vi.useRealTimers();
  });

  it('goes without a database that opens and then does not answer', async () => {
    const get = vi.spyOn(IDBObjectStore.prototype, 'get').mockReturnValueOnce(new IDBRequest());
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const answer = read('k', Extended);
    await vi.waitFor(() => {
      expect(get).toHaveBeenCalled();
    });
    vi.advanceTimersByTime(3000);
    await expect(answer).rejects.toThrow('does not answer');
    expect(await cache.put({ token: 'k', category: Extended, data: 1 })).toBe(false);
    vi.useRealTimers();
  });

  it('files an unknown category under the default one', async () => {
    await cache.put({ token: 'k', category: 'unheard of' as CacheCategory, data: 1 });
    expect(await read('k', Default)).toBe(1);
  });

  it('serves a valid answer from the device and asks for an expired one', async () => {
    await cache.put({ token: 'k', category: CachedRequests, data: { MT: 40 } });
    now += DAY_MS;
    await ask('k', CachedRequests);
    expect({ sent, replayed }).toEqual({ sent: [], replayed: [{ MT: 40 }] });
    now += 1;
    expect(await ask('k', CachedRequests)).toBeNull();
    expect({ sent, replayed }).toEqual({ sent: ['k'], replayed: [{ MT: 40 }] });
  });

  it('asks the back end when the device can not be read', async () => {
    vi.spyOn(TestBed.inject(DbController), 'get').mockRejectedValue(new Error('broken'));
    await expect(ask('k', CachedRequests)).rejects.toThrow('broken');
    expect(sent).toEqual(['k']);
  });

  it('forwards the same rate-limited request once a second', async () => {
    await ask('k', RateLimitedRequests);
    now += 1000;
    await ask('k', RateLimitedRequests);
    expect(sent).toEqual(['k']);
    now += 1;
    await ask('k', RateLimitedRequests);
    expect(sent).toEqual(['k', 'k']);
  });

  it.each([Portfolio, CachedRequests])('removes what one user has asked for with his session: %s', async category => {
    const userState = UserState.getInstance();
    userState.setTadeValues({ userId: 'A' });
    await cache.put({ token: 'answer', category, data: 'of A' });
    loadPage(); // what he does after that has nothing to do with answers
    await cache.put({ token: 'other', category: Extended, data: 'stays' });
    userState.setTadeValues({ userId: 'B' });
    expect(await read('answer', category)).toBeNull();

    await TestBed.inject(SessionEndService).endSession();
    userState.setTadeValues({ userId: 'A' });
    expect(await read('answer', category)).toBeNull();
    expect(await read('other', Extended)).toBe('stays');
  });

  it.each([
    ['CustomTimeout', Default],
    ['SelectedSymbol', Default],
    ['advanceChartLayouts', ChartLayouts],
  ])('keeps what a user has chosen for him alone: %s', async (token, category) => {
    const userState = UserState.getInstance();
    for (const userId of ['A', 'B']) {
      userState.setTadeValues({ userId });
      expect(await read(token, category)).toBeNull();
      await cache.put({ token, category, data: `of ${userId}` });
    }
    await TestBed.inject(SessionEndService).endSession();
    userState.setTadeValues({ userId: 'A' });
    expect(await read(token, category)).toBe('of A');
    userState.clearSessionData();
  });

  it('removes what has expired, and all but the persistent store in a clean-up', async () => {
    const db = TestBed.inject(DbController);
    for (const category of [CachedRequests, Extended, Default, Persistant]) {
      await cache.put({ token: category, category, data: 1 });
    }
    now += DAY_MS + 1;
    await db.garbageCollect();
    now -= DAY_MS; // what is still there would be valid again
    const left = () => Promise.all([CachedRequests, Extended, Default, Persistant].map(name => read(name, name)));
    expect(await left()).toEqual([null, 1, 1, 1]);
    await cache.clearStorage();
    expect(await left()).toEqual([null, null, null, 1]);
  });
});
