import { AdvisoryChart, LandingPageAnswer, PortfolioSummaryRecord } from '@protocol/services/advisory-records';
import { BuilderLine, linesOf } from '../chart-lines';

const SAMPLE = 1;

export function isSample({ type }: Pick<PortfolioSummaryRecord, 'type'>): boolean {
  return type === SAMPLE;
}

interface Names {
  /** Of a benchmark, by its symbol key. */
  readonly benchmark: (key: string) => string;
}

/** Each column is a line of its own, whatever it is called; benchmarks go on to the day on which the samples end. */
export function landingLines(
  { dataList = [], ...charts }: Partial<LandingPageAnswer>,
  withSamples: boolean,
  names: Names,
): readonly BuilderLine[] {
  const own = dataList.filter(portfolio => !isSample(portfolio));
  const portfolios = (chart?: AdvisoryChart) =>
    joinedLines(chart, id => dataList.find(portfolio => portfolio.id === id)?.name ?? id);
  const samples = portfolios(charts.samplePortfolioChartData);
  const end = samples[0]?.points.at(-1)?.[0] ?? 0;
  const benchmarks = (chart?: AdvisoryChart) =>
    joinedLines(chart, names.benchmark).map(line => ({
      ...line,
      isBenchmark: true,
      points: extended(line.points, end),
    }));
  const ownBenchmarks = benchmarks(charts.benchmarkChartData);
  const isOlder = firstDay(charts.benchmarkChartData) < firstDay(charts.sampleBenchmarkChartData);
  const sampleBenchmarks = own.length > 0 && isOlder ? ownBenchmarks : benchmarks(charts.sampleBenchmarkChartData);
  if (own.length === 0) return [...sampleBenchmarks, ...samples];
  const customers = portfolios(charts.portfolioChartData);
  if (withSamples) return [...sampleBenchmarks, ...customers, ...samples];
  const wanted = new Set(own.map(({ benchmark }) => benchmark));
  return [...ownBenchmarks.filter(({ id }) => wanted.has(id)), ...customers];
}

/** A day without a value is no gap here. */
function joinedLines(...chart: Parameters<typeof linesOf>): readonly BuilderLine[] {
  return linesOf(...chart).map(line => ({ ...line, points: line.points.filter(([, value]) => value !== null) }));
}

function extended(points: BuilderLine['points'], end: number): BuilderLine['points'] {
  const last = points.at(-1);
  return last && last[0] < end ? [...points, [end, last[1]]] : points;
}

/** A chart without days has none that is earlier or later than another. */
function firstDay(chart: AdvisoryChart | undefined): number {
  return chart?.data[0]?.['date'] ?? NaN;
}
