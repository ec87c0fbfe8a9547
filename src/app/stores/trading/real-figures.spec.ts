import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { Preferences } from '@app/core/preferences/preferences';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { BrokerageProcess } from '../../../testing/brokerage-process';
import { HeadlessClient } from '../../../testing/headless-client';
import { TradingCustomer } from '../../../testing/trading-customer';
import { AccountSummaryDataStore } from './accounts/account-summary-data-store';
import { PortfolioReports } from './advanced-portfolio/portfolio-reports.service';
import { toNumber } from './money/amounts';
import { PortfolioDataStore } from './portfolio/portfolio-data-store';
import { TradeInquiries } from './response-handler/trade-inquiries.service';
import { WealthPortfolioDataStore } from './wealth/wealth-portfolio-data-store';

/** What may differ between two ways to the same figure: a few amounts, each rounded once on its way. */
const TOLERANCE = { KWD: 0.003, USD: 0.03 };

describe('What a customer owns', () => {
  let brokerage: BrokerageProcess;
  let client: HeadlessClient;

  beforeAll(async () => {
    brokerage = await BrokerageProcess.start();
    await brokerage.control('market', { rate: 0 });
    client = new HeadlessClient(brokerage);
  }, 60_000);

  afterEach(() => client.logOut());

  afterAll(() => {
    brokerage.stop();
  });

  it.each(['sara', 'huda', 'nina'])(
    'reads the same in all summaries and reports of %s',
    async userName => {
      await client.logIn(userName);
      await new TradingCustomer(brokerage, userName).agree();
      for (const currency of ['KWD', 'USD'] as const) {
        const { worth, unrealized, realized } = await figuresIn(currency);
        for (const figures of [worth, unrealized, realized])
          expect(spread(figures), JSON.stringify({ currency, ...figures })).toBeLessThan(TOLERANCE[currency]);
      }
    },
    60_000,
  );
});

type Figures = Readonly<Record<string, number>>;

async function figuresIn(currency: string) {
  const accounts = TestBed.inject(AccountSummaryDataStore);
  const portfolio = TestBed.inject(PortfolioDataStore);
  const wealth = TestBed.inject(WealthPortfolioDataStore);
  TestBed.inject(PreferenceService).setStringPref(Preferences.PortfolioDefaultCurrency, currency);
  portfolio.isFilterCurrentDate = true;
  await askForReports(currency);

  const { cash, holdings, wealth: managed } = accounts.getTotalValuation(currency);
  const { netValue = [], holdingsChangeMap = new Map<string, never>() } = portfolio.advStatementChartData ?? {};
  const { realized, unrealized } = portfolio.advancedPortfolioPnLHistoryData;
  const positions = portfolio.updatePnLDataToLatest(currency);
  const gains = [portfolio, wealth].map(store => store.getHoldingSummary('ALL', currency).GAIN_LOSS);
  return {
    worth: {
      header: accounts.getAccountNetWorth('ALL', currency),
      summary: sum([cash, holdings, managed]),
      lastPoint: netValue.at(-1)?.[1] ?? NaN,
      changes: sum([...holdingsChangeMap.values()].map(({ endValue }) => endValue)),
      wealth: wealth.currentWealth,
    },
    unrealized: {
      holdings: sum(gains),
      lastPoint: unrealized.at(-1)?.[1] ?? NaN,
      positions: sum(positions.map(({ unRealizedPnL }) => toNumber(unRealizedPnL))),
    },
    realized: {
      days: sum(realized.map(([, amount]) => amount)),
      positions: sum(positions.map(({ realizedPnL }) => toNumber(realizedPnL))),
    },
  };
}

/** Of the last month. */
async function askForReports(currency: string): Promise<void> {
  const reports = TestBed.inject(PortfolioReports);
  const [start, end] = [-30, 0].map(days => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10));
  const { AdvancedPortfolioNetValueChartData, PnLHistory, PnLPositions } = TradeRequests;
  for (const request of [AdvancedPortfolioNetValueChartData, PnLHistory, PnLPositions] as const) {
    await reports.load(request, start, end, 'ALL', currency);
    expect(reports.stateOf(request)).toBe('there');
  }
  await TestBed.inject(TradeInquiries).ask(TradeRequests.WealthPortfolioWealthManagement, { currency });
}

function spread(figures: Figures): number {
  const values = Object.values(figures);
  return Math.max(...values) - Math.min(...values);
}

function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0);
}
