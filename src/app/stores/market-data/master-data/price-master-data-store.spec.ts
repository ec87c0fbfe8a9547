/*
 * Runs the real master data store against a simulated device: an in-memory IndexedDB and local
 * storage, published files held in an object, and a price service that only records requests. A
 * test usually logs in to see what is asked for, feeds answers by hand, and restarts to see what
 * the device has kept. Since storing goes on in the background, `settled` has to run before
 * anything that depends on stored data. The import for IndexedDB stands first so that the global
 * database exists before other modules load.
 */
import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { MarketOverviewTab } from '@protocol/codes/market-data';
import { PriceRequestParameters } from '@protocol/price/request';
import { UserState } from '@auth/user-state';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { DbController } from '@app/core/cache/db-controller';
import { CONSOLE, FETCH, LOCAL_STORAGE } from '@app/core/platform/browser';
import { MemoryStorage } from '@app/core/platform/memory-storage';
import { FakeFiles, fakeConsole } from '@app/core/platform/testing';
import { PriceService } from '@app/core/price/price.service';
import { AuthStatus } from '@app/core/session/auth-status';
import { AuthService } from '@app/core/session/auth.service';
import { DataStoreUtilService } from '../data-store-util.service';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { withAmountSegments } from './amount-segments';
import { MasterDataType } from './master-data-type';
import { PriceMasterDataStore } from './price-master-data-store';

/**
 * Path under which a test places the content that `loadMasterDataFromDataFiles` is to find.
 */
const FILE = 'shared-remote-resources/master-data-sys-en.json';
const exchange = (longDesc: string) => [{ exchangeCode: 'GLF', longDesc, dispExgCode: 'GLF' }];
const ticker = (exchangeCode: string, symbolCode: string) => ({ exchangeCode, symbolCode, dispCode: symbolCode });
/**
 * Builds the token from the segments given, so EXG and CD under "SYS" yield `['SYS', 'EXG,CD']`.
 * Tests in which a segment is named but not delivered write the token themselves.
 */
const answer = (kind: string, segments: Record<string, readonly object[]>) => ({
  TKN: [kind, Object.keys(segments).join(',')],
  ...segments,
});
const tickers = (...records: object[]) => answer('EXCH', { TD: records });

/** One device: its storage and the published files outlive a restart of the page. */
class Device {
  readonly storage = new MemoryStorage();
  readonly files = new FakeFiles();
  readonly console = fakeConsole();
  readonly statuses = new Subject<unknown>();
  logOuts: unknown[] = [];
  requests: PriceRequestParameters[] = [];

  /**
   * Resetting the test bed creates all injected services anew, while the fields of the device and
   * the database stay: that is what makes it a restart. Requests start from zero, but `logOuts`
   * goes on collecting.
   */
  async start(): Promise<PriceMasterDataStore> {
    this.requests = [];
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: LOCAL_STORAGE, useValue: this.storage },
        { provide: FETCH, useValue: this.files.fetch },
        { provide: CONSOLE, useValue: this.console },
        {
          provide: PriceService,
          useValue: {
            sendToPrice: (_: boolean, _channel: unknown, request: PriceRequestParameters) =>
              this.requests.push(request),
          },
        },
        {
          provide: AuthService,
          useValue: { authenticationStatus: this.statuses, logOut: (reason: string) => this.logOuts.push(reason) },
        },
      ],
    });
    // The spies call through and have to be there before the store is created, or `settled` would
    // miss the reads that the store starts by itself.
    const database = TestBed.inject(DbController);
    vi.spyOn(database, 'get');
    vi.spyOn(database, 'put');
    const store = TestBed.inject(PriceMasterDataStore);
    await store.LoadExchangeMetaStatic();
    store.entitledMetaTags = { SYS: ['EXG', 'CD', 'GMSX'] };
    return store;
  }

  /** What the reference-data login starts; returns the segments that are asked for. */
  async logIn(versions: Record<string, number> = { EXG: 1, CD: 1, GMSX: 1 }): Promise<string[]> {
    const userState = UserState.getInstance();
    // System segments are checked before the definitions, which is why their request comes first
    // in the list returned.
    await userState.validateSysMetaVersion(versions);
    await userState.validateMetaVersion({
      GLF: { VERS: { TD: 1 } },
      NSDQ: { VERS: { TD: 1 } },
      SND: { VERS: { TD: 1 } },
    });
    // A request with id "EXCH|TD" for GLF and NSDQ becomes "EXCH|TD GLF NSDQ"; one without
    // exchanges is just its id.
    return this.requests.map(({ id, exgs }) => [id, ...(exgs ?? [])].join(' '));
  }
}

describe('PriceMasterDataStore', () => {
  let device: Device;
  let store: PriceMasterDataStore;

  const flags = () => store.masterDataLoaded$.value;
  const stock = (exchangeCode: string, symbolCode: string) =>
    TestBed.inject(ExchangeDataStore).getOrAddStock([exchangeCode, symbolCode]);

  /** Waits until the device is at rest: what is stored last follows from what was stored before. */
  async function settled(): Promise<void> {
    const database = TestBed.inject(DbController);
    const spies = [vi.mocked(database.get), vi.mocked(database.put)];
    const pending = () => spies.flatMap(({ mock }) => mock.results.map(({ value }) => value as Promise<unknown>));
    // Each round waits for all calls made so far, failed ones included, then yields once so that
    // follow-up calls can start. If 4 calls have become 5 meanwhile, another round follows.
    // Starting at -1 ensures one round even when nothing was called yet. It needs real timers, as
    // a faked `setTimeout` would never resolve here.
    for (let seen = -1; seen !== pending().length;) {
      seen = pending().length;
      await Promise.allSettled(pending());
      await new Promise(resolve => setTimeout(resolve));
    }
  }

  // Removes a single stored entry, such as "CD" or "TD|NSDQ", as if the device had dropped it.
  const lose = (token: string) => TestBed.inject(CacheService).remove({ token, category: CacheCategory.Extended });

  async function restart(): Promise<void> {
    // Without this, the new page could read the database before the old one has finished writing
    // to it.
    await settled();
    store = await device.start();
  }

  async function receiveEverything(): Promise<void> {
    // The empty lists count as received, so these three segments are all that the system data
    // needs.
    store.updateMasterDataStore(answer('SYS', { EXG: exchange('Gulf'), CD: [], GMSX: [] }));
    store.updateMasterDataStore(tickers(ticker('GLF', '1010'), ticker('NSDQ', 'ACME'), ticker('SND', '2010')));
    await settled();
  }

  beforeEach(async () => {
    device = new Device();
    store = await device.start();
    // The database is shared by all tests, unlike the storage of the new `Device`. It can be
    // cleared only after the start, which configures the injector that provides the cache.
    await TestBed.inject(CacheService).clearStorage();
  });

  it('is ready on a new device when the server has answered, and asks for nothing at the second start', async () => {
    expect(await device.logIn()).toEqual(['SYS|EXG,CD,GMSX', 'EXCH|TD GLF NSDQ SND']);
    // Asking alone sets no flag; the answers do.
    expect(flags()).toEqual({ SD: false, TD: false, GMS: false });
    await receiveEverything();
    expect(flags()).toEqual({ SD: true, TD: true, GMS: true });

    await restart();
    // No answer has come since the restart, so these flags rest on the device alone.
    expect(flags()).toEqual({ SD: true, TD: true, GMS: true });
    expect(store.isSystemDataLoaded()).toBe(true);
    expect(stock('NSDQ', 'ACME')).toMatchObject({ isMetaLoaded: true, dispCode: 'ACME' });
    expect(await device.logIn()).toEqual([]);
  });

  it('becomes ready with a list missing on the device, and asks for that list alone', async () => {
    await device.logIn();
    await receiveEverything();
    await lose('TD|NSDQ');
    await lose('CD');

    await restart();
    // The two losses differ in effect: without CD the system data isn't complete, whereas the
    // definitions count as loaded with the list of one exchange missing. Both are still asked for
    // below.
    expect(flags()).toEqual({ SD: false, TD: true, GMS: true });
    expect(await device.logIn()).toEqual(['SYS|CD', 'EXCH|TD NSDQ']);
  });

  it('asks for all definitions when the device lost the list of exchanges', async () => {
    await device.logIn();
    await receiveEverything();
    // The lists of the single exchanges are still stored, yet without this entry all three are
    // asked for again. The system segments aren't affected, so no "SYS" request appears.
    await lose('TD|EXGS');
    await restart();
    expect(await device.logIn()).toEqual(['EXCH|TD GLF NSDQ SND']);
  });

  it('asks again for an answer that got lost', async () => {
    await device.logIn();
    // Only EXG is answered, so nothing is stored for CD and GMSX and the next login asks for these
    // two.
    store.updateMasterDataStore(answer('SYS', { EXG: exchange('Gulf') }));
    await restart();
    expect((await device.logIn())[0]).toBe('SYS|CD,GMSX');
  });

  it("asks again when an answer doesn't come on a line that stands", async () => {
    // Only the two timer functions are faked; everything else that the awaited calls rely on keeps
    // running.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const userState = UserState.getInstance();
    userState.isMetaAuthenticated = true;
    await device.logIn();
    store.updateMasterDataStore(answer('SYS', { EXG: exchange('Gulf'), CD: [], GMSX: [] }));
    // Drops the requests of the login, so that what is found below can only be a repetition. The
    // system segments have been answered and the definitions haven't.
    device.requests = [];
    vi.advanceTimersByTime(10_000);
    vi.useRealTimers();
    await vi.waitFor(() => {
      expect(device.requests.map(({ id }) => id)).toContain('EXCH|TD');
    });
    userState.isMetaAuthenticated = false;
  });

  it('lists the shares that comply with Islamic law', () => {
    store.updateMasterDataStore(tickers({ ...ticker('GLF', '1010'), isSharia: true }, ticker('NSDQ', 'ACME')));
    expect(store.shariaEnabledSymbolList).toEqual(['GLF~1010']);
  });

  it("does not wait for definitions that the server doesn't have", () => {
    // A failure status without any list: the flag is set all the same, or the application would
    // wait for ever.
    store.updateMasterDataStore({ TKN: ['EXCH', 'TD'], STC: -1 });
    expect(flags().TD).toBe(true);
  });

  it('never lets the published file replace what the server sent', async () => {
    // The file overlaps with the server's answer in EXG and adds CD. The choice is made by
    // segment: EXG stays "New", while the decimals of KWD come from the file.
    device.files.contents[FILE] = {
      TKN: ['SYS', 'EXG,CD'],
      EXG: exchange('Old'),
      CD: [{ currency: 'KWD', decimalPlaces: 3 }],
    };
    store.updateMasterDataStore(answer('SYS', { EXG: exchange('New') }));
    await store.loadMasterDataFromDataFiles();
    expect(TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').longDesc).toBe('New');
    expect(store.getCurrencyDecimals('KWD')).toBe(3);
  });

  it('fills the new entities from the device when the language changes', async () => {
    await device.logIn();
    await receiveEverything();
    // Kept to compare identity: after the change of language the same key has to lead to another
    // object with the same content.
    const before = stock('NSDQ', 'ACME');
    TestBed.inject(DataStoreUtilService).clearOnLanguageChange();
    expect(flags()).toEqual({ SD: false, TD: false, GMS: false });
    await store.restored;
    expect(flags()).toEqual({ SD: true, TD: true, GMS: true });
    expect(stock('NSDQ', 'ACME')).not.toBe(before);
    expect(stock('NSDQ', 'ACME').dispCode).toBe('ACME');
  });

  it('clears the device after an update of the application', async () => {
    await receiveEverything();
    // Pretends that another version of the application wrote the stored data, which the next start
    // notices.
    await TestBed.inject(CacheService).put({ token: CacheKeys.appVersion, data: '0.9.0' });
    await restart();
    expect(flags().TD).toBe(false);
    expect(device.storage.length).toBe(0);
  });

  it('logs out once when the server leaves out system segments, and never because of the file', async () => {
    const statuses: unknown[] = [];
    device.statuses.subscribe(status => statuses.push(status));
    device.files.contents[FILE] = { TKN: ['SYS', 'EXG,CD'], EXG: [] };
    await store.loadMasterDataFromDataFiles();
    // Here AG is named but missing, as CD is in the file above. Neither leads to a log-out,
    // because only an answer of kind "SYS" from the server can.
    store.updateMasterDataStore({ TKN: ['TREND', 'AC,AG'], AC: [] });
    expect(device.logOuts).toEqual([]);

    store.updateMasterDataStore({ TKN: ['SYS', 'EXG,TD,CD'], EXG: exchange('Gulf') });
    // TD and CD are both missing, but there is one log-out, with the first of them as its reason.
    expect(device.logOuts).toEqual(['TD']);
    await settled();
    expect(statuses).toEqual([{ authenticated: false, reason: 'TD', status: AuthStatus.MetaDataFailed }]);
    expect(device.console.lines.filter(line => line.includes('not received for segment: '))).toHaveLength(3);
    // The segment that did arrive is applied in spite of the log-out.
    expect(TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').longDesc).toBe('Gulf');
  });

  it('takes what is no list for an empty one, and goes on without segments that nobody has named', async () => {
    // Gives CD, CDX, EXG and RD, with CD and CDX as `unnamed` because the list passed in lacks
    // them.
    store.entitledMetaTags = withAmountSegments(['EXG', 'RD']);
    device.files.contents[FILE] = { TKN: ['SYS', 'CD,CDX'], CD: [], CDX: [] };
    // RD is null and counts as an empty list. CD and CDX are absent, which is tolerated for
    // unnamed segments, and the file supplies them.
    store.updateMasterDataStore({ TKN: ['SYS', 'CD,CDX,EXG,RD'], EXG: exchange('Gulf'), RD: null });
    await vi.waitFor(() => {
      expect(flags().SD).toBe(true);
    });
    expect(device.logOuts).toEqual([]);
  });

  it('leaves the list that is there when an answer has none, also on the device', async () => {
    store.updateMasterDataStore(answer('SYS', { CD: [{ currency: 'KWD', decimalPlaces: 3 }] }));
    await settled();
    // Null must neither empty the table in memory nor overwrite the stored list; the restart below
    // proves the second.
    store.updateMasterDataStore({ TKN: ['SYS', 'CD'], CD: null });
    expect(store.getCurrencyDecimals('KWD')).toBe(3);
    await restart();
    expect(store.getCurrencyDecimals('KWD')).toBe(3);
  });

  it('does not go on where fils would count as dinars', async () => {
    // GMSX and CD are both null, but only GMSX may pass as empty. Amounts need CD, and no file
    // offers it here, so the session ends.
    store.updateMasterDataStore({ TKN: ['SYS', 'EXG,CD,GMSX'], EXG: exchange('Gulf'), CD: null, GMSX: null });
    await settled();
    expect(device.logOuts).toEqual(['CD']);
    expect(flags()).toMatchObject({ SD: false, GMS: true });
  });

  it('asks for all segments where the settings list none, and goes on without those that the server lacks', async () => {
    // With no list passed in, every kept segment except the ticker definitions is asked for, and
    // all of them are `unnamed`.
    store.entitledMetaTags = withAmountSegments();
    const { SYS } = store.entitledMetaTags;
    expect(SYS).toEqual(expect.arrayContaining(['EXG', 'TZD', 'CD', 'CDX', 'GMSX']));
    device.files.contents[FILE] = { TKN: ['SYS', 'CDX'], CDX: [] };
    store.updateMasterDataStore({ TKN: ['SYS', SYS.join(',')], EXG: exchange('Gulf'), CD: [] });
    await vi.waitFor(() => {
      expect(flags()).toMatchObject({ SD: true, GMS: true });
    });
    expect(device.logOuts).toEqual([]);
    // CD is named but left out, though an earlier answer delivered it: this mustn't log out
    // either.
    store.updateMasterDataStore({ TKN: ['SYS', 'CD,TZD'], TZD: [] });
    await settled();
    expect(device.logOuts).toEqual([]);
  });

  it('keeps the definitions of answers in quick succession', async () => {
    // The three answers follow without a pause, so their writes overlap. The second GLF list
    // replaces the first, and the NSDQ list in between has to survive.
    store.updateMasterDataStore(tickers(ticker('GLF', '1010')));
    store.updateMasterDataStore(tickers(ticker('NSDQ', 'ACME')));
    store.updateMasterDataStore(tickers(ticker('GLF', '1020')));
    await restart();
    const codes = (exchangeCode: string) => [
      ...TestBed.inject(ExchangeDataStore).getOrAddExchange(exchangeCode).stockStore.keys(),
    ];
    expect([codes('GLF'), codes('NSDQ')]).toEqual([['1020'], ['ACME']]);
  });

  it('takes symbols off that are no longer defined, and keeps the entities of the others', () => {
    const index = { ...ticker('GLF', 'IDX'), constituentsExchange: 'GLF', isMainIndex: '1' };
    store.updateMasterDataStore(answer('SYS', { ID: [index] }));
    store.updateMasterDataStore(tickers(ticker('GLF', '1010'), ticker('GLF', '1020')));
    // The three come from different sources: a definition, the index segment, and this very call,
    // which adds SEARCHED to the store. Only 1020, defined before and missing from the next list,
    // may go.
    const kept = [stock('GLF', '1010'), stock('GLF', 'IDX'), stock('GLF', 'SEARCHED')];
    store.updateMasterDataStore(tickers(ticker('GLF', '1010')));
    expect([...TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').stockStore.values()]).toEqual(
      expect.arrayContaining(kept),
    );
    expect(TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').stockStore.has('1020')).toBe(false);
    expect(stock('GLF', '1010')).toBe(kept[0]);
  });

  it('gives new decimals to prices that are shown already when tick bands arrive', () => {
    // The price is set before any band exists, so its decimals have to be worked out again when
    // the band arrives. 120 lies above the minimum of 100, and the maximum of -1 doesn't exclude
    // it.
    stock('GLF', '1010').setValues({ lastTradePrice: 120 });
    const band = { exchangeCode: 'GLF', marketID: '', minPrice: 100, maxPrice: -1, decimalPlaces: 1, tickValue: 0.5 };
    store.updateMasterDataStore(answer('SYS', { TICK: [band] }));
    expect(stock('GLF', '1010').decimalPlaces).toBe(1);
  });

  it('finds the main index of an exchange under the code of its feed, else a placeholder', () => {
    // The index is quoted on US while its constituents trade on NSDQ, so NSDQ must be led to US to
    // find it.
    const index = { ...ticker('US', 'SPX5'), constituentsExchange: 'NSDQ', isMainIndex: '1' };
    store.updateMasterDataStore(answer('SYS', { ID: [index] }));
    expect(store.getMainIndexForExchange('NSDQ')).toBe(stock('US', 'SPX5'));
    expect(store.getMainIndexForExchange('GLF').symbolCode).toBe('DEFAULT_DUMMY');
  });

  it('lists the symbols of predefined watchlists once', () => {
    const list = (tickerList: string) => answer('SYS', { WLTD: [{ id: 'W1', tickerExchange: 'GLF', tickerList }] });
    // A bare code belongs to `tickerExchange`, so 1010 becomes GLF and 1010, while "NSDQ~ACME"
    // names its own exchange. The second 1010 is dropped, and the later list with ACME adds no
    // third pair.
    store.updateMasterDataStore(list('1010,NSDQ~ACME,1010'));
    store.updateMasterDataStore(list('ACME'));
    expect(store.getMasterDataByType(MasterDataType.WatchListTickerDefs)['W1']).toEqual([
      ['GLF', '1010'],
      ['NSDQ', 'ACME'],
    ]);
  });

  it('brings research sub-categories under their categories, whichever comes first', () => {
    // The sub-category arrives first and creates its category with only an id; the next answer
    // must add the name without losing "Daily".
    store.updateMasterDataStore(answer('SYS', { DSCAT: [{ id: '11', companyId: '1', longDesc: 'Daily' }] }));
    store.updateMasterDataStore(answer('SYS', { DCAT: [{ id: '1', longDesc: 'Equity' }] }));
    expect(store.getResearchCategoryData()['1']).toMatchObject({
      longDesc: 'Equity',
      subCategoryMap: { 11: { longDesc: 'Daily' } },
    });
  });

  it('groups the overview of the markets by kind and sub-kind', () => {
    const { Indices, US } = MarketOverviewTab;
    const row = {
      ...ticker('US', 'SPX5'),
      category: Indices,
      subCategory: US,
      gmsDisplayCode: 'SPX',
      classification: 1,
    };
    // Leaves SND out of the user's exchanges, so the second row is missing from the summary
    // although it has the same kind and sub-kind.
    UserState.getInstance().exchangeList = ['US'];
    store.updateMasterDataStore(answer('SYS', { GMSX: [row, { ...row, ...ticker('SND', 'SAND') }] }));
    expect(store.getGMSData()[Indices]?.[US]).toEqual([stock('US', 'SPX5')]);
    expect(stock('US', 'SPX5').gmsDisplayCode).toBe('SPX');
  });
});
