/*
 * Checks which lines the landing chart gets for customers with and without portfolios of their
 * own, and how their points are treated. The charts are small and their days plain numbers, so
 * that the expected points can be read off.
 */
import { landingLines } from './landing-lines';

const DAY_MS = 86_400_000;
const chart = (days: Readonly<Record<number, number | null>>, column: string) => ({
  head: ['date', column],
  data: Object.entries(days).map(([date, value]) => ({ date: Number(date), [column]: value })),
});
const row = (id: string, type: number, benchmark: string) => ({
  id,
  type,
  benchmark,
  name: 'Growth',
  country: 'US',
  sector: '0',
});

describe('landingLines', () => {
  const own = row('P1', 2, 'US~OWN');
  const sample = row('M1', 1, 'US~SPX5');
  // The customer's benchmark begins on day 10, that of the samples on day 11. That is why his own
  // stands in for both when samples are shown beside his portfolio, and US~SPX5 is missing there.
  const charts = {
    portfolioChartData: chart({ 10: 100, 11: null, 12: 101 }, 'P1'),
    samplePortfolioChartData: chart({ 11: 100, 13: 104 }, 'M1'),
    benchmarkChartData: chart({ 10: 100, 12: 103 }, 'US~OWN'),
    sampleBenchmarkChartData: chart({ 11: 100, 12: 102 }, 'US~SPX5'),
  };
  const lines = (dataList: readonly (typeof own)[], withSamples = false) =>
    landingLines({ dataList, ...charts }, withSamples, { benchmark: key => (key === 'US~OWN' ? 'Own index' : key) });
  const idsOf = (shown: ReturnType<typeof lines>) => shown.map(({ id }) => id).join(' ');

  it.each([
    ['his own', [own, sample], false, 'US~OWN P1'],
    ['his own beside samples', [own, sample], true, 'US~OWN P1 M1'],
    ['samples, for who has none', [sample], false, 'US~SPX5 M1'],
  ])('shows the customer %s', (_, dataList, withSamples, expected) => {
    expect(idsOf(lines(dataList, withSamples))).toBe(expected);
  });

  it('skips days without a value, and leads benchmarks on to the end of the samples', () => {
    const [benchmark, portfolio] = lines([own, sample]);
    // Lines carry their time in milliseconds; dividing brings back the day numbers of the charts.
    const days = (line = benchmark) => line?.points.map(([time, value]) => [time / DAY_MS, value]);
    // The samples end on day 13, so the benchmark's last value, 103, is repeated there. The
    // portfolio below loses day 11, which is null, and still ends on day 12.
    expect([benchmark?.name, days()]).toEqual([
      'Own index',
      [
        [10, 100],
        [12, 103],
        [13, 103],
      ],
    ]);
    expect([portfolio?.name, days(portfolio)]).toEqual([
      'Growth',
      [
        [10, 100],
        [12, 101],
      ],
    ]);
  });

  it('draws nothing of an answer without charts', () => {
    expect(landingLines({ dataList: [own] }, true, { benchmark: String })).toEqual([]);
  });
});
