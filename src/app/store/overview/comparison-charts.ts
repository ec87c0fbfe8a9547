/*
 * Turns the compared entries into what two charts need: a bar for each return and a line for each
 * course over time. Both functions keep the order of the entries and carry their colours along, so
 * an entry can be recognised from one chart to the other.
 */
import { signedPercentText } from '@app/core/formatting/number-text';
import { isolate } from '@app/core/formatting/isolate';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { DayLine, LinesForm, wholePercent } from '@app/widget-framework/charts/day-lines';
import { NamedEntry } from './compared-entries';

const NAME_WIDTH = 110;

/** A bar an entry, from the first one down. */
export function returnBars(entries: readonly NamedEntry[]): ChartOptions {
  // The axis is inverted because a category axis otherwise counts from the bottom up. With onZero
  // off its line stays at the edge when returns are negative, and interval 0 keeps a label at each
  // bar.
  return colours => ({
    grid: { left: 4, right: 16, top: 4, bottom: 4, containLabel: true },
    tooltip: { trigger: 'item', valueFormatter: value => signedPercentText(Number(value)) },
    xAxis: { type: 'value', splitNumber: 3, axisLabel: { formatter: wholePercent } },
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
      data: entries.map(({ return: value, colour }) => ({ value, itemStyle: { color: colours.of(colour) } })),
    },
  });
}

/**
 * Undefined leaves the look of a line unset.
 */
const looks = { holdings: 'thick', index: 'dashed', share: undefined, product: undefined } as const;

/** A line an entry, all from 0 on. */
export function performanceLines(entries: readonly NamedEntry[]): readonly DayLine[] {
  return entries.map(({ name, kind, colour, line: points }) => ({ name, points, colour, look: looks[kind] }));
}

export const performanceForm: LinesForm = {
  write: signedPercentText,
  writeAxis: wholePercent,
  order: 'valueDesc',
  grid: { right: 16 },
};
