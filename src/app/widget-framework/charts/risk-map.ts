import { formatPercentageValue } from '@app/core/formatting/number-text';
import { ChartOptions } from './chart-options';
import { seriesColour } from './series-colour';

export interface MapTexts {
  readonly risk: string;
  readonly return: string;
}

/** Between the marks of the axis: it ends at one. */
const STEP = 10;
/** Per cent that the best return has above it. */
const HEADROOM = 30;

/** Risk and return are in per cent. */
export interface NamedRow {
  readonly name: string;
  readonly risk: number;
  readonly return: number;
  /** The customer's own holdings among the products. */
  readonly isPortfolio: boolean;
  /** Where it has one of its own; the others take those of charts in turn. */
  readonly colour?: string;
}

/** Where something has less risk than the portfolio and returns more. */
export interface BetterReturns {
  readonly upToRisk: number;
  readonly fromReturn: number;
  readonly toReturn: number;
}

/** Nowhere without the portfolio. */
export function regionAbove(
  portfolio: Pick<NamedRow, 'risk' | 'return'> | undefined,
  returns: readonly number[],
): BetterReturns {
  const { risk: upToRisk = 0, return: fromReturn = 0 } = portfolio ?? {};
  return { upToRisk, fromReturn, toReturn: Math.max(0, ...returns) + HEADROOM };
}

/** Each product by its risk and its return, before the region where it would do better than the portfolio. */
export function riskMap(rows: readonly NamedRow[], better: BetterReturns, texts: MapTexts): ChartOptions {
  const describe = ({ name, risk, return: gain }: NamedRow) =>
    [name, `${texts.risk} ${formatPercentageValue(risk)}`, `${texts.return} ${formatPercentageValue(gain)}`].join('\n');
  return colours => ({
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
      color: colours.of(row.colour ?? seriesColour(index)),
      symbol: row.isPortfolio ? 'rect' : 'circle',
      symbolSize: row.isPortfolio ? 20 : 10,
      markArea: row.isPortfolio
        ? {
            silent: true,
            itemStyle: { color: colours.gain, opacity: 0.15 },
            data: [[{ coord: [0, better.fromReturn] }, { coord: [better.upToRisk, better.toReturn] }]],
          }
        : undefined,
    })),
  });
}
