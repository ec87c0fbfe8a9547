/** Named durations in milliseconds; a name that states another unit holds that. */
export const TimeIntervals = {
  /** Keeps a snack-bar message open until it is closed. */
  Infinite: -1,
  MinutesToHour: 60,
  /** After the last key, before a text is looked up. */
  SearchPause: 100,
  ThreeHundredMSeconds: 300,
  FiveHundredMSeconds: 500,
  OneSecond: 1000,
  TwoSeconds: 2000,
  ThreeSeconds: 3000,
  FourSeconds: 4000,
  FiveSeconds: 5000,
  TenSeconds: 10_000,
  FifteenSeconds: 15_000,
  ThirtySeconds: 30_000,
  OneMinute: 60_000,
  FiveMinutes: 300_000,
  MilliSecondPerDay: 86_400_000,
  MiliSecondsPerWeek: 604_800_000,
  SecondPerYear: 31_536_000,

  SnakBarTimeout: 5000,
  idleTimeOut: 900_000,
  OrderTicketDismissDuration: 2000,
  OrderStatusUpdateWaitPeriod: 10_000,
  SpinnerTimeout: 10_000,
  SignalWidgetsResolverTimeout: 5000,
  CorvaneStoreResolverTimeout: 5000,
  TradeChartDataThrottleTime: 1000,
  PriceDataChartDataThrottleTime: 1000,
  PriceDataChartUpdateDelay: 500,
} as const;
