/*
 * Checks how a holding is valued, named and classified against figures worked out by hand. One
 * helper gets the stock of a fixed key from the store and fills it as loaded or not, the other
 * builds a holding on that stock. Two tables cover the values of each kind of instrument and those
 * kept for managed portfolios; the other tests follow price fallbacks, late reference data, option
 * strategies and expiry days.
 */
import { TestBed } from '@angular/core/testing';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { OptionStrategyType, OptionType } from '@protocol/codes/options';
import { HoldingRecord } from '@protocol/trade/records';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { StoreProfileDataStore } from '../../market-data/profiles/store-profile-data-store';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { TradingSurroundings, loadCurrencies } from '../testing';
import { HoldingEntity } from './holding-entity';

const { Equity, ETF, FixedIncome, Forex, Futures, MutualFund, Options } = AssetClassTypes;

describe('HoldingEntity', () => {
  const stock = (values: Partial<StockEntity>, isLoaded = true): StockEntity => {
    const entity = TestBed.inject(ExchangeDataStore).getOrAddStock(['GLF', '1010']);
    // Reference data make the stock count as loaded; plain values leave the holding waiting for
    // them.
    if (isLoaded) entity.setReferenceData(values);
    else entity.setValues(values);
    return entity;
  };
  const holding = (stockObject: StockEntity | undefined, record: Partial<HoldingRecord>): HoldingEntity => {
    const entity = new HoldingEntity();
    // Has to come before setValues, which derives name and wealth values from the stock it finds.
    entity.stockObject = stockObject;
    entity.setValues({ exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1', currency: 'KWD', ...record });
    return entity;
  };

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: new TradingSurroundings().providers });
    // Created ahead, since the valuation takes it from PriceHelperService.getInstance() and not
    // from the injector.
    TestBed.inject(PriceHelperService);
    TestBed.inject(StoreProfileDataStore);
    loadCurrencies();
  });

  // The share: 1000 × 260 fils / 1000 = 260, less the cost of 1000 × 0.2 = 200, leaves 60. The
  // option counts its 100 shares: 2 × 1.5 × 100 = 300. The bond is quoted in per cent of face
  // value, 10,000 × 99 / 100 = 9900, and its lot size is left out. The fund's 1200 isn't
  // multiplied by its units, and its cost is 1500 − 500. Futures take the last trade, not the bid:
  // 2 × 10 × 105 = 2100.
  it.each([
    {
      name: 'a share quoted in fils',
      stock: { assetClass: Equity, currency: 'KWF', lastTradePrice: 260 },
      record: { qty: 1000, avgCost: 0.2 },
      factor: 1000,
      value: 260,
      cost: 200,
      gain: 60,
      percentage: 30,
    },
    {
      name: 'a short position',
      stock: { assetClass: Equity, lastTradePrice: 8 },
      record: { qty: -10, avgCost: 10 },
      value: -80,
      cost: -100,
      gain: 20,
      percentage: 20,
    },
    {
      name: 'an option on 100 shares',
      stock: { assetClass: Options, lotSize: 100, lastTradePrice: 1.5 },
      record: { qty: 2, avgCost: 1.25 },
      value: 300,
      cost: 250,
      gain: 50,
      percentage: 20,
    },
    {
      name: 'a bond',
      stock: { assetClass: FixedIncome, lotSize: 1000, lastTradePrice: 99 },
      record: { qty: 10_000, avgCost: 98, totalCost: 9800 },
      value: 9900,
      cost: 9800,
      gain: 100,
      percentage: 1.0204081632653,
    },
    {
      name: 'a fund, which the back end values as a whole',
      stock: { assetClass: MutualFund, tcl1: StoreProfileType.mutualFunds },
      record: { qty: 100, mktPrice: 1200, investmentAmount: 1500, redeemedAmount: 500 },
      value: 1200,
      cost: 1000,
      gain: 200,
      percentage: 20,
    },
    {
      name: 'futures, of which only the difference counts',
      stock: { assetClass: Futures, lotSize: 10, bestBidPrice: 101, lastTradePrice: 105 },
      record: { qty: 2, portfolioAveragePrice: 100 },
      value: 2100,
      cost: 2000,
      gain: 100,
      percentage: 5,
    },
  ])('values $name', ({ stock: values, record, factor = 1, value, cost, gain, percentage }) => {
    const entity = holding(stock(values), record);
    expect(entity.getMarketValue(1, factor)).toBe(value);
    // No factor is passed: an average cost is already in the holding's currency, and futures fall
    // back to the factor of their own quote.
    expect(entity.getCostValue()).toBe(cost);
    // For the short position the two sides change places, 100 − 80 = 20, and its percentage is
    // positive too, though the cost is −100.
    expect(entity.getGainLoss(1, factor)).toBe(gain);
    expect(entity.getGainLossPercentage(factor)).toBe(percentage);
    expect(entity.getGainLoss(2, factor)).toBe(gain * 2);
  });

  it('counts a currency pair in units, whatever lot it trades in', () => {
    // No last trade is given, so the bid serves: (101 − 100) × 2 = 2, where the lot of 10 would
    // make it 20.
    const pair = stock({ assetClass: Forex, lotSize: 10, bestBidPrice: 101 });
    expect(holding(pair, { qty: 2, portfolioAveragePrice: 100 }).getGainLoss()).toBe(2);
  });

  it('takes the next best price, at last the one of the back end', () => {
    const record = { qty: 10, mktPrice: 4 };
    const closed = stock({ assetClass: Equity, previousClosePrice: 5 });
    // 10 × 5 at rate 2: the record's price of 4 isn't used while the stock has one of its own.
    expect(holding(closed, record).getMarketValue(2, 1)).toBe(100);
    closed.setValues({ previousClosePrice: 0 });
    expect(holding(closed, record).getMarketValue()).toBe(40);
    expect(holding(closed, { qty: 10 }).getMarketValue()).toBe(0);
    expect(holding(undefined, record).getMarketValue()).toBe(0);
    closed.setValues({ closePrice: 0, previousClosePrice: 6 });
    // A close of 0 gives way to the one before, and the size of the position counts, not its side:
    // 10 × 6 × 2 = 120.
    expect(holding(closed, { qty: -10 }).getMarketValueByCloseValue(2)).toBe(120);
  });

  it('values a fund by the price of its profile as soon as that is known', () => {
    const fund = holding(stock({ tcl1: StoreProfileType.mutualFunds }), { qty: 100, mktPrice: 1200 });
    // Set after the holding is built, so the price must be read when the value is asked for. It is
    // the price of one unit, 100 × 12.5 = 1250, while the record's 1200 is the whole investment.
    vi.spyOn(TestBed.inject(StoreProfileDataStore), 'fundPrice').mockReturnValue(12.5);
    expect(fund.getMarketValue()).toBe(1250);
  });

  // Total return is gain plus dividends over what was paid in. ETF: (50 + 10) / 200 = 30%. Bond:
  // the gain includes accrued interest, 9900 + 96 − 9800 = 196, and (196 + 98) / 9800 = 3%. Fund:
  // the gain is set against what is left in it, 700 − (1000 − 400) = 100, but the return against
  // the full 1000, (100 + 50) / 1000 = 15%. With nothing invested the return is 0.
  it.each([
    {
      name: 'an ETF quoted in fils',
      stock: { assetClass: ETF, tcl2: StoreProfileType.exchangeTradedFunds, currency: 'KWF', lastTradePrice: 250 },
      record: { qty: 1000, avgCost: 0.2, cashDividends: 10 },
      values: {
        wealthAvgCost: 200,
        wealthMarketValue: 250,
        wealthUnPL: 50,
        wealthTotalReturn: 30,
        wealthCostValue: 200,
      },
    },
    {
      name: 'a bond',
      stock: { assetClass: FixedIncome },
      record: {
        qty: 10_000,
        investmentAmount: 10_000,
        mktPrice: 99,
        totalCost: 9800,
        accruedInterest: 96,
        cashDividends: 98,
      },
      values: {
        wealthAvgCost: 98,
        wealthMarketValue: 9900,
        wealthUnPL: 196,
        wealthTotalReturn: 3,
        wealthCostValue: 9800,
      },
    },
    {
      name: 'a fund',
      stock: { assetClass: MutualFund, tcl1: StoreProfileType.mutualFunds },
      record: { qty: 50, avgCost: 20, mktPrice: 700, investmentAmount: 1000, redeemedAmount: 400, cashDividends: 50 },
      values: {
        wealthAvgCost: 20,
        wealthMarketValue: 700,
        wealthUnPL: 100,
        wealthTotalReturn: 15,
        wealthCostValue: 600,
      },
    },
    {
      name: 'a fund without investment',
      stock: { assetClass: MutualFund },
      record: { mktPrice: 700, investmentAmount: 0 },
      values: { wealthTotalReturn: 0 },
    },
  ])('keeps what $name is worth in a managed portfolio', ({ stock: values, record, values: expected }) => {
    const entity = holding(stock(values), record);
    expect(entity).toMatchObject(expected);
    expect(entity.getWealthMarketValue(2, values.currency ? 1000 : 1)).toBe(entity.wealthMarketValue * 2);
    expect(entity.getWealthUnPL(2, values.currency ? 1000 : 1)).toBe(entity.wealthUnPL * 2);
  });

  it('follows the price of a bond in a managed portfolio', () => {
    const bond = stock({ assetClass: FixedIncome, lastTradePrice: 99 });
    const entity = holding(bond, { qty: 10_000, investmentAmount: 10_000, totalCost: 9800, accruedInterest: 50 });
    // The stock alone changes, without a new record: 10,000 × 95 / 100 = 9500, and 9500 + 50 −
    // 9800 = −250.
    bond.setValues({ lastTradePrice: 95 });
    expect(entity.getWealthMarketValue()).toBe(9500);
    expect(entity.getWealthUnPL()).toBe(-250);
  });

  it('is delisted when the reference data turns out not to know the instrument, until it does', () => {
    const unknown = stock({}, false);
    const entity = holding(unknown, { qty: 10, avgCost: 4 });
    expect(entity.isDelisted).toBe(false);
    unknown.noteMissing();
    expect(entity).toMatchObject({ isDelisted: true, displaySymbol: entity.symbol });
    // The holding must still be listening after the notice that the instrument is missing, or this
    // late data would never reach it.
    unknown.setReferenceData({ assetClass: Equity, dispCode: 'BANK', lastTradePrice: 5 });
    expect(entity).toMatchObject({ isDelisted: false, displaySymbol: 'BANK', wealthCostValue: 40 });
  });

  const COVERED = 'ACME_COVERED_CALL';
  // The side weighs more than the ID: a long call stays LongCall even under a covered-call ID,
  // while a short call counts as covered with "NONE" or no ID at all. Without an option type there
  // is no strategy.
  it.each([
    { holdingType: '2', optionType: OptionType.Call, id: COVERED, strategy: OptionStrategyType.CoveredCall },
    {
      holdingType: HoldingType.Short,
      optionType: OptionType.Call,
      id: 'NONE',
      strategy: OptionStrategyType.CoveredCall,
    },
    { holdingType: HoldingType.Long, optionType: OptionType.Call, id: COVERED, strategy: OptionStrategyType.LongCall },
    { holdingType: HoldingType.Short, optionType: OptionType.Put, id: 'NONE', strategy: OptionStrategyType.ShortPut },
    { holdingType: HoldingType.Long, optionType: OptionType.Put, id: 'NONE', strategy: OptionStrategyType.LongPut },
    { holdingType: HoldingType.Long, optionType: undefined, id: undefined, strategy: undefined },
    { holdingType: HoldingType.Long, optionType: OptionType.Put, id: 'null', strategy: OptionStrategyType.LongPut },
    {
      holdingType: HoldingType.Short,
      optionType: OptionType.Call,
      id: undefined,
      strategy: OptionStrategyType.CoveredCall,
    },
  ])('takes side $holdingType, kind $optionType and strategy $id for $strategy', ({ id, strategy, ...record }) => {
    const values = { ...record, uniqueStrategyID: id } as Partial<HoldingRecord>;
    expect(holding(undefined, values).optionStrategyType).toBe(strategy);
    // A strategy that is already set is kept, whatever side, kind and ID say.
    const known = { ...values, optionStrategyType: OptionStrategyType.LongStraddle };
    expect(holding(undefined, known).optionStrategyType).toBe(OptionStrategyType.LongStraddle);
  });

  it('leaves the row of a whole covered call what it is, though its record is that of the shares', () => {
    const shares = stock({ assetClass: Equity, dispCode: 'ACME' });
    const uniqueStrategyID = 'ACME\\25G18\\105_COVERED_CALL';
    // The record gives no option type, and the shares have no strike or expiry, so the name has to
    // draw both from the ID.
    const row = holding(shares, { uniqueStrategyID, isCoveredCallMaster: 1, holdingType: HoldingType.Long });
    expect(row.optionStrategyType).toBe(OptionStrategyType.CoveredCall);
    expect(row.displaySymbol).toBe('ACME 18 Jul 2025 Covered Call 105');
  });

  // The record's date wins and loses its time of day. The text "null" counts as missing; then the
  // symbol serves, 26L18 being 18 December 2026. A symbol that names no contract gives undefined.
  it.each([
    ['2026-12-30 00:00:00.0', 'ACME\\26L18\\105', '2026-12-30'],
    ['null', 'ACME\\26L18\\105', '2026-12-18'],
    [undefined, '1010', undefined],
  ])('reads %s as the last day of %s', (expireDate, symbol, expected) => {
    expect(holding(undefined, { expireDate, symbol }).expireDate).toBe(expected);
  });
});
