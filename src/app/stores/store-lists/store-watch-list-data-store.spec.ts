/*
 * Checks how the store asks for product lists, sorts the answers and reads its filters from the
 * screener file. A request lands in `surroundings.requests`; an answer given to
 * `surroundings.receive` goes by its token to the pages, the user's own list, the featured
 * products or a fixed-income watchlist. Published lists gather in `answers`, while `state` tells
 * what became of a question. Two tests at the end cover the reading of a single filter and the
 * chart store.
 */
import { readFileSync } from 'node:fs';
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, firstValueFrom } from 'rxjs';
import { UserState } from '@auth/user-state';
import { ConfigService } from '@app/core/configuration/config.service';
import { FETCH } from '@app/core/platform/browser';
import { FakeFiles } from '@app/core/platform/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceSurroundings } from '@app/stores/market-data/testing';
import { ListFilters } from './list-filters';
import { StoreChartDataStore } from './store-chart-data-store';
import { storeFilter } from './store-screener-file';
import { StoreListAnswer, StoreWatchListDataStore } from './store-watch-list-data-store';

/**
 * Path of the real file on disk, relative to the working directory, and also the key under which
 * the fake serves it. It has to equal the path that the store reads.
 */
const FILE = 'shared-remote-resources/store-screener.json';
const ANSWER = { MT: 99, TYP: 12, STC: 200 };
/**
 * `_tcl1` is what makes the store count a row as a bond. `values` come last, so a test can replace
 * any column.
 */
const bond = (_symbol: string, values: object = {}) => ({ _exchange: 'BOND', _symbol, _tcl1: 4, _tcl2: 22, ...values });
const etf = { _exchange: 'NSDQ', _symbol: 'WRLD', _tcl1: 8, _tcl2: 51, _currency: 'USD', _strategyStyle: 2 };

describe('StoreWatchListDataStore', () => {
  const userState = UserState.getInstance();
  // One object for all tests, which the store reads anew at each call; a test can therefore change
  // it after the store exists. Its currency reaches the store at once, since a `BehaviorSubject`
  // replays its value to the constructor's subscription.
  const institutionalData: { assetClassList?: readonly object[]; currency?: string } = { currency: 'KWD' };
  const userEntity = { institutionalData, institutuinalDataStream: new BehaviorSubject(institutionalData) };
  let surroundings: PriceSurroundings;
  let files: FakeFiles;
  let store: StoreWatchListDataStore;
  let answers: StoreListAnswer[];

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    files = new FakeFiles({ [FILE]: JSON.parse(readFileSync(FILE, 'utf8')) });
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.providers,
        { provide: FETCH, useValue: files.fetch },
        { provide: TradeUserDataStore, useValue: { userEntity, getInstitutionID: () => '1' } },
      ],
    });
    // Drops what an earlier test put into the shared object; with a list left there, kinds would
    // be filtered in tests that expect them all.
    delete institutionalData.assetClassList;
    store = TestBed.inject(StoreWatchListDataStore);
    answers = [];
    // A `Subject` replays nothing, so this has to come before the first answer.
    store.$dataLoadedObserver.subscribe(answer => answers.push(answer));
  });

  // The store publishes from a timer, so subscribing after the call is early enough. Use this only
  // where the file can be read: after a failure nothing is published and the wait would not end.
  async function filtersOf(listId: string): Promise<ListFilters> {
    const filters = store.getWatchlistFilterList(listId);
    const published = await firstValueFrom(store.$watchlistDataLoaded);
    expect(await filters).toBe(published);
    return published;
  }

  const askForPage = (pageIndex = 0) => {
    store.sendWatchlistRequest(20, pageIndex, '1', '_ytm', '', '');
  };
  /** Answers what was asked for last. */
  const receive = (rows: object[], values: object = {}) => {
    // Requests for reference data carry no token and may follow the one for the list, so they are
    // passed over.
    const { token } = surroundings.requests.findLast(({ parameters }) => parameters.token)?.parameters ?? {};
    // `values` come last and may replace the token, the status or the rows.
    surroundings.receive({ ...ANSWER, TKN: token, WATCHLIST: rows, ...values });
  };

  it('reads the filters once and gives each list its own options', async () => {
    const etfs = await filtersOf('store_etf');
    expect(etfs.TCL3.options.map(({ ID }) => ID)).toEqual(['CY', 'SE', 'BD', 'CM']);
    expect(etfs.TCL2.options).toMatchObject([{ ID: 'ETF', isSelected: true }]);
    expect(etfs.RISK.options.map(({ ID, isSelected }) => ID + String(isSelected))).toContain('3false');
    const bonds = await filtersOf('store_fi');
    expect(Object.keys(bonds.MORE_FILTERS)).toEqual(['_ytm', '_maturity', '_couponRate', '_minInvest']);
    expect(bonds.SORT.map(({ ID }) => ID)).toContain('_ytm');
    expect(store._tlc3Map).toMatchObject({ 511: 'Country', 514: 'Commodity' });
    // The second list is built from the file kept in `screenerConfigMap`, so there is no second
    // read.
    expect(files.requested).toEqual([FILE]);
  });

  it('offers only the kinds that the institution sells', async () => {
    TestBed.inject(ConfigService).configObj = {
      storeConfig: [
        { category: 'ETF', validateTCL: 'tcl2', tclValue: 51 },
        { category: 'STRATEGY', validateTCL: 'tcl2', tclValue: 52 },
      ],
    };
    // A kind stays if its visibility is above 0: ETF leads through 51 to 0 and goes, STRATEGY
    // through 52 to 2 and stays.
    institutionalData.assetClassList = [
      { tcl2: 51, visibility: 0 },
      { tcl2: 52, visibility: 2 },
    ];
    const { TCL2 } = await filtersOf('store_watchlist');
    expect(TCL2.options.map(({ ID }) => ID)).toEqual(['STRATEGY']);
  });

  it('publishes nothing without the file, and tries again', async () => {
    const content = files.contents[FILE];
    delete files.contents[FILE];
    // Called directly, as `filtersOf` would wait for a publication that doesn't come. The error is
    // logged and `screenerConfigMap` stays unset, which is why the next call reads again.
    await store.getWatchlistFilterList('store_etf');
    expect(surroundings.console.lines).toHaveLength(1);
    files.contents[FILE] = content;
    expect((await filtersOf('store_etf')).SORT).not.toHaveLength(0);
  });

  it('asks for a page of products', () => {
    // Read when the request is sent, so it must be set before.
    userState.exchangeList = ['NSDQ'];
    store.sendWatchlistRequest(20, 1, '0', '_return1Y', '(_tcl2 == 51)', '0', ['GCC']);
    store.sendWatchlistRequest(20, 0, '1', '_ytm', '', '1');
    const [first] = surroundings.requests.map(({ parameters }) => parameters);
    expect(first).toMatchObject({ pgi: 1, pgs: 20, exgs: ['NSDQ'] });
    // The long list of columns is taken out, so that the rest can be compared exactly.
    const { OUT, ...apm } = first?.apm ?? {};
    const shared = { TYPE: 'STORE', INST: '1' };
    expect(apm).toEqual({ ...shared, FNC: '(_tcl2 == 51)', SCL: '_return1Y', ORD: '0', SHARIA: '0', REG: ['GCC'] });
    expect(OUT).toContain('_riskClass');
    // The fields hold the last request, not the first; its regions were left out and become an
    // empty list.
    expect(store).toMatchObject({ sortBy: '_ytm', sortOrder: '1', shariaEnabled: '1', regionList: [] });
  });

  it('gives each answer with its products, and updates bonds in place', () => {
    askForPage();
    receive([bond('B1', { _price: 98 }), etf], { PGI: 0, NOR: 45 });
    askForPage(1);
    // B1 comes a second time. The store finds its entity by key and sets the new price, so the
    // bond list still has one entry, now at 99.
    receive([bond('B1', { _price: 99 })], { PGI: 1, NOR: 45 });
    const [first, second] = answers;
    expect(first).toMatchObject({ pageIndex: 0, numberOfRecords: 45, token: ['1'], isFixedIncomeOnly: false });
    expect(first?.stockEntitylist[1]).toMatchObject({ exgStock: 'NSDQ~WRLD', level2Type: 51, strategy: '2' });
    // One bond among two products gave false on the first page; one of one gives true here.
    expect(second?.isFixedIncomeOnly).toBe(true);
    expect(store.storeFixedIncomeList.map(({ exgStock, price }) => [exgStock, price])).toEqual([['BOND~B1', 99]]);
    // KWD comes from the institution and USD from the ETF; the bonds have no currency and add
    // nothing.
    expect(store.currencyList).toEqual(['KWD', 'USD']);
  });

  it('tells nothing found from a failure, after which it asks again', () => {
    const state = computed(() => store.pages.state());
    askForPage();
    expect(state()).toBe('awaited');
    receive([], { STC: -1 });
    // A failure publishes no answer, so listeners keep what they have.
    expect([state(), answers]).toEqual(['failed', []]);
    store.pages.askAgain();
    // This status means that nothing was found: an answer is published, with an empty list.
    receive([], { STC: -119 });
    expect([state(), answers[0]?.stockEntitylist]).toEqual(['none', []]);
    expect(surroundings.requests).toHaveLength(2);
  });

  it('shows what the institution puts forward in its order', () => {
    // The 7 is no symbol key and is left out of the request. GONE is asked for, but no row comes
    // back, so it is missing from the result without leaving a gap.
    const storeFeaturedArray = ['BOND~B1', 'NSDQ~WRLD', 'NSDQ~GONE', 7];
    TestBed.inject(ConfigService).configObj = { instConfig: { features: { storeFeaturedArray } } };
    store.requestFeaturedProducts();
    store.myProducts.ask(['BOND~B2']);
    expect(surroundings.requests[0]?.parameters.exgStocks).toEqual(['BOND~B1', 'NSDQ~WRLD', 'NSDQ~GONE']);
    // Without this token the answer would go to `myProducts`, which asked last. The rows come in
    // the other order to show that the configured one wins.
    receive([etf, bond('B1')], { TKN: surroundings.requests[0]?.parameters.token });
    expect(store.featured().map(({ exgStock }) => exgStock)).toEqual(['BOND~B1', 'NSDQ~WRLD']);
    expect([store.featuredProducts.state(), store.myProducts.state()]).toEqual(['there', 'awaited']);
  });

  it("keeps apart the bonds that a watchlist asked for, and the user's own list", () => {
    const own: boolean[] = [];
    store.$myWatchlistDataLoaded.subscribe(hasRows => own.push(hasRows));
    // The part before the first "~" marks a watchlist's request, so the answer is published
    // although `pages` has asked for nothing.
    receive([bond('B2')], { TKN: 'fixedIncomeWL~outlet-widget~1' });
    expect(answers[0]?.customFixedIncomeList).toHaveLength(1);
    // The same row twice gives true twice but one entry in `storeMyWLData`; nothing found gives
    // false; the failure emits nothing and shows in the state alone.
    for (const content of [{ WATCHLIST: [etf] }, { WATCHLIST: [etf] }, { STC: -119 }, { STC: -1 }]) {
      store.myProducts.ask(['NSDQ~WRLD']);
      receive([], content);
    }
    expect(surroundings.requests[0]?.parameters).toMatchObject({ token: 'StoreMyWL|1', exgStocks: ['NSDQ~WRLD'] });
    expect([own, store.myProducts.state()]).toEqual([[true, true, false], 'failed']);
    expect(store.storeMyWLData).toHaveLength(1);
    expect(store.storeFixedIncomeList).toEqual([]);
    // The one answer is that of the bonds: the user's own list has its own stream.
    expect(answers).toHaveLength(1);
  });

  it('shows an ETF with its quote, and all products with the decimals of their reference data', () => {
    askForPage();
    receive([etf, bond('B1')]);
    const stocks = TestBed.inject(ExchangeDataStore);
    const stock = stocks.getOrAddStock(['NSDQ', 'WRLD']);
    expect(answers[0]?.stockEntitylist.map(({ stockObject }) => stockObject)).toEqual([stock, undefined]);
    expect(surroundings.requests.at(-1)?.parameters).toEqual({ exgSyms: [['BOND', 'B1']] });
    // The entity reads these values from the stock at each access, so an answer published earlier
    // shows them too.
    stocks.getOrAddStock(['BOND', 'B1']).setReferenceData({ decimalPlaces: 5, isin: 'XS1' });
    expect(answers[0]?.stockEntitylist[1]).toMatchObject({ decimalPlaces: 5, isin: 'XS1' });
  });
});

it('takes no bound of 0 from the file', () => {
  const filter = storeFilter({ ID: '_ytm', Column: '_ytm', Min: 0, Max: 20, Default: 0, Options: [] });
  // `Min` and `Default` of 0 count as not given, while `Max` of 20 is kept.
  expect(filter).toEqual({ ID: '_ytm', column: '_ytm', max: 20, options: {} });
});

it('keeps the chart of the overview apart from that of an added product', () => {
  const surroundings = new PriceSurroundings();
  TestBed.configureTestingModule({ providers: surroundings.providers });
  const charts = TestBed.inject(StoreChartDataStore);
  const mappings = [{ id: 'S1', value: 'WRLD' }];
  const data = [{ date: 20243, S1: 104.2 }];
  charts.processOverviewPerfChart(data, mappings);
  // With a symbol key the data goes to the list by symbol and leaves the overview's chart as it
  // was.
  charts.processOverviewPerfChart(data, undefined, 'NSDQ~WRLD');
  // Without data the earlier chart stays.
  charts.processOverviewPerfChart(undefined, mappings);
  expect(charts.overviewPerfChartData).toEqual({ mappings, data });
  expect(charts.overviewPerfChartDataSymbol).toEqual([{ symbol: 'NSDQ~WRLD', data }]);
  expect(surroundings.console.lines).toHaveLength(1);
});
