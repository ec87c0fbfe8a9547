export enum ChartMode {
  Advanced = 'A',
  Basic = 'B',
  Mobile = 'C',
  Embedded = 'E',
}

export enum ChartDataAvailability {
  noChartData = 0,
  intradayOnly = 1,
  historyOnly = 2,
  intradayAndHistory = 3,
}

export enum ChartTimeWindowMode {
  OnlyForFullDay = 0,
  TimeWindow = 1,
}

export enum TimeUnit {
  Day = 'day',
  Week = 'week',
  Month = 'month',
  YTD = 'ytd',
  Year = 'year',
  Tick = 'tick',
  Hour = 'hour',
  Minute = 'minute',
  Second = 'second',
  Millisecond = 'millisecond',
  All = 'all',
}

/** Element ids of chart containers; two of them are the same place. */
export const ChartContainerId = {
  LightChart: 'light-chart',
  LightUsStockOverviewChart: 'light-us-stock-overview-chart',
  LightOVChart: 'chartContainerOV',
  LightOVCAChart: 'chartContainerOVCA',
  LightGMSChart: 'chartContainerGMS',
  LightUsStockPriceTargetChart: 'us-stock-price-target-chart',
  LightPriceHChart: 'chartOnPriceH',
  AdvancedChart: 'adv-chart',
  USTradingIndicatorChart: 'us-trading-indicators-chart',
  USTradingIndicatorDetailedChart: 'us-trading-indicators-detailed-chart',
  CorporateActionChart: 'chartContainerOVCA',
  AdvanceOrderTicketChart: 'orderChart',
  OptionsSummaryChart: 'OptionsSummaryChart',
} as const;
