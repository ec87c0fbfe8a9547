import { sumOf } from '@app/stores/trading/money/amounts';
import { ChartOptions } from './chart-options';
import { nameLabels } from './name-axis';

export interface WaterfallStep {
  readonly label: string;
  /** For whoever asks what the column stands for. */
  readonly name: string;
  /** What it adds, or for the last column what all of them come to. */
  readonly amount: number;
}

/** A column that begins where the one before has ended. */
export interface WaterfallColumn extends WaterfallStep {
  readonly start: number;
  readonly end: number;
}

/** What leads from 0 to a total, step by step, and a last column for it: the sum, unless its amount is known. */
export function waterfall(
  steps: readonly WaterfallStep[],
  total: Omit<WaterfallStep, 'amount'> & Partial<WaterfallStep>,
): readonly WaterfallColumn[] {
  let end = 0;
  const columns = steps.map(step => {
    const start = end;
    end = sumOf([start, step.amount]);
    return { ...step, start, end };
  });
  const amount = total.amount ?? end;
  return [...columns, { ...total, start: amount, end: 0, amount }];
}

/** `textOf` writes an amount, with its unit. */
export function waterfallChart(columns: readonly WaterfallColumn[], textOf: (amount: number) => string): ChartOptions {
  return ({ gain, loss, text }) => ({
    grid: { left: 4, right: 8, top: 12, bottom: 4, containLabel: true },
    tooltip: {
      trigger: 'item',
      formatter: point => {
        const column = columns[[point].flat()[0]?.dataIndex ?? -1];
        return column ? `${column.name}\n${textOf(column.amount)}` : '';
      },
    },
    xAxis: {
      type: 'category',
      data: columns.map(({ label }, index) =>
        index < columns.length - 1 ? label : { value: label, textStyle: { color: text, fontWeight: 'bold' } },
      ),
      axisLabel: nameLabels,
    },
    yAxis: { type: 'value', splitNumber: 4 },
    series: {
      type: 'candlestick',
      barMaxWidth: 32,
      data: columns.map(({ start, end, amount }) => {
        const color = amount > 0 ? gain : loss;
        const itemStyle = { color, color0: color, borderColor: color, borderColor0: color };
        return { value: [start, end, Math.min(start, end), Math.max(start, end)], itemStyle };
      }),
    },
  });
}
