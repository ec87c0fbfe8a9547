import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { TradeRecord } from '@protocol/trade/data';
import { AllocationChangeRecord, PositionPnLRecord, TradeResultRecord } from '@protocol/trade/report-records';
import { TradeRequests } from '@protocol/trade/requests';
import { UserState } from '@auth/user-state';
import { PortfolioDataUpdateEvent as Event } from '@app/constants/portfolio';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Preferences } from '@app/core/preferences/preferences';
import { StoreFixedIncomeProfileDataStore } from '../../market-data/profiles/store-fixed-income-profile-data-store';
import { PriceMasterDataStore } from '../../market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { HoldingSurroundings } from '../portfolio/testing';
import { advancedPortfolioFields } from './advanced-portfolio-fields';
import { ReportRequest, takeReport } from './take-reports';

const { Equity, FixedIncome, Options } = AssetClassTypes;
const DAY_MS = 86_400_000;

describe('AdvancedPortfolioData', () => {
  let surroundings: HoldingSurroundings;
  let store: PortfolioDataStore;

  const report = (request: ReportRequest, data: TradeRecord) => {
    takeReport[request](store, data);
  };
  const noticesOf = (event: Event) => {
    const notices: boolean[] = [];
    store.getDataStoreUpdateNotify(event).subscribe(isUpdated => notices.push(isUpdated));
    return notices;
  };

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    // Every text reads like its key.
    const localization = { language: new Proxy({}, { get: (_, key) => key }), activeLanguageCode: 'EN' };
    TestBed.configureTestingModule({
      providers: [...surroundings.allProviders, { provide: LocalizationService, useValue: localization }],
    });
    store = TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'USD');
    surroundings.define('GLF', '1010', {
      currency: 'KWF',
      assetClass: Equity,
      tclDescription: 'Share',
      longDesc: 'Sample Bank',
      lastTradePrice: 260,
    });
    surroundings.define('NSDQ', 'ACME', {
      currency: 'USD',
      assetClass: Equity,
      tclDescription: 'Share',
      lastTradePrice: 8,
    });
  });

  afterEach(() => {
    UserState.getInstance().fixedIncomeExchangeList = [];
  });

  it('converts dividends, each amount from its own currency, and drops them with an empty answer', () => {
    const notices = noticesOf(Event.dividendsDataUpdated);
    const dividend = {
      exDividendDate: '2025-05-12',
      dividendValue: 0.005,
      grossValue: 5,
      receivedValue: 4,
      currency: 'KWD',
    };
    const inFils = { ...dividend, stockName: 'NBK.GLF', dividendValue: 25, grossValue: 2.5, shares: 100 };
    const dividendDetails = [{ ...dividend, stockName: '1010.GLF' }, inFils, { stockName: 'X.GLF' }];
    report(TradeRequests.AdvancedPortfolioDividends, { dividendDetails });
    expect(store.getDividendsData('USD')).toEqual([
      expect.objectContaining({
        stockName: 'Sample Bank',
        exchangeCode: 'GLF',
        symbolCode: '1010',
        dividendValue: 0.015,
        grossValue: 15,
        receivedValue: 12,
      }),
      expect.objectContaining({ dividendValue: 0.075, grossValue: 7.5 }),
    ]);
    expect(store.dividendsData[0]).toMatchObject({ stockName: '1010.GLF', grossValue: 5 });
    report(TradeRequests.AdvancedPortfolioDividends, { dividendDetails: [] });
    expect([notices, store.dividendsData]).toEqual([[true, false], []]);
  });

  const sale: TradeResultRecord = {
    date: '2025-06-02',
    side: OrderSides.Sell,
    qty: 10,
    orderPrice: 5,
    commission: 1,
    profitOrLoss: 7,
  };
  it.each([
    {
      name: 'a sale',
      trade: { ...sale, exchange: 'NSDQ', symbol: 'ACME' },
      row: { quantity: -10, proceeds: 50, tPrice: 5, cPrice: 8, commFee: -1, basis: -42, mtmPL: -30, currency: 'USD' },
      inDinars: { proceeds: 15, tPrice: 1.5, cPrice: 2.4, realizedPL: 2.1, mtmPL: -9 },
    },
    {
      name: 'a purchase quoted in fils',
      trade: { ...sale, side: OrderSides.Buy, exchange: 'GLF', symbol: '1010', qty: 1000, orderPrice: 250 },
      row: { quantity: 1000, proceeds: -250, tPrice: 0.25, cPrice: 0.26, basis: 258, mtmPL: 10, currency: 'KWD' },
      inDinars: { proceeds: -250, cPrice: 0.26 },
    },
    {
      name: 'a trade without side and price',
      trade: { exchange: 'NSDQ', symbol: 'ACME', date: '2025-06-02', qty: 10 },
      row: { quantity: '--', proceeds: 0, tPrice: 0, commFee: 0, basis: 0, mtmPL: 0, dateTime: '2025-06-02' },
      inDinars: { proceeds: 0 },
    },
  ])('tells what $name was worth', ({ trade, row, inDinars }) => {
    const notices = noticesOf(Event.tradeDataUpdated);
    report(TradeRequests.AdvancedPortfolioTradeData, { portfolioTradeContent: [trade] });
    expect(store.advancedPortfolioTradeData).toMatchObject([row]);
    expect(store.getAdvPortfolioTradeData('KWD')).toMatchObject([inDinars]);
    expect(notices).toEqual([true]);
  });

  it('completes trades whose instrument nobody knew when they came', () => {
    const notices = noticesOf(Event.tradeDataUpdated);
    const trade = { ...sale, exchange: 'OPRA', symbol: 'C1', closePrice: 6 };
    report(TradeRequests.AdvancedPortfolioTradeData, { portfolioTradeContent: [trade] });
    expect(surroundings.priceRequests).toEqual([{ exgSyms: [['OPRA', 'C1']] }]);
    surroundings.define('OPRA', 'C1', { currency: 'USD', assetClass: Options, lotSize: 100, tclDescription: 'Option' });
    expect(store.advancedPortfolioTradeData).toMatchObject([
      { astCls: 'Option', proceeds: 5000, cPrice: 6, mtmPL: -1000 },
    ]);
    expect(notices).toEqual([true, true]);
  });

  it.each([
    {
      name: 'wins and a loss',
      results: [30, 10, 20, -15],
      figures: {
        totalTradeCount: 4,
        weeklyTradeCount: 28,
        hitRate: 75,
        grossProfit: 60,
        grossLoss: -15,
        netProfit: 45,
        profitFactor: 4,
      },
    },
    { name: 'only wins', results: [5], figures: { hitRate: 100, grossLoss: 0, profitFactor: 0 } },
    { name: 'no trades', results: [], figures: { totalTradeCount: 0, hitRate: 0, netProfit: 0 } },
  ])('counts $name', ({ results, figures }) => {
    report(TradeRequests.AdvancedPortfolioTradeChartData, {
      winTradeCount: results.filter(result => result > 0).length,
      lossTradeCount: results.filter(result => result < 0).length,
      avgTradeTime: 3 * DAY_MS,
      portfolioTradeContent: results.map(profitOrLoss => ({ date: '2025-06-02', profitOrLoss })),
    });
    expect(store.advancedPortfolioTradeChartData).toMatchObject({ ...figures, avgTradeTime: '3 days' });
    const { grossProfit } = store.advancedPortfolioTradeChartData ?? {};
    expect(store.getAdvPortfolioTradeChartData('USD', 'KWD')?.grossProfit).toBe((grossProfit ?? 0) * 3);
  });

  const change = (
    exchange: string,
    symbol: string,
    values: Partial<AllocationChangeRecord>,
  ): AllocationChangeRecord => ({
    exchange,
    symbol,
    startDate: '2025-05-01',
    endDate: '2025-06-01',
    ...values,
  });

  it('groups what changed during a statement by class, also what becomes known late', () => {
    const notices = noticesOf(Event.statementChartDataUpdated);
    const allocationChangeContent = [
      change('CASH', 'CASH', { startValue: 100, endValue: 90 }),
      change('CASH', 'USD', { startValue: 1 }),
      change('GLF', '1010', { startValue: 10, endValue: 20, endQuantity: 1000 }),
      change('NSDQ', 'ACME', { startValue: 1, endValue: 2, endQuantity: 10 }),
      change('OPRA', 'C1', { startValue: 5, endValue: 6, endQuantity: -1 }),
    ];
    const netValueContent = [{ date: '1970-01-03', netValue: 7 }, { netValue: 8 }];
    report(TradeRequests.AdvancedPortfolioNetValueChartData, { allocationChangeContent, netValueContent });
    expect(store.advStatementChartData).toMatchObject({
      netValue: [[2 * DAY_MS, 7]],
      holdings: { labels: ['Share', 'CASH'], startValues: [11, 100], endValues: [22, 90], endDate: '2025-06-01' },
    });
    surroundings.define('OPRA', 'C1', { assetClass: Options, tclDescription: '--', lotSize: 100 });
    expect(store.advStatementChartData?.holdings).toMatchObject({
      labels: ['Share', 'OTHER', 'CASH'],
      endValues: [22, 6, 90],
    });

    store.isFilterCurrentDate = true;
    report(TradeRequests.AdvancedPortfolioNetValueChartData, { allocationChangeContent });
    expect(store.advStatementChartData?.holdings.endValues).toEqual([860, 6, 90]);
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'EUR'); // for which there is no rate
    report(TradeRequests.AdvancedPortfolioNetValueChartData, { allocationChangeContent });
    expect(store.advStatementChartData?.holdings.endValues).toEqual([22, 6, 90]);
    report(TradeRequests.AdvancedPortfolioNetValueChartData, {});
    expect([notices, store.advStatementChartData]).toEqual([[true, true, true, true], undefined]);
    expect(noticesOf(Event.statementChartDataUpdated)).toEqual([]);
  });

  it('names the class of options that have ended, of which the back end knows nothing any more', () => {
    const TCL2 = [{ id: 41, description: 'Option' }];
    TestBed.inject(PriceMasterDataStore).updateMasterDataStore({ TKN: ['SYS', 'TCL2'], TCL2 }, 'file');
    const [exchange, symbol] = ['OPRA', 'ACME\\20X24\\102'];
    const allocationChangeContent = [change(exchange, symbol, { startValue: 5, endValue: 0, endQuantity: 0 })];
    report(TradeRequests.AdvancedPortfolioNetValueChartData, { allocationChangeContent });
    expect(store.advStatementChartData?.holdings.labels).toEqual(['Option']);
    report(TradeRequests.AdvancedPortfolioTradeData, { portfolioTradeContent: [{ ...sale, exchange, symbol }] });
    expect(store.advancedPortfolioTradeData).toMatchObject([{ astCls: 'Option' }]);
  });

  it('tells the results by position, up to the end of the period or up to now', () => {
    const row = {
      avgCost: 200,
      initialPrice: 240,
      initialValue: 0,
      realizedPnL: 5000,
      endPrice: 250,
      endValue: 250_000,
      unRealizedPnL: 50_000,
    };
    const rows: PositionPnLRecord[] = [
      { ...row, exchange: 'GLF', symbol: '1010', endQuantity: 1000 },
      { ...row, exchange: 'BOND', symbol: 'B1', endQuantity: 1000 },
    ];
    UserState.getInstance().fixedIncomeExchangeList = ['BOND'];
    surroundings.define('BOND', 'B1', { assetClass: FixedIncome, currency: 'USD', lotSize: 1 });
    report(TradeRequests.PnLPositions, { positionPnLList: rows });
    expect(store.updatePnLDataToLatest('USD', true)).toMatchObject([
      { avgCost: 0.6, realizedPnL: 15, endPrice: 0.75, endValue: 750, unRealizedPnL: 150 },
      rows[1],
    ]);
    expect(store.updatePnLDataToLatest('USD')[0]).toMatchObject({ endPrice: 0.78, endValue: 780, unRealizedPnL: 180 });
    expect(store.positionsPnLData).toEqual(rows);

    const profiles = TestBed.inject(StoreFixedIncomeProfileDataStore);
    profiles.getOrAddItem(['BOND', 'B1']).setProfile({ bidPercentage: 98, askPercentage: 100 });
    store.positionsPnLData = [{ exchange: 'BOND', symbol: 'B1', isin: 'B1', endQuantity: 1000, avgCost: 98 }];
    expect(store.updatePnLDataToLatest('USD')).toMatchObject([{ endPrice: 99, endValue: 990, unRealizedPnL: 10 }]);
  });

  it('counts no dollars as euros where there is no rate, and names what it leaves out', () => {
    const positionPnLList = [{ exchange: 'NSDQ', symbol: 'ACME', realizedPnL: 5, endQuantity: 0 }];
    report(TradeRequests.PnLPositions, { positionPnLList });
    expect([store.updatePnLDataToLatest('USD').length, store.updatePnLDataToLatest('EUR').length]).toEqual([1, 0]);
    expect(store.currenciesLeftOutOfReport('positions', 'EUR')).toEqual(['USD']);
    expect(store.currenciesLeftOutOfReport('positions', 'USD')).toEqual([]);
  });

  it('tells results in shares that nobody knows any more by the currency of their exchange', () => {
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ currency: 'KWF' });
    store.positionsPnLData = [{ exchange: 'GLF', symbol: 'GONE', endQuantity: 0, realizedPnL: 5000 }];
    expect(store.updatePnLDataToLatest('KWD')).toMatchObject([{ realizedPnL: 5 }]);
  });

  it('tells what a treasury bill has brought, which no market knows', () => {
    const bill = { exchange: 'UST', symbol: 'TB1M' };
    TestBed.inject(TradeUserDataStore).treasurySymbolList = [bill];
    store.positionsPnLData = [{ ...bill, currency: 'USD', endQuantity: 0, realizedPnL: 10 }];
    expect(store.updatePnLDataToLatest('KWD')).toMatchObject([{ realizedPnL: 3, unRealizedPnL: 0 }]);
    expect(surroundings.priceRequests).toEqual([]);
  });

  it('completes the results of a position when its reference data comes', () => {
    const notices = noticesOf(Event.portfolioSymMetaUpdated);
    store.positionsPnLData = [{ exchange: 'GLF', symbol: '2020', avgCost: 200 }];
    const rows = store.updatePnLDataToLatest('KWD');
    expect(rows[0]?.avgCost).toBe(200);
    surroundings.define('GLF', '2020', { currency: 'KWF' });
    expect([rows[0]?.avgCost, notices]).toEqual([0.2, [true]]);
  });

  it('takes the results of a period, the best and worst trades and the savings', () => {
    const notices = noticesOf(Event.pnLListUpdated);
    const days = ['1970-01-02', '19700102', '1970-01-02 13:45:00', '1970-01-02T13:45:00Z'];
    report(TradeRequests.PnLHistory, { portfolioRealizedPnLList: days.map(date => ({ date, amount: 3 })) });
    expect(store.advancedPortfolioPnLHistoryData.realized).toEqual(days.map(() => [DAY_MS, 3]));
    report(TradeRequests.PnLHistory, { portfolioRealizedPnLList: [] });
    expect([store.advancedPortfolioPnLHistoryData.realized, notices]).toEqual([[], [true]]);
    report(TradeRequests.BestTrades, { bestTradeList: [{ symbol: 'GLF~1010', profitOrLoss: 1234.5 }] });
    expect(store.bestTradeList).toMatchObject([{ description: 'Sample Bank', profitOrLoss: '1,234.50' }]);
    const bill = { currency: 'KWD', maturity: 3, conversionRate: 4.2, investmentAmount: 1000, valueAtMaturity: 1010.5 };
    const portfolioRecords = [{ ...bill, startingDate: '20250602', expireTime: '20250902000000' }];
    store.updateTreasuryBillPositionList({ data: { portfolioRecords } });
    expect(store.treasuryPositionsList).toMatchObject([
      {
        saving: 'KWD 3M',
        annualRate: 4.2,
        initialValue: '1,000.000',
        fromDate: '2025-06-02',
        toDate: '2025-09-02',
        maturityValue: '1,010.500',
      },
    ]);
  });

  it('takes what the trade back end knows of the performance', () => {
    const charts = noticesOf(Event.performanceChartDataUpdated);
    const points = [{ date: 20_151, value: 0.4 }];
    report(TradeRequests.PerformanceRatio, { timeWeightedReturn: 3, startingDate: '2025-03-04' });
    report(TradeRequests.PerformanceChart, { performanceList: points });
    report(TradeRequests.PortfolioPerformanceVsBenchmark, { performanceList: points });
    report(TradeRequests.TransactionSummary, { charges: -2.5 });
    expect(store.performanceRatio).toMatchObject({ timeWeightedReturn: 3, startingDate: '2025-03-04' });
    expect([store.perfomanceChartDataList, store.perfomanceChartDataListTrade]).toEqual([points, points]);
    expect(charts).toEqual([true, true]);
    expect(store.transactionSummary.getDisplayCharges(2)).toBe('−2.50');
    report(TradeRequests.TransactionSummary, { deposits: 1 });
    expect(store.transactionSummary).toMatchObject({ charges: 0, deposits: 1 });
  });

  it('leaves nothing of it to the next customer', () => {
    const names = Object.keys(advancedPortfolioFields()) as (keyof ReturnType<typeof advancedPortfolioFields>)[];
    for (const name of names) Object.assign(store, { [name]: 'old' });
    store.transactionSummary.setValues({ charges: 1 });
    store.performanceRatio.setValues({ timeWeightedReturn: 1 });
    store.resetDataStores(true);
    expect(Object.fromEntries(names.map(name => [name, store[name]]))).toEqual(advancedPortfolioFields());
    expect([store.transactionSummary.charges, store.performanceRatio.timeWeightedReturn]).toEqual([0, 0]);
  });
});
