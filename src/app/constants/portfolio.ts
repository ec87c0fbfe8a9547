export enum TradeStatisticField {
  tradeCount = 1,
  winTrades = 2,
  lossTrades = 3,
  hitRate = 4,
  grossProfit = 5,
  grossLoss = 6,
  netProfit = 7,
  profitFactor = 8,
  weeklyTradeRate = 9,
  avgTradeTime = 10,
  avgWinTradeTime = 11,
  avgLossTradeTime = 12,
}

/** Periods, filters, kinds of charts and frequencies of the analysis screens. */
export enum PortfolioAnalysisOption {
  Period1M = 0,
  Period3M = 1,
  Period6M = 2,
  Period1Y = 3,
  /** A custom period. */
  PeriodCutom = 4,
  PeriodYTD = 5,
  FilterAll = 6,
  FilterSymbol = 7,
  FilterSector = 8,
  FilterExg = 9,
  FilterAstCls = 10,
  ChartPNL = 11,
  ChartTradeCount = 12,
  FreqDaily = 13,
  FreqWeekly = 14,
  FreqMonthly = 15,
  FreqAccumilated = 16,
}

export enum PortfolioDataUpdateEvent {
  portfolioSymbolListLoaded = 0,
  autoTradePositionLoaded = 1,
  holdingRatioDataUpdated = 2,
  performanceRatioDataUpdated = 3,
  performanceChartDataUpdated = 4,
  bestTradeListUpdated = 5,
  worstTradesListUpdated = 6,
  allocationListUpdated = 7,
  attributionCalculated = 8,
  portfolioSymMetaUpdated = 9,
  tradeDataUpdated = 10,
  tradeChartDataUpdated = 11,
  pnLListUpdated = 12,
  statementChartDataUpdated = 13,
  positionsPnLDataUpdated = 14,
  dividendsDataUpdated = 15,
  advancedAttributionCalculated = 16,
  TreasuryPositionsListUpdated = 17,
}

/** First parts of the tokens under which the advanced portfolio keeps its reports on the device. */
export enum PortfolioCacheToken {
  PortfolioNetValue = '62',
  PnLHistory = '63',
  PnLPositions = '64',
  DividendsDetails = '65',
}

/** How many decimals amounts of the portfolio have: a count, or where it comes from. */
export enum PortfolioDecimalOption {
  One = 1,
  Two = 2,
  Three = 3,
  Four = 4,
  Five = 5,
  Currency = 6,
  Symbol = 7,
}
