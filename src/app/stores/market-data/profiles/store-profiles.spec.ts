import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ChartPeriod } from '@protocol/codes/market-data';
import { PriceSurroundings } from '../testing';
import { StoreFixedIncomeProfileDataStore } from './store-fixed-income-profile-data-store';
import { StoreProfileDataStore } from './store-profile-data-store';

const WRLD = ['NSDQ', 'WRLD'] as const;
const ANSWER = { MT: 99, TYP: 11, TKN: 'NSDQ~WRLD', STC: 200 };
const REAL_TIME = { shortDesc: 'World ETF', lastTradePrice: 84.1, percentageChange: 0.3 };

describe('StoreProfileDataStore', () => {
  let surroundings: PriceSurroundings;
  let store: StoreProfileDataStore;

  beforeEach(() => {
    surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    store = TestBed.inject(StoreProfileDataStore);
  });

  const asked = () => surroundings.requests.map(({ parameters }) => (parameters.apm?.['CAT'] as string[]).length);

  it('asks for each section of a product once, and again after a failure', () => {
    const product = store.getOrAddItem(WRLD, ['REAL_TIME']);
    expect(store.getOrAddItem(WRLD)).toBe(product);
    store.getOrAddItem(WRLD, ['PERFORMANCE']);
    expect(asked()).toEqual([1, 14]);
    expect(surroundings.requests[0]?.parameters).toMatchObject({
      syms: ['NSDQ~WRLD'],
      token: 'NSDQ~WRLD',
      period: '1YR',
      apm: { PRV: ['WEINVEST'] },
    });
    surroundings.receive({ ...ANSWER, STC: -1 });
    store.getOrAddItem(WRLD);
    expect(asked()).toEqual([1, 14, 15]);
  });

  it('tells at once that a request was refused', () => {
    store.getOrAddItem(WRLD, ['RISK_OVERVIEW']);
    const states: string[] = [];
    const watch = store.products.isAnswered$(WRLD).subscribe(() => states.push(store.products.stateOf(WRLD)));
    surroundings.receive({ ...ANSWER, STC: -1 });
    watch.unsubscribe();
    expect(states).toEqual(['awaited', 'failed']);
  });

  it('waits with the next request after a failure when holdings ask', () => {
    const value = () => store.fundPrice(WRLD);
    value();
    surroundings.receive({ ...ANSWER, STC: -1 });
    value();
    expect(asked()).toHaveLength(1);
    surroundings.clock.time += 10_000;
    value();
    value();
    expect(asked()).toHaveLength(2);
  });

  it('files the sections, and counts a product as loaded once its facts are there', () => {
    const notices: unknown[] = [];
    const performances: string[] = [];
    store.$dataLoaded.subscribe(notice => notices.push(notice && [notice.symbol, notice.isDataLoaded]));
    store.getPerformanceChartDataUpdated$().subscribe(({ key }) => performances.push(key));
    const product = store.getOrAddItem(WRLD);
    surroundings.receive({ ...ANSWER, REAL_TIME });
    surroundings.receive({
      ...ANSWER,
      TICKERS: { tcl1: 8, tcl2: 51, displayBuySettle: 'T+2' },
      FACT_SHEET: { aum: 5, manager: 'M' },
      RISK_OVERVIEW: { minInvest: 1000, risk: 3, riskClass: 2 },
      ASSET_BY_COUNTRY: [{ assetClass: 'US', percentage: 60 }],
      PERFORMANCE: [{ date: 20243, strategy: 1, benchmark: 2 }],
      TOP_HOLDINGS: [],
    });
    surroundings.receive({ ...ANSWER, TKN: 'store_overview', RISK_OVERVIEW: { risk: 5 } });
    expect(product).toMatchObject({
      headerData: REAL_TIME,
      tickerData: { tcl2: 51, aum: 5, manager: 'M' },
      displayBuySettle: 'T+2',
      overview: { minInvest: 1000 },
      risk: 3,
      riskClass: 2,
      allocationData: { byCountry: [{ assetClass: 'US' }] },
      topHoldings: [],
    });
    expect(notices).toEqual([null, ['NSDQ~WRLD', false], ['NSDQ~WRLD', true]]);
    expect(performances).toEqual(['NSDQ~WRLD']);
  });

  it('files a late answer under the product and the period that it was asked for, or nowhere', () => {
    const { OneMonth, OneYear, TwoYears } = ChartPeriod;
    const [world, fund] = [store.getOrAddItem(WRLD), store.getOrAddItem(['CFSFUNDS', 'FASIAA'])];
    const tokens = () => surroundings.requests.slice(-2).map(({ parameters }) => parameters.token);
    const answer = (token = '', strategy: number) => {
      surroundings.receive({ ...ANSWER, TKN: token, PERFORMANCE: [{ date: 1, strategy, benchmark: 0 }] });
    };
    store.requestPerformance(WRLD, OneMonth);
    store.requestPerformance(fund.exchangeSymbol, TwoYears);
    answer(tokens()[1], 24);
    answer(tokens()[0], 1);
    surroundings.receive({ ...ANSWER, PERFORMANCE: [{ date: 1, strategy: 12, benchmark: 0 }] });
    const returns = [world, fund].map(product =>
      [OneMonth, OneYear, TwoYears].map(period => product.performanceOver(period)?.[0]?.strategy),
    );
    expect(returns).toEqual([
      [undefined, 12, undefined],
      [undefined, undefined, 24],
    ]);
    expect(store.performances.state()).toBe('there');
  });

  it('tells holdings the price of a fund as soon as it is known', async () => {
    const price = computed(() => store.fundPrice(WRLD));
    expect(price()).toBeUndefined();
    expect(asked()).toEqual([1]);
    surroundings.receive({ ...ANSWER, REAL_TIME });
    await vi.waitFor(() => {
      expect(price()).toBe(84.1);
    });
  });
});

describe('StoreFixedIncomeProfileDataStore', () => {
  it('fills a bond once its profile comes, and answers the last conversion alone', () => {
    const surroundings = new PriceSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.providers });
    const store = TestBed.inject(StoreFixedIncomeProfileDataStore);
    const bond = store.getOrAddItem(['BOND', 'B1']);
    expect(store.getOrAddItem(['BOND', 'B1'])).toBe(bond);
    expect(surroundings.requests).toMatchObject([{ kind: 13, parameters: { syms: ['BOND~B1'] } }]);
    const loaded: boolean[] = [];
    const conversions: unknown[] = [];
    bond.getDataLoadedObs().subscribe(isLoaded => loaded.push(isLoaded));
    store.priceAndYield$.subscribe(values => conversions.push(values));

    const PROFILE = { exchangeCode: 'BOND', symbolCode: 'B1', tcl1: 4, ytm: 4.8 };
    const answer = { MT: 99, TYP: 13, STC: 200 };
    store.conversions.ask({ bond: 'BOND~B1', price: 98 });
    store.conversions.ask({ bond: 'BOND~B1', ytm: 6 });
    expect(surroundings.requests.at(-1)).toMatchObject({
      parameters: { apm: { CAT: ['YTM_PRICE'], YTM: '6' }, syms: ['BOND~B1'], token: 'ytm_price|2' },
    });
    surroundings.receive({ ...answer, TKN: 'ytm_price|2', YTM_PRICE: { price: 95, ytm: 6 } });
    surroundings.receive({ ...answer, TKN: 'ytm_price|1', YTM_PRICE: { price: 98, ytm: 5 } });
    surroundings.receive({ ...answer, TKN: 'BOND~B1', PROFILE, midPriceChartData: [{ date: 1, value: 98 }] });
    expect(bond).toMatchObject({ tcl1: 4, ytm: 4.8, midPriceChartData: [{ value: 98 }], midYTMChartData: [] });
    expect(conversions).toEqual([{ price: 95, ytm: 6, asked: { bond: 'BOND~B1', ytm: 6 } }]);
    expect(loaded).toEqual([false, true]);
  });
});
