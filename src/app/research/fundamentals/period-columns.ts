import { formatNumber, percentText } from '@app/core/formatting/number-text';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';

/** Null where the company has not published the figure. */
type Figures = readonly (number | null)[];

interface PeriodColumns {
  readonly periods: readonly string[];
  readonly columns: readonly { readonly name: string; readonly figures: Figures }[];
  /** In per cent, on an axis of its own. */
  readonly line?: { readonly name: string; readonly figures: Figures };
}

/** Amounts of the same periods side by side, and a ratio of them as a line. */
export function periodColumns({ periods, columns, line }: PeriodColumns): ChartOptions {
  return ({ series: colours, orange }) => ({
    grid: { left: 44, right: line ? 40 : 8, top: 32, bottom: 24 },
    legend: { top: 0, left: 0 },
    tooltip: { trigger: 'axis', valueFormatter: value => (value === null ? '--' : formatNumber(Number(value), -5)) },
    xAxis: { type: 'category', data: [...periods], axisLabel: { hideOverlap: true } },
    yAxis: [
      { type: 'value', splitNumber: 4 },
      { type: 'value', splitNumber: 4, splitLine: { show: false }, axisLabel: { formatter: percentLabel } },
    ],
    series: [
      ...columns.map(({ name, figures }, index) => ({
        type: 'bar' as const,
        name,
        data: [...figures],
        color: colours[index],
        barMaxWidth: 18,
      })),
      ...(line
        ? [{ type: 'line' as const, name: line.name, data: [...line.figures], color: orange, yAxisIndex: 1 }]
        : []),
    ],
  });
}

function percentLabel(value: number): string {
  return percentText(value, -2);
}
