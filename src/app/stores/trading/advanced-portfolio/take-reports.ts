import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import type { AdvancedPortfolioData } from './advanced-portfolio-data';

type TakeReport = (store: AdvancedPortfolioData, data: TradeRecord) => void;

/**
 * The reports on a period, each with what takes it into the store. `PortfolioReports` hands them over: an answer doesn't
 * say for which period it is, so one that comes late may not go there by itself.
 */
export const takeReport = {
  [TradeRequests.PnLHistory]: (store, data) => {
    store.updateAdvancedPortfolioPnLHistoryData({ data });
  },
  [TradeRequests.PnLPositions]: (store, data) => {
    store.updatePositionsPnLData({ data });
  },
  [TradeRequests.AdvancedPortfolioNetValueChartData]: (store, data) => {
    store.updateNetValueChartData({ data });
  },
  [TradeRequests.AdvancedPortfolioDividends]: (store, data) => {
    store.updateDividendsDataFromResponse(data);
  },
  [TradeRequests.AdvancedPortfolioTradeChartData]: (store, data) => {
    store.updateAdvancedPortfolioTradeData({ data }, true);
  },
  [TradeRequests.AdvancedPortfolioTradeData]: (store, data) => {
    store.updateAdvancedPortfolioTradeData({ data }, false);
  },
  [TradeRequests.BestTrades]: (store, data) => {
    store.updateBestTradesList({ data });
  },
  [TradeRequests.WorstTrades]: (store, data) => {
    store.updateWorstTradesList({ data });
  },
  [TradeRequests.TransactionSummary]: (store, data) => {
    store.updateTransactionSummary(data);
  },
  [TradeRequests.PerformanceRatio]: (store, data) => {
    store.updatePerformanceRatio(data);
  },
  [TradeRequests.PerformanceChart]: (store, data) => {
    store.updatePerformanceChart(data, 'perfomanceChartDataList');
  },
  [TradeRequests.PortfolioPerformanceVsBenchmark]: (store, data) => {
    store.updatePerformanceChart(data, 'perfomanceChartDataListTrade');
  },
} as const satisfies Readonly<Partial<Record<TradeRequests, TakeReport>>>;

export type ReportRequest = keyof typeof takeReport;
