import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { accountSummaryDetails } from '@app/config/account-summary-details';
import { chartIQDurations, tradingViewResolutions } from '@app/config/chart-resolutions';
import { screenerColumns } from '@app/config/screener-columns';
import { deepCopy } from './deep-copy';
import { fixedIncomePositionColumns, portfolioColumns } from './portfolio-columns';
import { timeAndSalesColumns } from './time-and-sales-columns';
import { topStockTypes } from './top-stock-types';
import { watchlistColumns } from './watchlist-columns';

const { Delayed, LevelOne, LevelTwo } = PriceSubscriptionLevels;

const gridColumnDefinitions = {
  watchlist: watchlistColumns,
  timeAndSales: timeAndSalesColumns,
  portfolioList: portfolioColumns,
  advPortfolio: { portfolioList: fixedIncomePositionColumns },
  screener: { columnDefs: Object.fromEntries(screenerColumns.map(column => [column.field, column])) },
};

/** The tables that several areas share. */
export const AppConstants = {
  /** A copy of its own for each reader: owners write headers, widths and order into their columns. */
  get gridColumnDefinitions(): typeof gridColumnDefinitions {
    return deepCopy(gridColumnDefinitions);
  },
  accountSummary: accountSummaryDetails,
  charting: { tradingViewResolutions, chartIQDurations },
  exchangeSubscriptions: {
    subscriptionTypes: [Delayed, LevelOne, LevelTwo],
    usExchangesTotalViewSubscriptionTypes: [LevelOne, LevelTwo],
  },
  topStocks: { topStockTypes },
} as const;
