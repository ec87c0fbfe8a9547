import type { LineSeriesOption } from 'echarts/charts';
import { ChartColours } from './chart-colours';

/** A price that matters beside those that were paid, such as a target. */
export interface PriceLevel {
  readonly name: string;
  readonly price: number;
}

/** Lines across the whole chart, whose axis makes room for them. */
export function levelSeries(
  levels: readonly PriceLevel[],
  length: number,
  { label, orange }: ChartColours,
): LineSeriesOption[] {
  return levels.map(({ name, price }) => ({
    type: 'line',
    data: Array.from({ length }, () => price),
    color: orange,
    showSymbol: false,
    silent: true,
    lineStyle: { width: 1, type: 'dashed' },
    endLabel: { show: true, formatter: name, color: label, fontSize: 10, align: 'right', offset: [-8, -8] },
  }));
}
