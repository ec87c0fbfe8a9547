import { withNumbers } from '@protocol/json';
import { AdvisoryChart, PortfolioPerformanceAnswer } from '@protocol/services/advisory-records';
import { WaterfallColumn, WaterfallStep, waterfall } from '@app/widget-framework/charts/waterfall';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { BuilderLine, linesOf } from '../chart-lines';

/** What a portfolio is worth beside its benchmark, or how much of it is invested. */
export type ChartType = 'value' | 'weight';

const TOTAL = 'TOTAL';

interface Names {
  readonly portfolio: string;
  readonly benchmark: (key: string) => string;
}

export function analysisLines(chart: AdvisoryChart | undefined, type: ChartType, names: Names): readonly BuilderLine[] {
  const isOwn = (column: string) => column === 'value' || column === 'weight';
  return linesOf(chart, column => (isOwn(column) ? names.portfolio : names.benchmark(column)))
    .filter(({ id }) => id === type || (type === 'value' && !isOwn(id)))
    .map(line => ({ ...line, isBenchmark: !isOwn(line.id) }));
}

/** What each holding has added; the total, from which fees may be taken, stands last, wherever the answer has it. */
export function pnlColumns(
  list: PortfolioPerformanceAnswer['pnlData']['list'],
  nameOf: (code: string) => string,
  total: Pick<WaterfallStep, 'label' | 'name'>,
): readonly WaterfallColumn[] {
  const entries = list.map(entry => withNumbers(entry, ['VALUE']));
  const steps = entries
    .filter(({ CODE }) => CODE !== TOTAL)
    .map(({ CODE, VALUE: amount }) => {
      const name = nameOf(CODE);
      return { label: readSymbolKey(CODE)?.[1] ?? name, name, amount };
    });
  return waterfall(steps, { ...total, amount: entries.find(({ CODE }) => CODE === TOTAL)?.VALUE });
}
