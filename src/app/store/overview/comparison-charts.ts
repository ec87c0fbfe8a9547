import { percentText, signedPercentText } from '@app/core/formatting/number-text';
import { isolate } from '@app/core/formatting/isolate';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { NamedEntry } from './compared-entries';

const NAME_WIDTH = 110;
const axisLabel = { formatter: (value: number) => percentText(value, -2) };

/** A bar an entry, from the first one down. */
export function returnBars(entries: readonly NamedEntry[]): ChartOptions {
  return colours => ({
    grid: { left: 4, right: 16, top: 4, bottom: 4, containLabel: true },
    tooltip: { trigger: 'item', valueFormatter: value => signedPercentText(Number(value)) },
    xAxis: { type: 'value', splitNumber: 3, axisLabel },
    yAxis: {
      type: 'category',
      inverse: true,
      data: entries.map(({ name }) => isolate(name)),
      axisLine: { onZero: false },
      axisLabel: { width: NAME_WIDTH, overflow: 'truncate', interval: 0 },
    },
    series: {
      type: 'bar',
      barMaxWidth: 12,
      data: entries.map(({ return: value, colour }) => ({ value, itemStyle: { color: colour.in(colours) } })),
    },
  });
}

/** A line an entry, all from 0 on. */
export function performanceLines(entries: readonly NamedEntry[]): ChartOptions {
  return colours => ({
    grid: { left: 4, right: 16, top: 8, bottom: 4, containLabel: true },
    tooltip: { trigger: 'axis', order: 'valueDesc', valueFormatter: value => signedPercentText(Number(value)) },
    xAxis: dayAxis,
    yAxis: { type: 'value', scale: true, splitNumber: 4, axisLabel },
    series: entries.map(({ name, kind, colour, line }) => ({
      type: 'line',
      name,
      data: line.map(([time, value]) => [time, value]),
      color: colour.in(colours),
      showSymbol: false,
      z: kind === 'holdings' ? 3 : 2,
      lineStyle: { width: kind === 'holdings' ? 2.5 : 1.5, type: kind === 'index' ? 'dashed' : 'solid' },
    })),
  });
}
