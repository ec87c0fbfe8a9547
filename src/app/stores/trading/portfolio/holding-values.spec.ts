import { TestBed } from '@angular/core/testing';
import { HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { HoldingRecord } from '@protocol/trade/records';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { HoldingSummaries } from '../accounts/holding-summaries';
import { convertAmount, tidyAmount } from '../money/amounts';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { AllocationType } from './allocation';
import { HoldingRows } from './holding-rows.service';
import { PortfolioDataStore } from './portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from './testing';

const { Equity, FixedIncome, MutualFund, Options } = AssetClassTypes;

const BANK = 'GLF~1010';
/** Reference data no longer tell of these. */
const [DELISTED_SHARE, DELISTED_FUND, DELISTED_BOND] = ['GLF~9999', 'CFSFUNDS~F9', 'BOND~B9'];
const ACME = 'NSDQ~ACME';
const CALL = 'OPRA~ACME\\25F20\\100';
const FUND = 'CFSFUNDS~F1';
const BOND = 'BOND~B1';

const coveredCall = { uniqueStrategyID: 'ACME\\25F20\\100_COVERED_CALL' };

interface Case {
  readonly name: string;
  /** Value, cost and gain in the holding's own currency, and the gain in per cent. */
  readonly figures: readonly [value: number, cost: number, gain: number, percentage: number];
  readonly holdings: readonly HoldingRecord[];
}

const cases: readonly Case[] = [
  {
    name: 'a share quoted in fils',
    figures: [260, 200, 60, 30],
    holdings: [holdingRecord('S1', BANK, { qty: 1000, avgCost: 0.2 })],
  },
  {
    name: 'a share quoted in dollars',
    figures: [80, 50, 30, 60],
    holdings: [holdingRecord('S1', ACME, { qty: 10, avgCost: 5 })],
  },
  {
    name: 'an option',
    figures: [300, 250, 50, 20],
    holdings: [holdingRecord('S1', CALL, { qty: 2, avgCost: 1.25 })],
  },
  {
    name: 'a short position',
    figures: [-80, -100, 20, 20],
    holdings: [holdingRecord('S1', ACME, { qty: -10, avgCost: 10, holdingType: HoldingType.Short })],
  },
  {
    name: 'a covered call, told as shares, call and whole',
    figures: [650, 500, 150, 30],
    holdings: [
      holdingRecord('S1', ACME, { qty: 100, avgCost: 7 }),
      holdingRecord('S1', CALL, { qty: -1, avgCost: 2, holdingType: HoldingType.Short, ...coveredCall }),
      holdingRecord('S1', ACME, { qty: 1, avgCost: 7, isCoveredCallMaster: 1, ...coveredCall }),
    ],
  },
  {
    name: 'a bond with the interest it has earned',
    figures: [9900, 9600, 396, 4.125],
    holdings: [
      holdingRecord('B1', BOND, {
        qty: 10_000,
        investmentAmount: 10_000,
        totalCost: 9600,
        mktPrice: 99,
        accruedInterest: 96,
      }),
    ],
  },
  {
    name: 'a fund',
    figures: [120, 100, 20, 20],
    holdings: [holdingRecord('F1', FUND, { qty: 10, investmentAmount: 100, mktPrice: 120 })],
  },
  {
    name: 'a share quoted in fils that is no longer traded',
    figures: [260, 200, 60, 30],
    holdings: [holdingRecord('S1', DELISTED_SHARE, { qty: 1000, avgCost: 0.2, mktPrice: 260 })],
  },
  {
    name: 'a bond that is no longer traded',
    figures: [9900, 9600, 396, 4.125],
    holdings: [
      holdingRecord('B1', DELISTED_BOND, {
        qty: 10_000,
        investmentAmount: 10_000,
        totalCost: 9600,
        mktPrice: 99,
        accruedInterest: 96,
      }),
    ],
  },
  {
    name: 'a fund that is no longer offered',
    figures: [120, 100, 20, 20],
    holdings: [holdingRecord('F1', DELISTED_FUND, { qty: 10, investmentAmount: 100, mktPrice: 120 })],
  },
  {
    name: 'the same fund in two accounts',
    figures: [660, 600, 60, 10],
    holdings: [
      holdingRecord('F1', FUND, { qty: 10, investmentAmount: 100, mktPrice: 120, investmentID: 'I1' }),
      holdingRecord('F2', FUND, { qty: 30, investmentAmount: 500, mktPrice: 540, investmentID: 'I2' }),
    ],
  },
];

describe('What is held', () => {
  let surroundings: HoldingSurroundings;

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({ providers: surroundings.allProviders });
    TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
    TestBed.inject(ExchangeDataStore).getOrAddExchange('GLF').setValues({ currency: 'KWF' });
    surroundings.define('GLF', '1010', { currency: 'KWF', assetClass: Equity, lastTradePrice: 260 });
    const dollars = { currency: 'USD' };
    surroundings.define('NSDQ', 'ACME', { ...dollars, assetClass: Equity, lastTradePrice: 8 });
    surroundings.define('OPRA', 'ACME\\25F20\\100', {
      ...dollars,
      assetClass: Options,
      lotSize: 100,
      lastTradePrice: 1.5,
    });
    surroundings.define('CFSFUNDS', 'F1', { ...dollars, assetClass: MutualFund, tcl1: StoreProfileType.mutualFunds });
    surroundings.define('BOND', 'B1', { ...dollars, assetClass: FixedIncome, lotSize: 0.01 });
  });

  it('is found in its portfolio, and two investments in one fund are told apart', () => {
    const fund = (investmentID: string, qty: number) =>
      holdingRecord('F1', FUND, { qty, investmentAmount: 100, mktPrice: 120, investmentID });
    surroundings.holdAll(['F1'], fund('I1', 10), fund('I2', 30));
    const store = TestBed.inject(PortfolioDataStore);
    const managed = TestBed.inject(WealthPortfolioDataStore).getWealthPortfolioHoldingsByPortfolio('F1');
    const keys = managed.map(holding => TestBed.inject(HoldingRows).rowOf(holding, 'USD').key);
    expect(keys.map(key => store.getHoldingRow('F1', key, 'USD')?.qty)).toEqual([10, 30]);
  });

  it('prices bonds in per cent in every currency, without the interest that was bought', () => {
    const lot = { mktPrice: 98.06, investmentAmount: 10_000, qty: 10_000 };
    surroundings.holdAll(
      ['B1'],
      holdingRecord('B1', BOND, { ...lot, avgCost: 98, totalCost: 9900, positionId: 'P1' }),
      holdingRecord('B1', BOND, { ...lot, totalCost: 9900, positionId: 'P2' }),
    );
    const managed = TestBed.inject(WealthPortfolioDataStore).getWealthPortfolioHoldingsByPortfolio('B1');
    for (const currency of ['USD', 'KWD']) {
      const rows = managed.map(holding => TestBed.inject(HoldingRows).rowOf(holding, currency));
      const prices = rows.map(({ calculatedAvgCost, mktPrice }) => [calculatedAvgCost, mktPrice]);
      expect(prices).toEqual([
        [98, 98.06],
        [99, 98.06],
      ]);
      expect(rows.every(({ isInPercent }) => isInPercent)).toBe(true);
    }
  });

  it('counts the interest of a bond in its share of the whole, as in its row', () => {
    const lot = { qty: 10_000, investmentAmount: 10_000, totalCost: 9600, mktPrice: 99, accruedInterest: 96 };
    surroundings.holdAll(['B1'], holdingRecord('B1', BOND, lot));
    const store = TestBed.inject(PortfolioDataStore);
    expect(store.getCashAccountHoldings('ALL', 'USD').holdingTotalEntry?.marketValue).toBe(9996);
    const [share] = store.getAdvancedAllocationSummary(9, AllocationType.Holdings, 'ALL', 'USD');
    expect(share?.allocationValue).toBe(9996);
  });

  it.each(cases)('is worth the same in both currencies, as a whole and by account: $name', ({ figures, holdings }) => {
    const accounts = [...new Set(holdings.map(({ securityAccountNumber }) => securityAccountNumber))];
    surroundings.holdAll(accounts, ...holdings);
    const store: HoldingSummaries = accounts.includes('S1')
      ? TestBed.inject(PortfolioDataStore)
      : TestBed.inject(WealthPortfolioDataStore);
    const [value, cost, gain, percentage] = figures;
    const rates = holdings[0]?.currency === 'KWD' ? { KWD: 1, USD: 3 } : { KWD: 0.3, USD: 1 };
    for (const [currency, rate] of Object.entries(rates)) {
      const whole = store.getHoldingSummary('ALL', currency);
      const amounts = [whole.MARKET_VAL, whole.COST_VAL, whole.GAIN_LOSS, whole.GAIN_LOSS_PER];
      expect(amounts).toEqual([...[value, cost, gain].map(amount => convertAmount(amount, rate)), percentage]);
      const parts = accounts.map(account => store.getHoldingSummary(account, currency).MARKET_VAL);
      expect(tidyAmount(parts.reduce((sum, part) => sum + part, 0))).toBe(whole.MARKET_VAL);
    }
  });
});
