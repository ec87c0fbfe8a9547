/*
 * Feeds the store of managed holdings with simulated back-end answers and checks what it adds up,
 * finds and forgets. Before each test the surroundings supply the services, log in and define four
 * products; a test then sends records through holdAll, holdNow or the answer handler and reads the
 * store's getters. Expected sums follow from the records, the product definitions and a rate of
 * 0.3 from USD to KWD, so changing the shared holdings alters results in several tests. F1, F2, B1
 * and B2 are portfolios, C1 and C2 cash accounts.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { HoldingRecord } from '@protocol/trade/records';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { HoldingEntity } from '../holdings/holding-entity';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from '../portfolio/testing';
import { WealthPortfolioDataStore } from './wealth-portfolio-data-store';

const { ETF, FixedIncome, MutualFund } = AssetClassTypes;

/**
 * Exchange and symbol joined as symbolKey does it. Under "ALL" the merged entry of a product has
 * this key, while the key of a single position also contains its investment or position id.
 */
const FUND = 'CFSFUNDS~F1';
const BOND = 'BOND~XS1';

const fund = (account: string, investmentID: string, values: Partial<HoldingRecord>) =>
  holdingRecord(account, FUND, { investmentID, ...values });

/**
 * The given values come last, so a test can replace the price of 99.
 */
const bond = (account: string, positionId: string, values: Partial<HoldingRecord>) =>
  holdingRecord(account, BOND, { positionId, isin: 'XS1', mktPrice: 99, ...values });

describe('WealthPortfolioDataStore', () => {
  let surroundings: HoldingSurroundings;
  let store: WealthPortfolioDataStore;

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.allProviders });
    // Must exist before any answer arrives, because its constructor registers the updaters that
    // take them.
    store = TestBed.inject(WealthPortfolioDataStore);
    surroundings.logIn();
    const shared = { currency: 'USD', lotSize: 1 };
    surroundings.define('CFSFUNDS', 'F1', {
      ...shared,
      assetClass: MutualFund,
      tcl1: StoreProfileType.mutualFunds,
      tclDescription: 'Fund',
    });
    // Shares its class with F1 and begins with the same code, which shows up lookups by prefix and
    // removals by class.
    surroundings.define('CFSFUNDS', 'F10', {
      ...shared,
      assetClass: MutualFund,
      tcl1: StoreProfileType.mutualFunds,
      tclDescription: 'Fund',
    });
    // The lot size replaces the shared 1 and makes the price a percentage: 10,000 at 99 is worth
    // 10,000 × 99 × 0.01 = 9,900.
    surroundings.define('BOND', 'XS1', { ...shared, lotSize: 0.01, assetClass: FixedIncome, tclDescription: 'Bond' });
    surroundings.define('NSDQ', 'WRLD', {
      ...shared,
      assetClass: ETF,
      tcl2: StoreProfileType.exchangeTradedFunds,
      lastTradePrice: 84,
      tclDescription: 'ETF',
    });
  });

  /** One fund and one bond, each in two accounts. */
  const hold = () => {
    // For the funds mktPrice is the worth of the whole position: F1 gains 120 - 100 = 20 and F2
    // loses 500 - 480 = 20.
    surroundings.holdAll(
      ['F1', 'F2', 'B1', 'B2'],
      fund('F1', 'I1', { qty: 10, investmentAmount: 100, mktPrice: 120, wealthQuantity: 10, cashDividends: 1 }),
      fund('F2', 'I2', { qty: 30, investmentAmount: 500, mktPrice: 480, wealthQuantity: 30 }),
      bond('B1', 'P1', { qty: 10_000, investmentAmount: 10_000, totalCost: 9800, accruedInterest: 50 }),
      bond('B2', 'P2', { qty: 5000, investmentAmount: 5000, totalCost: 5000, accruedInterest: 25 }),
    );
  };

  it('adds up products of several accounts from what they are made of', () => {
    hold();
    // Averages come from the sums and not from the averages of the parts: (100 + 500) / 40 = 15.
    expect(store.wealthPortfolioStore.get('ALL')?.get(FUND)).toMatchObject({
      qty: 40,
      avgCost: 15,
      wealthQuantity: 40,
      wealthMarketValue: 600,
      wealthCostValue: 600,
      wealthUnPL: 0,
      cashDividends: 1,
    });
    // Worth 9,900 + 4,950 = 14,850 at a cost of 9,800 + 5,000 = 14,800. The gain includes accrued
    // interest: 50 + 75 = 125. The average cost is a percentage like the price: 14,800 / 15,000 ×
    // 100.
    expect(store.wealthPortfolioStore.get('ALL')?.get(BOND)).toMatchObject({
      qty: 15_000,
      wealthMarketValue: 14_850,
      wealthCostValue: 14_800,
      wealthAvgCost: expect.closeTo(98.667, 3),
      wealthUnPL: 125,
    });
  });

  it('is worth the same as a whole, by account and by class', () => {
    hold();
    const all = { MARKET_VAL: 15_450, COST_VAL: 15_400, GAIN_LOSS: 125, ACC_INTEREST: 75 };
    // The percentage relates the gain to the cost: 125 / 15,400 × 100.
    expect(store.getHoldingSummary('ALL', 'USD')).toEqual({ ...all, GAIN_LOSS_PER: expect.closeTo(0.8117, 4) });
    // 120, 100 and 20 USD, each times 0.3.
    expect(store.getHoldingSummary('F1', 'KWD')).toMatchObject({ MARKET_VAL: 36, COST_VAL: 30, GAIN_LOSS: 6 });
    expect(store.getHoldingSummaryWithAssetClass('ALL', 'USD')).toEqual([
      { AST_CLS_DES: 'Fund', AST_CLS: MutualFund, MARKET_VAL: 600, COST_VAL: 600, GAIN_LOSS: 0, ACC_INTEREST: 0 },
      {
        AST_CLS_DES: 'Bond',
        AST_CLS: FixedIncome,
        MARKET_VAL: 14_850,
        COST_VAL: 14_800,
        GAIN_LOSS: 125,
        ACC_INTEREST: 75,
      },
    ]);
    // The account summary reaches this store through the reference that the constructor sets, and
    // counts accrued interest as wealth: 15,450 + 75.
    expect(TestBed.inject(AccountSummaryDataStore).getSelectedPortfolioValuation('ALL', 'USD').wealth).toBe(15_525);
  });

  it('leaves the cost of a sold fund out, and keeps managed positions from the other store', () => {
    const portfolioDataStore = TestBed.inject(PortfolioDataStore);
    surroundings.holdAll(['F1'], fund('F1', 'I1', { qty: 0, investmentAmount: 100, mktPrice: 7 }));
    // With no quantity left the 100 invested no longer count as cost, but the 7 still to come in
    // do. A cost of 0 gives a percentage of 0 instead of a division by zero.
    expect(store.getHoldingSummary('F1', 'USD')).toMatchObject({ MARKET_VAL: 7, COST_VAL: 0, GAIN_LOSS_PER: 0 });
    expect(portfolioDataStore.getHoldingList('ALL')).toEqual([]);
    // Asked by cash account, the other store does include the managed position, although its own
    // list is empty.
    expect(portfolioDataStore.getHoldingsForTheCashAccount('C1')).toEqual({
      C1: new Map([['CFSFUNDS~F1~1', store.getWealthHoldingEntity('CFSFUNDS', 'F1')]]),
    });
    // Fetched before the next record removes the position, since the entity can't be reached
    // through the store afterwards. Unlike the zero quantity in the full list, the one in a single
    // record takes the position out, and the entity already handed out drops to 0.
    const [sold] = store.getWealthPortfolioHoldingsByPortfolio('F1');
    surroundings.holdNow(fund('F1', 'I1', { qty: 0 }));
    expect([store.getWealthPortfolioHoldingsByPortfolio('F1'), sold?.getMarketValue()]).toEqual([[], 0]);
  });

  it('keeps what news leave out also where a back end tells no types', () => {
    const told = { securityAccountNumber: 'F1', exchange: 'NSDQ', symbol: 'WRLD', qty: 1 };
    surroundings.holdAll(['F1'], { ...told, avgCost: 70, currency: 'USD' });
    // This record has neither average cost nor currency; the 70 USD from the first must survive
    // it: 70 × 0.3 = 21. The worth comes from the last trade price of the product, 84 × 0.3 =
    // 25.2.
    surroundings.holdNow(told);
    expect(store.getHoldingSummary('F1', 'KWD')).toMatchObject({ MARKET_VAL: 25.2, COST_VAL: 21 });
  });

  it('forgets what the answer about its kind no longer names, and nothing else', () => {
    const { FixedIncomePortfolio, FundPortfolio, InvestmentStrategiesPortfolio, Portfolio } = InquiryResponseTypes;
    // Returns the symbols left after the answer. The calls build on each other, so their order
    // matters.
    const answer = (type: InquiryResponseTypes, ...holdingList: readonly HoldingRecord[]) => {
      surroundings.answers.receive(TradeMetaGroups.Inquiry, type, { holdingList }, { clientRequestId: '1' });
      return store.getHoldingsListByCashAcc('ALL').map(({ symbol }) => symbol);
    };
    answer(FundPortfolio, fund('F1', 'I1', { qty: 1 }));
    answer(InvestmentStrategiesPortfolio, holdingRecord('F1', 'CFSFUNDS~F10', { qty: 1, investmentID: 'I0' }));
    expect(answer(FixedIncomePortfolio, bond('B1', 'P1', { qty: 1 }))).toEqual(['F1', 'F10', 'XS1']);
    // An empty answer about ordinary holdings leaves the managed ones alone.
    expect(answer(Portfolio)).toEqual(['F1', 'F10', 'XS1']);
    // Only F1 goes: F10 is of the same asset class but came with the answer about strategies.
    expect(answer(FundPortfolio)).toEqual(['F10', 'XS1']);
    expect(answer(FixedIncomePortfolio)).toEqual(['F10']);
  });

  it('finds the very product, whatever other codes begin with its own', () => {
    surroundings.holdAll(
      ['F1', 'F2'],
      holdingRecord('F1', 'CFSFUNDS~F10', { qty: 1, investmentID: 'I0' }),
      fund('F1', 'I1', { qty: 1 }),
      fund('F2', 'I2', { qty: 1 }),
      holdingRecord('F2', 'NSDQ~WRLD', { qty: 2 }),
    );
    // F10 is stored ahead of F1 in the first portfolio, so matching by prefix would find I0. I1
    // isn't found in F2, because an investment is looked up in the given portfolio alone.
    const found = [
      store.getWealthPortfolioHoldingEntity('F1', undefined, 'CFSFUNDS', 'F1'),
      store.getWealthPortfolioHoldingEntity('F2', 'I2', 'CFSFUNDS', 'F1'),
      store.getWealthPortfolioHoldingEntity('F2', 'I1', 'CFSFUNDS', 'F1'),
      store.getWealthHoldingEntity('CFSFUNDS', 'F1'),
    ];
    expect(found.map(holding => holding?.investmentID)).toEqual(['I1', 'I2', undefined, 'I1']);
    const etfs = [undefined, 'F2', 'F1'].map(
      account => store.getWealthPortfolioETFHoldings('NSDQ', 'WRLD', account)?.qty,
    );
    expect(etfs).toEqual([2, 2, undefined]);
    expect([store.checkTopUpOrder('NSDQ', 'WRLD'), store.checkTopUpOrder('NSDQ', 'WRL')]).toEqual([true, false]);
  });

  it('names products once, bonds that nobody knows by their ISIN, and the numbered positions in a bond', () => {
    hold();
    // No product is defined for this code, so the list of symbols names the bond by its ISIN, XS7,
    // instead of 7.
    surroundings.holdNow(holdingRecord('B1', 'BOND~7', { qty: 1, isin: 'XS7' }));
    // Two of the five are already being sold, which leaves 3 free.
    surroundings.holdNow(bond('B1', 'P3', { qty: 5, sellPending: 2, investmentID: '' }));
    expect(store.getPortfolioSymbolTupleList('ALL')).toEqual([
      ['CFSFUNDS', 'F1'],
      ['BOND', 'XS1'],
      ['BOND', 'XS7'],
    ]);
    expect(store.getPositionList('XS1', 'B1')).toEqual([
      { positionId: 'P1', positions: 10_000, free: 10_000 },
      { positionId: 'P3', positions: 5, free: 3 },
    ]);
    expect(store.getPositionList('XS1', 'F1')).toBeUndefined();
    expect(store.getHoldingsListByCashAcc('C1')).toHaveLength(4);
    // C2 is no portfolio, so the call falls back to the portfolios of that cash account.
    expect(store.getWealthPortfolioHoldingsByPortfolio('C2')).toHaveLength(2);
    expect(store.getHoldingsListByCashAcc('C9')).toEqual([]);
    expect(store.getHoldingListWithPnL('F1', 'KWD').map(({ gainLoss }) => gainLoss)).toEqual([6]);
  });

  it('merges what it is given into the entry of the product', () => {
    hold();
    const parts = [
      [10, 100],
      [30, 500],
    ].map(([qty, investmentAmount]) => {
      const part = new HoldingEntity();
      part.stockObject = surroundings.define('CFSFUNDS', 'F1', {});
      part.setValues({ qty, investmentAmount });
      return part;
    });
    // Changes the entry that is already in "ALL"; without the holdings from before there would be
    // none and the call would do nothing.
    store.calcAvgAndSetValues(parts, FUND);
    expect(store.wealthPortfolioStore.get('ALL')?.get(FUND)).toMatchObject({ qty: 40, avgCost: 15 });
  });

  it('keeps the figures about the wealth and its risk until the session ends', () => {
    const figures: unknown[] = [];
    // The subject emits false on subscribing. Later the deposits can be read at once, since the
    // store assigns the figures before it emits.
    store.$wealthManagementDataLoaded.subscribe(loaded => figures.push(loaded && store.deposits));
    const { WealthPortfolioWealthManagement, WealthGrowthChartData } = InquiryResponseTypes;
    surroundings.report(WealthPortfolioWealthManagement, { currentWealth: 5, deposits: 3 });
    // Each report replaces the whole set, so the deposits left out here return to null.
    surroundings.report(WealthPortfolioWealthManagement, { currentWealth: 6 });
    surroundings.report(WealthGrowthChartData, { allRiskReturnData: [{ exchangeCode: 'PORT', symbolCode: 'ALL' }] });
    // An empty report is ignored and the list keeps its one record.
    surroundings.report(WealthGrowthChartData, {});
    expect([figures, store.allRiskReturnData.length]).toEqual([[false, 3, null], 1]);
    hold();
    // Without true the call would leave everything as it is.
    store.resetDataStores(true);
    expect(store).toMatchObject({ currentWealth: 0, allRiskReturnData: [] });
    expect(store.getWealthPortfolioHoldingsByPortfolio('ALL')).toEqual([]);
  });
});
