import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { TradeRequests } from '@protocol/trade/requests';
import { Preferences } from '@app/core/preferences/preferences';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { TradeRequestValues } from '@app/core/trade/request-values';
import { useHeadlessClient } from '../../../testing/headless-client';
import { TradingCustomer } from '../../../testing/trading-customer';
import { AccountSummaryDataStore } from './accounts/account-summary-data-store';
import { PortfolioReports } from './advanced-portfolio/portfolio-reports.service';
import { ReportRequest } from './advanced-portfolio/take-reports';
import { toNumber } from './money/amounts';
import { AttributionEntry } from './portfolio/attribution';
import { PortfolioDataStore } from './portfolio/portfolio-data-store';
import { TradeInquiries } from './response-handler/trade-inquiries.service';
import { WealthPortfolioDataStore } from './wealth/wealth-portfolio-data-store';

/** What may differ between two ways to the same figure: a few amounts, each rounded once on its way. */
const TOLERANCE = { KWD: 0.003, USD: 0.03 };
/** The brokerage lives by the clocks of the Gulf. */
const AHEAD_MS = 3 * 60 * 60_000;

describe('What a customer owns', () => {
  const { brokerage, client } = useHeadlessClient();

  it.each(['sara', 'huda', 'nina'])(
    'reads the same in all summaries and reports of %s',
    async userName => {
      await client.logIn(userName);
      await new TradingCustomer(brokerage, userName).agree();
      for (const currency of ['KWD', 'USD'] as const) {
        for (const [name, figures] of Object.entries(await figuresIn(currency)))
          expect(spread(figures), JSON.stringify({ name, currency, ...figures })).toBeLessThan(TOLERANCE[currency]);
      }
    },
    60_000,
  );
});

type Figures = Readonly<Record<string, number>>;

async function figuresIn(currency: string): Promise<Readonly<Record<string, Figures>>> {
  const accounts = TestBed.inject(AccountSummaryDataStore);
  const portfolio = TestBed.inject(PortfolioDataStore);
  const wealth = TestBed.inject(WealthPortfolioDataStore);
  TestBed.inject(PreferenceService).setStringPref(Preferences.PortfolioDefaultCurrency, currency);
  portfolio.isFilterCurrentDate = true;
  portfolio.selectedCurrencyInFilter = currency;
  portfolio.calculateAdvancedAttribution({ cashAccount: 'ALL', currency });
  portfolio.calculateAttribution();
  await askForReports(currency);

  const { cash, holdings, savings, wealth: managed } = accounts.getTotalValuation(currency);
  const { netValue = [], holdingsChangeMap = new Map<string, never>() } = portfolio.advStatementChartData ?? {};
  const { realized, unrealized } = portfolio.advancedPortfolioPnLHistoryData;
  const positions = portfolio.updatePnLDataToLatest(currency);
  const gains = [portfolio, wealth].map(store => store.getHoldingSummary('ALL', currency).GAIN_LOSS);
  const resultOf = (entries: readonly AttributionEntry[]) => sum(entries.map(({ profitLoss }) => profitLoss));
  return {
    worth: {
      header: accounts.getAccountNetWorth('ALL', currency),
      summary: sum([cash, holdings, managed, savings]),
      lastPoint: netValue.at(-1)?.[1] ?? NaN,
      changes: sum([...holdingsChangeMap.values()].map(({ endValue }) => endValue)),
      wealth: wealth.currentWealth,
    },
    unrealized: {
      holdings: sum(gains),
      list: portfolio.getCashAccountHoldings('ALL', currency).holdingTotalEntry?.gainLoss ?? 0,
      attribution: resultOf(portfolio.advPortfolioAttributionArray),
      lastPoint: unrealized.at(-1)?.[1] ?? NaN,
      positions: sum(positions.map(({ unRealizedPnL }) => toNumber(unRealizedPnL))),
    },
    unrealizedWithoutManaged: {
      list: portfolio.getHoldingListWithTotalEntry('ALL', currency).holdingTotalEntry?.gainLoss ?? 0,
      attribution: resultOf(portfolio.portfolioAttributionArray),
    },
    realized: {
      days: sum(realized.map(([, amount]) => amount)),
      positions: sum(positions.map(({ realizedPnL }) => toNumber(realizedPnL))),
      trades: sum(portfolio.getAdvPortfolioTradeData(currency).map(({ realizedPL }) => realizedPL)),
    },
    dividends: {
      list: sum(portfolio.getDividendsData(currency).map(({ receivedValue }) => toNumber(receivedValue))),
      summary: portfolio.transactionSummary.cashDividends,
    },
    cash: { balance: cash, movements: await movementsOfCash(currency) },
  };
}

/** Of the last three months, up to the brokerage's own day, which begins before that in UTC. */
async function askForReports(currency: string): Promise<void> {
  const end = new Date(Date.now() + AHEAD_MS);
  const start = new Date(end);
  start.setUTCMonth(end.getUTCMonth() - 3);
  const dayOf = (day: Date) => day.toISOString().slice(0, 10);
  const period = { startDate: dayOf(start), endDate: dayOf(end), cashAccounts: 'ALL' };
  const { AdvancedPortfolioNetValueChartData, PnLHistory, PnLPositions } = TradeRequests;
  for (const request of [AdvancedPortfolioNetValueChartData, PnLHistory, PnLPositions] as const) {
    await load(request, { ...period, currency });
  }
  await load(TradeRequests.AdvancedPortfolioTradeData, { ...period, currency, filterText: '' });
  await load(TradeRequests.AdvancedPortfolioDividends, period);
  await load(TradeRequests.TransactionSummary, { currency, period: '3MO' });
  await TestBed.inject(TradeInquiries).ask(TradeRequests.WealthPortfolioWealthManagement, { currency });
}

/** Over a year: every account of the brokerage is younger. */
async function movementsOfCash(currency: string): Promise<number> {
  await load(TradeRequests.TransactionSummary, { currency, period: '1YR' });
  const { transactionSummary: moved } = TestBed.inject(PortfolioDataStore);
  const traded = [moved.buyingCashReduction, moved.sellingCashAddition, moved.charges];
  return sum([...traded, moved.cashDividends, moved.deposits, moved.withdrawals, moved.refundsVal]);
}

async function load<R extends ReportRequest>(request: R, ...values: TradeRequestValues<R>): Promise<void> {
  const reports = TestBed.inject(PortfolioReports);
  await reports.load(request, ...values);
  expect(['there', 'none']).toContain(reports.stateOf(request));
}

function spread(figures: Figures): number {
  const values = Object.values(figures);
  return Math.max(...values) - Math.min(...values);
}

function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0);
}
