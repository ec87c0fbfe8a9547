import { InquiryRequestTypes, TradingInquiryRequestTypes } from '@protocol/trade/message-types';
import type { Market } from '../../market/market';
import type { LedgerType, TradeRecord } from '../accounts';
import type { Books } from '../books';
import { major } from '../money';
import { wireTime } from '../times';
import type { Valuation } from '../valuation';
import { PortfolioHistory } from './portfolio-history';
import { ReportScope } from './report-scope';
import { Investments, investmentsIn, riskReport } from './risk-report';
import { TradeReports } from './trade-reports';
import { ValueReports } from './value-reports';

/** Answers a report's request with its `DAT`; accounts of others are left out of it. */
export type Report = (userId: string, request: TradeRecord) => TradeRecord;

export interface Reports {
  /** What the customer has in all of his accounts. */
  readonly investments: (userId: string) => Investments;
  /** By request type of the inquiry group. */
  readonly inquiry: Readonly<Record<number, Report>>;
  /** By request type of the trading inquiry group. */
  readonly tradingInquiry: Readonly<Record<number, Report>>;
}

interface Tools {
  readonly scope: ReportScope;
  readonly history: PortfolioHistory;
  readonly trades: TradeReports;
  readonly values: ValueReports;
}

/** Every report is computed from the bookings when it is asked for. */
export function createReports(market: Market, books: Books, valuation: Valuation): Reports {
  const toolsFor = (userId: string, request: TradeRecord): Tools => {
    const data = books.data();
    const scope = new ReportScope(userId, request, data, valuation);
    const history = new PortfolioHistory(market, valuation, scope);
    const trades = new TradeReports(market, scope);
    return { scope, history, trades, values: new ValueReports(market, scope, history, data) };
  };
  const report: Wrap = write => (userId, request) => write(toolsFor(userId, request), request);
  const investments = (userId: string): Investments => {
    const { scope, history } = toolsFor(userId, {});
    return investmentsIn(scope, history);
  };
  return { investments, inquiry: inquiryReports(market, report), tradingInquiry: tradingReports(report) };
}

/** Codes of the kinds of transactions. */
const transactionTypes: Readonly<Record<LedgerType, number>> = {
  trade: 1,
  result: 1,
  fees: 2,
  dividend: 3,
  deposit: 4,
  withdrawal: 5,
  transfer: 6,
  opening: 7,
  savings: 6,
};

type Wrap = (write: (tools: Tools, request: TradeRecord) => TradeRecord) => Report;

function inquiryReports(market: Market, report: Wrap): Reports['inquiry'] {
  const Type = InquiryRequestTypes;
  return {
    [Type.WealthPortfolioWealthManagement]: report(({ values }) => values.wealth()),
    [Type.WealthGrowthChartData]: report(({ scope, history }) => riskReport(market, investmentsIn(scope, history))),
    [Type.PerformanceChart]: report(({ values }) => values.performance()),
    [Type.PerformanceRatio]: report(({ values }) => values.ratios()),
    [Type.PortfolioPerformanceVsBenchmark]: report(({ values }) => values.performance()),
    [Type.TransactionSummary]: report(({ values }) => values.summary()),
    [Type.PnLHistory]: report(({ values }) => values.profitHistory()),
    [Type.PnLPositions]: report(({ values }) => values.profitByPosition()),
    [Type.AdvancedPortfolioDividends]: report(({ values }) => values.dividends()),
    [Type.AdvancedPortfolioNetValueChartData]: report(({ values }) => values.netValues()),
    [Type.AdvancedPortfolioTradeChartData]: report(({ trades }, request) => trades.tradeFigures(request)),
    [Type.AdvancedPortfolioTradeData]: report(({ trades }, request) => ({
      portfolioTradeContent: trades.tradeList(request),
    })),
    [Type.BestTrades]: report(({ trades }) => ({ bestTradeList: trades.extremes('best') })),
    [Type.WorstTrades]: report(({ trades }) => ({ worstTradeList: trades.extremes('worst') })),
  };
}

function tradingReports(report: Wrap): Reports['tradingInquiry'] {
  const Type = TradingInquiryRequestTypes;
  const closedPositions = report(({ trades }, request) => ({ closedPositionList: trades.closedPositions(request) }));
  return {
    [Type.ClosedPositions]: closedPositions,
    [Type.EgyClosedPositions]: closedPositions,
    [Type.OldExecutedTrade]: report(({ trades }) => ({ oldExecutedTradeList: trades.executions() })),
    [Type.OldTransactionHistory]: report(({ scope, history }) => ({
      oldTrxList: history
        .entries()
        .filter(entry => scope.isWithin(entry.time))
        .map((entry, index) => ({
          transactionId: `${entry.cashAccount}-${index + 1}`,
          transactionTime: wireTime(entry.time),
          type: transactionTypes[entry.type],
          description: entry.description,
          amount: major(entry.amount, entry.currency),
          balance: major(entry.balance, entry.currency),
          currency: entry.currency,
          cashAccountNumber: entry.cashAccount,
        }))
        // Newest first: several entries share a second, and each balance follows from the one below it.
        .toReversed(),
    })),
  };
}
