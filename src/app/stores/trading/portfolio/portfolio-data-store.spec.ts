import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { ResponseStatus } from '@protocol/codes/connections';
import { AssetCategory, AssetClassTypes } from '@protocol/codes/instruments';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { UserState } from '@auth/user-state';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { Preferences } from '@app/core/preferences/preferences';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { AllocationType } from './allocation';
import { PortfolioDataStore } from './portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from './testing';

const { Cfd, Equity, ETF, Futures, Options } = AssetClassTypes;
const { portfolioSymbolListLoaded, allocationListUpdated, attributionCalculated } = PortfolioDataUpdateEvent;

const BANK = 'GLF~1010';
const ACME = 'NSDQ~ACME';
const CALL = 'OPRA~ACME\\25F20\\100';

describe('PortfolioDataStore', () => {
  let surroundings: HoldingSurroundings;
  let store: PortfolioDataStore;

  const quantities = (portfolio: string) =>
    Object.fromEntries(store.getHoldingList(portfolio).map(({ symbol, qty }) => [symbol, qty]));

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.allProviders });
    store = TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
    surroundings.define('GLF', '1010', { currency: 'KWF', assetClass: Equity, lotSize: 1, lastTradePrice: 260 });
    surroundings.define('NSDQ', 'ACME', { currency: 'USD', assetClass: Equity, lotSize: 1, lastTradePrice: 8 });
  });

  afterEach(() => {
    UserState.getInstance().fixedIncomeExchangeList = [];
  });

  it('takes full lists in place of what accounts held, and partial ones for what has changed', () => {
    surroundings.holdAll(['S1', 'S2'], holdingRecord('S1', BANK, { qty: 10 }), holdingRecord('S2', ACME, { qty: 5 }));
    const [bank] = store.getHoldingList('S1');
    surroundings.holdNow(holdingRecord('S1', BANK, { qty: 30 }), holdingRecord('S1', ACME, { qty: 1 }));
    expect([quantities('S1'), quantities('S2'), quantities('All')]).toEqual([
      { 1010: 30, ACME: 1 },
      { ACME: 5 },
      { 1010: 30, ACME: 6 },
    ]);
    expect(store.getHoldingList('S1')[0]).toBe(bank);

    surroundings.holdNow(holdingRecord('S1', BANK, { qty: 0 }));
    expect([quantities('S1'), bank?.qty]).toEqual([{ ACME: 1 }, 0]);
    surroundings.holdAll(['S1']);
    expect([quantities('S1'), quantities('ALL')]).toEqual([{}, { ACME: 5 }]);
    surroundings.report(152, {});
    const refused = { clientRequestId: 'r1', responseStatus: ResponseStatus.Fail };
    surroundings.answers.receive(TradeMetaGroups.Inquiry, 152, { holdingList: [] }, refused);
    expect(quantities('ALL')).toEqual({ ACME: 5 });
    expect(store.getHoldingList('S9')).toEqual([]);
  });

  it('finds positions and what can be sold of them also where a back end leaves out their type and what is none', () => {
    const told = { securityAccountNumber: 'S1', exchange: 'NSDQ', symbol: 'ACME', avgCost: 5 };
    surroundings.holdAll(['S1'], { ...told, qty: 10, sellPending: 4 });
    surroundings.holdNow({ ...told, qty: 10 });
    expect(store.getHoldingEntity('S1', 'NSDQ~ACME~1')).toMatchObject({ qty: 10, sellPending: 0 });
    surroundings.holdNow({ ...told, qty: -5 });
    expect(store.getHoldingList('S1')).toMatchObject([{ qty: -5 }]); // sold short meanwhile
    surroundings.holdAll(['S1'], { ...told, qty: -10 });
    expect(store.getHoldingEntity('S1', 'NSDQ~ACME~2')).toMatchObject({ qty: -10 });
    const header = { clientRequestId: 'r1', responseStatus: ResponseStatus.Success };
    surroundings.answers.receive(TradeMetaGroups.Inquiry, 152, {}, header);
    expect(quantities('ALL')).toEqual({});
  });

  it('adds up a position of several portfolios at its average cost, like the largest of them', () => {
    surroundings.holdAll(
      ['S1', 'S2'],
      holdingRecord('S1', ACME, { qty: 10, avgCost: 5, availableQtyForSell: 8 }),
      holdingRecord('S2', ACME, { qty: 30, avgCost: 9, availableQtyForSell: 30 }),
    );
    expect(store.getHoldingEntity('ALL', 'NSDQ~ACME~1')).toMatchObject({
      qty: 40,
      avgCost: 8,
      availableQtyForSell: 38,
      securityAccountNumber: 'S2',
    });
    const { C1 } = store.getHoldingsForTheCashAccount('C1');
    expect(C1?.get('NSDQ~ACME~1')).toMatchObject({ qty: 40, avgCost: 8 });
    const accounts = store.getHoldingListWithSymbolKey('NSDQ~ACME~1').map(holding => holding.securityAccountNumber);
    expect(accounts).toEqual(['S1', 'S2']);
  });

  it('leaves what a built portfolio holds out of what can be sold', () => {
    const accountCategory = AccountCategory.PORTFOLIO_BUILDER;
    surroundings.holdAll(
      ['S1', 'S2'],
      holdingRecord('S1', ACME, { qty: 30, accountCategory }),
      holdingRecord('S2', ACME, { qty: 10 }),
    );
    const free = { securityAccountNumber: 'S2', qty: 10 };
    expect(store.getHoldingEntity('ALL', 'NSDQ~ACME~1')).toMatchObject({ ...free, qty: 40 });
    expect(store.getHoldingListWithSymbolKey('NSDQ~ACME~1')).toMatchObject([free]);
  });

  it.each([
    { name: 'a plain position', values: { uniqueStrategyID: 'none' }, key: 'BOND~B1~1' },
    { name: 'one that is part of a strategy', values: { uniqueStrategyID: 'X1' }, key: 'BOND~B1~1~X1' },
    {
      name: 'a bond',
      values: { accountCategory: AccountCategory.FIXED_INCOME, positionId: 'P' },
      key: 'BOND~B1~1~A',
    },
    {
      name: 'a numbered position in a bond',
      values: { accountCategory: AccountCategory.FIXED_INCOME, positionId: 'P' },
      unified: ['BOND'],
      key: 'BOND~B1~1~P~A',
    },
  ])('finds $name under $key', ({ values, unified = [], key }) => {
    UserState.getInstance().fixedIncomeExchangeList = unified;
    const position = { exchange: 'BOND', symbol: 'B1', holdingType: HoldingType.Long, securityAccountNumber: 'A' };
    expect(store.generateandGetPortfolioKey({ ...position, ...values })).toBe(key);
  });

  it('sums up positions in two currencies, one of them short', () => {
    surroundings.holdAll(
      ['S1'],
      holdingRecord('S1', BANK, { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', ACME, { qty: -10, avgCost: 10, holdingType: HoldingType.Short }),
    );
    const sums = { MARKET_VAL: 236, COST_VAL: 170, GAIN_LOSS: 66 };
    expect(store.getHoldingSummary('S1', 'KWD')).toEqual({ ...sums, GAIN_LOSS_PER: expect.closeTo(38.82, 2) });
    expect(store.getHoldingSummaryByCashAcc('C1', 'KWD')).toMatchObject(sums);
    expect(store.getHoldingSummaryWithAssetClass('S1', 'KWD')).toEqual([
      { AST_CLS_DES: '-', AST_CLS: Equity, ...sums },
    ]);
    expect(TestBed.inject(AccountSummaryDataStore).getSelectedPortfolioValuation('ALL', 'USD').holdings).toBe(700);
    surroundings.holdAll(['S1'], holdingRecord('S1', ACME, { qty: -10, avgCost: 10 }));
    expect(store.getTotalPortfolioSummaryData('S1', 'USD')).toMatchObject({
      rawProfitLoss: 20,
      dispProfitLoss: '20.00',
      profitLossPercentage: '20.00',
    });
    expect(store.getHoldingSummary('S2', 'KWD')).toEqual({
      MARKET_VAL: 0,
      COST_VAL: 0,
      GAIN_LOSS: 0,
      GAIN_LOSS_PER: 0,
    });
  });

  it('counts a covered call by its legs alone, and a CFD or a future by its result where only what is owned counts', () => {
    surroundings.define('OPRA', 'ACME\\25F20\\100', {
      currency: 'USD',
      assetClass: Options,
      lotSize: 100,
      lastTradePrice: 1,
    });
    surroundings.define('STCFD', 'XAU', {
      currency: 'USD',
      assetClass: Cfd,
      tcl1: AssetCategory.CFD,
      lastTradePrice: 50,
    });
    surroundings.holdAll(
      ['S1'],
      holdingRecord('S1', ACME, { qty: 100, avgCost: 7 }),
      holdingRecord('S1', CALL, { qty: -1, avgCost: 2, uniqueStrategyID: 'ACME_COVERED_CALL' }),
      holdingRecord('S1', ACME, { qty: 1, avgCost: 7, uniqueStrategyID: 'ACME_COVERED_CALL', isCoveredCallMaster: 1 }),
    );
    const value = { MARKET_VAL: 700, COST_VAL: 500, GAIN_LOSS: 200 };
    expect(store.getHoldingSummary('S1', 'USD')).toMatchObject(value);
    expect(store.getHoldingSummaryByCashAcc('C1', 'USD')).toMatchObject(value);
    expect(store.getTotalPortfolioSummaryData('S1', 'USD')).toMatchObject({ rawCostVal: 500, rawMarketVal: 700 });
    expect(store.getHoldingListWithGainLoss('S1', 'USD')).toHaveLength(2);
    const { holdingList, holdingTotalEntry } = store.getHoldingListWithTotalEntry('S1', 'USD');
    expect(holdingList?.map(({ marketValue }) => marketValue)).toEqual([800, -100, 0]);
    expect(holdingTotalEntry).toMatchObject({ marketValue: 700, gainLoss: 200, gainLossPercentage: 40 });

    surroundings.holdAll(['S1'], holdingRecord('S1', 'STCFD~XAU', { qty: 2, portfolioAveragePrice: 40 }));
    const values = [false, true].map(without => store.getHoldingSummary('S1', 'USD', without).MARKET_VAL);
    expect(values).toEqual([100, 20]);
    surroundings.define('CME', 'OIL', { currency: 'USD', assetClass: Futures, lotSize: 10, lastTradePrice: 50 });
    surroundings.holdAll(['S1'], holdingRecord('S1', 'CME~OIL', { qty: 2, portfolioAveragePrice: 40 }));
    expect(store.getHoldingSummary('S1', 'USD', true).MARKET_VAL).toBe(200);
  });

  it('values the rows of each list in the currency that it shows, and leaves the holding as it was told', () => {
    surroundings.holdAll(
      ['S1'],
      holdingRecord('S1', BANK, { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', ACME, { qty: 0, avgCost: 5 }),
    );
    const stock = surroundings.define('GLF', '1010', { previousClosePrice: 250 });
    const { holdingList, holdingTotalEntry } = store.getHoldingListWithTotalEntry('S1', 'USD');
    const values = { costValue: 600, marketValue: 780, gainLoss: 180, gainLossPercentage: 30 };
    expect(holdingList).toHaveLength(1);
    expect(holdingList?.[0]).toMatchObject({ ...values, mktPrice: 0.78, closePrice: 0.75, calculatedAvgCost: 0.6 });
    expect(holdingTotalEntry).toMatchObject({ ...values, isHoldingTotalEntry: true });

    stock.setValues({ lastTradePrice: 300 });
    const marketValues = ['USD', 'KWD', 'USD'].map(
      currency => store.getHoldingListWithTotalEntry('S1', currency).holdingList?.[0]?.marketValue,
    );
    expect(marketValues).toEqual([900, 300, 900]);
    expect(store.getHoldingList('S1')[0]).toMatchObject({ avgCost: 0.2, mktPrice: 0 });
    expect(store.getHoldingListWithTotalEntry('S2', 'USD')).toEqual([]);
  });

  it('tells whoever listens, also late, and lets computations follow prices once a second', () => {
    vi.useFakeTimers();
    const value = computed(() => store.getHoldingSummary('ALL', 'USD').MARKET_VAL);
    expect(value()).toBe(0);
    surroundings.holdAll(['S1'], holdingRecord('S1', ACME, { qty: 10, avgCost: 5 }));
    const notices: string[] = [];
    store.getDataStoreUpdateNotify(portfolioSymbolListLoaded).subscribe(loaded => notices.push(`list ${loaded}`));
    store.getDataStoreUpdateNotify(attributionCalculated).subscribe(() => notices.push('results'));
    expect([value(), notices]).toEqual([80, ['list true', 'results']]);

    const stock = surroundings.define('NSDQ', 'ACME', { lastTradePrice: 9 });
    surroundings.nextFrame();
    expect(value()).toBe(90);
    stock.setValues({ lastTradePrice: 10 });
    surroundings.nextFrame();
    expect(value()).toBe(90);
    vi.advanceTimersByTime(1000);
    expect([value(), notices.length]).toEqual([100, 4]);
    vi.useRealTimers();
  });

  it('asks for the reference data of what it does not know, and adds up anew when it comes', () => {
    surroundings.holdAll(['S1'], holdingRecord('S1', 'NSDQ~WRLD', { qty: 1 }), holdingRecord('S1', ACME, { qty: 1 }));
    surroundings.holdNow(holdingRecord('S1', 'NSDQ~WRLD', { qty: 2 }));
    expect(surroundings.priceRequests).toEqual([{ exgSyms: [['NSDQ', 'WRLD']] }]);
    expect(store.allocationSelectionList.map(({ tag }) => tag)).toEqual(['HOLDINGS', 'SECTOR', 'COUNTRY']);
    surroundings.define('NSDQ', 'WRLD', { assetClass: ETF, currency: 'KWF' });
    surroundings.nextFrame();
    expect(store.allocationSelectionList.map(({ tag }) => tag)).toEqual([
      'HOLDINGS',
      'SECTOR',
      'COUNTRY',
      'AST_CLS',
      'CURRENCY',
    ]);
  });

  it('shows the largest parts of a portfolio and the others as one', () => {
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'USD');
    const records = [5, 40, 30, 20, 5].map((qty, index) => {
      surroundings.define('NSDQ', `S${index}`, {
        assetClass: Equity,
        currency: 'USD',
        lastTradePrice: 1,
        dispCode: `S${index}`,
      });
      return holdingRecord('S1', `NSDQ~S${index}`, { qty });
    });
    surroundings.holdAll(['S1'], ...records);
    const notices: boolean[] = [];
    store.getDataStoreUpdateNotify(allocationListUpdated).subscribe(isUpdated => notices.push(isUpdated));
    store.updateAllocationSummary(3);
    const shares = store.sectorAllocationList.map(entry => [entry.description, entry.allocationPcnt]);
    expect(shares).toEqual([
      ['S1', 40],
      ['S2', 30],
      ['S3', 20],
      [undefined, 10],
    ]);
    expect(store.sectorAllocationList.at(-1)).toMatchObject({
      dispAllocationPcnt: '10.00',
      dispAllocationVal: '10.00',
      exgSymbol: [],
    });
    expect(notices).toEqual([true]);
    expect(store.getAdvancedAllocationSummary(5, AllocationType.Country, 'C1', 'USD')).toMatchObject([
      { allocationPcnt: 100 },
    ]);
  });

  it('tells what each position adds to the result', () => {
    surroundings.holdAll(
      ['S1'],
      holdingRecord('S1', BANK, { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', ACME, { qty: 10, avgCost: 10 }),
    );
    store.selectedCurrencyInFilter = 'USD';
    store.calculateAttribution();
    expect(store.portfolioAttributionArray).toMatchObject([
      {
        exchange: 'GLF',
        symbol: '1010',
        holdingType: HoldingType.Long,
        profitLoss: 180,
        profitLossPer: expect.closeTo(25.71, 2),
      },
      { symbol: 'ACME', profitLoss: -20, profitLossPer: expect.closeTo(-2.86, 2) },
    ]);
    expect(store).toMatchObject({ totalCostValue: 700, totalMarketValue: 860, totalProfitLoss: 160 });
    store.calculateAdvancedAttribution({ cashAccount: 'C2', currency: 'USD' });
    expect(store.advPortfolioAttributionArray).toEqual([]);
    surroundings.holdNow(holdingRecord('F2', ACME, { qty: 10, avgCost: 5 }));
    expect(store.advPortfolioAttributionArray).toMatchObject([{ symbol: 'ACME', profitLoss: 30, profitLossPer: 60 }]);
  });

  it('leaves out of shares and results what has no rate, and names its currency', () => {
    const euros = holdingRecord('S1', ACME, { qty: 10, avgCost: 10, currency: 'EUR' });
    surroundings.holdAll(['S1'], holdingRecord('S1', BANK, { qty: 1000, avgCost: 0.2 }), euros);
    store.selectedCurrencyInFilter = 'KWD';
    store.updateAllocationSummary(3);
    store.calculateAttribution();
    expect(store.sectorAllocationList).toMatchObject([{ allocationPcnt: 100 }]);
    expect(store.portfolioAttributionArray).toMatchObject([{ symbol: '1010' }]);
    expect([store.currenciesLeftOut, store.currenciesLeftOutOf('C1', 'EUR')]).toEqual([['EUR'], ['KWD']]);
    expect(store.canConvert('ALL', 'KWD')).toBe(false);
    const exchangeRateList = [{ buyCurrency: 'EUR', targetCurrency: 'KWD', buyRate: 0.35 }];
    surroundings.answers.receive(TradeMetaGroups.Finance, FinanceResponseTypes.ExchangeRate, { exchangeRateList });
    expect(store.portfolioAttributionArray).toMatchObject([{ symbol: '1010' }, { symbol: 'ACME' }]);
  });

  it('needs no exchange rate for what was sold, which a whole list may still name', () => {
    const sold = holdingRecord('S1', ACME, { qty: 0, currency: 'EUR' });
    surroundings.holdAll(['S1'], holdingRecord('S1', BANK, { qty: 1000 }), sold);
    expect(store.canConvert('ALL', 'KWD')).toBe(true);
  });

  it('forgets the customer in a hard reset only', () => {
    surroundings.holdAll(['S1', 'F1'], holdingRecord('S1', BANK, { qty: 1 }), holdingRecord('F1', ACME, { qty: 1 }));
    store.selectedPortfolioInFilter = 'S1';
    store.resetDataStores();
    expect(quantities('ALL')).toEqual({ 1010: 1 });
    store.resetDataStores(true);
    expect([...store.portfolioStore.keys(), store.selectedPortfolioInFilter]).toEqual(['ALL', 'ALL']);
    expect(store.getHoldingsForTheCashAccount('ALL')).toEqual({ ALL: new Map() });
    const notices: boolean[] = [];
    store.getDataStoreUpdateNotify(portfolioSymbolListLoaded).subscribe(loaded => notices.push(loaded));
    expect(notices).toEqual([]);
  });
});
