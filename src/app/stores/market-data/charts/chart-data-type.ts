import { ChartPeriod } from '@protocol/codes/market-data';

/** What a chart asks the services for. */
export enum ChartDataType {
  ChartHistoryData = 'ChartHistoryData',
  ChartIntradayData1Min = 'ChartIntradayData1Min',
  ChartIntradayData5Min = 'ChartIntradayData5Min',
  ChartIntradayData15Min = 'ChartIntradayData15Min',
  ChartIntradayData30Min = 'ChartIntradayData30Min',
  ChartIntradayData60Min = 'ChartIntradayData60Min',
}

/** By the size of the candles; other sizes have none. */
export const chartDataTypes: Readonly<Partial<Record<string, ChartDataType>>> = {
  [ChartPeriod.OneMinute]: ChartDataType.ChartIntradayData1Min,
  [ChartPeriod.FiveMinutes]: ChartDataType.ChartIntradayData5Min,
  [ChartPeriod.FifteeenMinutes]: ChartDataType.ChartIntradayData15Min,
  [ChartPeriod.ThirtyMinutes]: ChartDataType.ChartIntradayData30Min,
  [ChartPeriod.OneHour]: ChartDataType.ChartIntradayData60Min,
  [ChartPeriod.OneDay]: ChartDataType.ChartHistoryData,
};
