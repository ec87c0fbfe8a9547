import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes as Type } from '@protocol/trade/response-types';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { ModelUpdate, TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import type { AdvancedPortfolioData } from './advanced-portfolio-data';

/** Entry points of the store by the answers that they take. */
const entryPoints = [
  [Type.PnLHistory, 'updateAdvancedPortfolioPnLHistoryData'],
  [Type.PnLPositions, 'updatePositionsPnLData'],
  [Type.AdvancedPortfolioNetValueChartData, 'updateNetValueChartData'],
  [Type.BestTrades, 'updateBestTradesList'],
  [Type.WorstTrades, 'updateWorstTradesList'],
  [Type.TreasuryBillPositions, 'updateTreasuryBillPositionList'],
] as const;

/** Entry points that take the data alone. */
const dataEntryPoints = [
  [Type.AdvancedPortfolioDividends, 'updateDividendsDataFromResponse'],
  [Type.TransactionSummary, 'updateTransactionSummary'],
  [Type.PerformanceRatio, 'updatePerformanceRatio'],
] as const;

const tradeReports = [
  [Type.AdvancedPortfolioTradeChartData, true],
  [Type.AdvancedPortfolioTradeData, false],
] as const;

const performanceLists = [
  [Type.PerformanceChart, 'perfomanceChartDataList'],
  [Type.PortfolioPerformanceVsBenchmark, 'perfomanceChartDataListTrade'],
] as const;

/** Has the store take up every report of the trade back end. */
export function takeTradeReports(handler: TradeStreamingResponseHandler, store: AdvancedPortfolioData): void {
  const take = (type: Type, update: ModelUpdate) => {
    handler.registerModelUpdater({ group: TradeMetaGroups.Inquiry, types: [type] }, update);
  };
  for (const [type, entryPoint] of entryPoints) {
    take(type, answer => {
      store[entryPoint](answer);
    });
  }
  for (const [type, entryPoint] of dataEntryPoints) {
    take(type, ({ data }) => {
      store[entryPoint](data);
    });
  }
  for (const [type, isChart] of tradeReports) {
    take(type, answer => {
      store.updateAdvancedPortfolioTradeData(answer, isChart);
    });
  }
  for (const [type, list] of performanceLists) {
    take(type, ({ data }) => {
      store.updatePerformanceChart(data, list);
    });
  }
}

/** Has the store take up what the price back end knows of indices and ratios. */
export function takePriceReports(handlers: PriceAnswerHandlers, store: AdvancedPortfolioData): void {
  handlers.registerPriceHandler(PriceMessageTypes.PortfolioReports, answer => {
    store.updateIndexReturns(answer);
  });
  handlers.registerCommonDataHandler(CommonDataRequestKind.PerformanceRatios, answer => {
    store.updateIndexPerformance(answer);
  });
  handlers.registerCommonDataHandler(CommonDataRequestKind.HoldingRatios, ({ RATIOS }) => {
    store.updateHoldingRatios(RATIOS);
  });
}
