/*
 * Turns lines of performance into chart options: one line per symbol, over days, with signed
 * percentages on the axis and in the tooltip. The result is a function, because the colours of the
 * series are known only when the chart passes them in.
 */
import { TimeIntervals } from '@app/config/time-intervals';
import { signedPercentText } from '@app/core/formatting/number-text';
import { PerformancePoint } from '@app/stores/market-data/profiles/us-profile-data-store';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { ComparedSymbol } from './comparison-list';

export interface PerformanceLine extends ComparedSymbol {
  readonly name: string;
  readonly points: readonly PerformancePoint[];
}

/** What symbols have gained or lost since the start of a period, in per cent. */
export function performanceChart(lines: readonly PerformanceLine[]): ChartOptions {
  // A colour is a place in the list passed in and wraps round at its end: with 8 colours, place 10
  // takes the one at 2.
  return ({ series }) => ({
    grid: { left: 4, right: 12, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', valueFormatter: value => signedPercentText(Number(value)) },
    xAxis: dayAxis,
    yAxis: { type: 'value', scale: true, splitNumber: 4, axisLabel: { formatter: signedPercentText } },
    series: lines.map(({ name, points, colour }) => ({
      type: 'line',
      name,
      data: points.map(({ time, value }) => [time * TimeIntervals.OneSecond, value]),
      color: series[colour % series.length] ?? '',
      showSymbol: false,
      lineStyle: { width: 1.5 },
    })),
  });
}
