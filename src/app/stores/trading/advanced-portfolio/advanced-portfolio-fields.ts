import { DayValueRecord } from '@protocol/price/records';
import { DividendRecord, PositionPnLRecord } from '@protocol/trade/report-records';
import { ChartPoint } from './chart-points';
import { RankedTradeRow } from './ranked-trades';
import { StatementChart } from './statement-change';
import { TradeFigures } from './trade-figures';
import { TradeRow } from './trade-rows';
import { TreasuryPositionRow } from './treasury-positions';

/** Realised and unrealised results from the beginning of a period. */
export interface PnLHistory {
  readonly realized: readonly ChartPoint[];
  readonly unrealized: readonly ChartPoint[];
}

/** What the pages of the advanced portfolio show, with its start values. Screens also write copies from the device here. */
export function advancedPortfolioFields() {
  return {
    dividendsData: [] as readonly DividendRecord[],
    advancedPortfolioTradeData: [] as readonly TradeRow[],
    advancedPortfolioTradeChartData: undefined as TradeFigures | undefined,
    advStatementChartData: undefined as StatementChart | undefined,
    holdingsChangeMap: new Map() as StatementChart['holdingsChangeMap'],
    advancedPortfolioPnLHistoryData: { realized: [], unrealized: [] } as PnLHistory,
    positionsPnLData: [] as readonly PositionPnLRecord[],
    bestTradeList: [] as readonly RankedTradeRow[],
    worstTradeList: [] as readonly RankedTradeRow[],
    treasuryPositionsList: [] as readonly TreasuryPositionRow[],
    /** Returns in per cent by day number: of the portfolio and of the chosen accounts. */
    perfomanceChartDataList: [] as readonly DayValueRecord[],
    perfomanceChartDataListTrade: [] as readonly DayValueRecord[],
  };
}
