import { formatPercentageValue } from '@app/core/formatting/number-text';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';

export interface MapTexts {
  readonly risk: string;
  readonly return: string;
}

/** Between the marks of the axis: it ends at one. */
const STEP = 10;

/** Risk and return are in per cent. */
export interface NamedRow {
  readonly name: string;
  readonly risk: number;
  readonly return: number;
  /** The customer's own holdings among the products. */
  readonly isPortfolio: boolean;
}

/** Where something has less risk than the portfolio and returns more. */
export interface BetterReturns {
  readonly upToRisk: number;
  readonly fromReturn: number;
  readonly toReturn: number;
}

/** Each product by its risk and its return, before the region where it would do better than the portfolio. */
export function riskMap(rows: readonly NamedRow[], better: BetterReturns, texts: MapTexts): ChartOptions {
  const describe = ({ name, risk, return: gain }: NamedRow) =>
    [name, `${texts.risk} ${formatPercentageValue(risk)}`, `${texts.return} ${formatPercentageValue(gain)}`].join('\n');
  return ({ series: palette, gain }) => ({
    grid: { left: 8, right: 16, top: 24, bottom: 20, containLabel: true },
    tooltip: {
      trigger: 'item',
      formatter: point => {
        const row = rows[[point].flat()[0]?.seriesIndex ?? -1];
        return row ? describe(row) : '';
      },
    },
    xAxis: { type: 'value', name: texts.risk, nameLocation: 'middle', nameGap: 22, min: 0 },
    yAxis: { type: 'value', name: texts.return, max: Math.ceil(better.toReturn / STEP) * STEP },
    series: rows.map((row, index) => ({
      type: 'scatter',
      name: row.name,
      data: [[row.risk, row.return]],
      color: palette[index % palette.length],
      symbol: row.isPortfolio ? 'rect' : 'circle',
      symbolSize: row.isPortfolio ? 20 : 10,
      markArea: row.isPortfolio
        ? {
            silent: true,
            itemStyle: { color: gain, opacity: 0.15 },
            data: [[{ coord: [0, better.fromReturn] }, { coord: [better.upToRisk, better.toReturn] }]],
          }
        : undefined,
    })),
  });
}
