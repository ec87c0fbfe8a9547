/*
 * Checks which columns of a chart become lines for each chart type, and how single gains and
 * losses are chained into columns that end with the total.
 */
import { analysisLines, pnlColumns } from './analysis-charts';

describe('the charts of a portfolio', () => {
  const names = { portfolio: 'Mine', benchmark: () => 'Index' };
  const chart = {
    head: ['date', 'value', 'weight', 'US~IX'],
    data: [{ date: 1, value: 100, weight: 95, 'US~IX': 99 }],
  };

  it.each([
    ['value', ['Mine 100', 'Index 99']],
    ['weight', ['Mine 95']],
  ] as const)('hold its %s beside what can be compared with it', (type, expected) => {
    const lines = analysisLines(chart, type, names).map(({ name, points }) => `${name} ${points[0]?.[1]}`);
    expect(lines).toEqual(expected);
  });

  it('lead from gains and losses to the total, wherever that stands in the answer', () => {
    // The total comes first and is 14, though the others add up to 20 - 5 = 15. Its column
    // therefore shows both that it moves to the end and that its amount is taken from the answer.
    const list = [
      { CODE: 'TOTAL', VALUE: 14 },
      { CODE: 'NSDQ~ACME', VALUE: 20 },
      { CODE: 'OTHERS', VALUE: -5 },
    ];
    const columns = pnlColumns(list, () => 'Name', { label: 'All', name: 'All' });
    expect(columns.map(({ label, start, end, amount }) => [label, start, end, amount])).toEqual([
      ['ACME', 0, 20, 20],
      ['Name', 20, 15, -5],
      ['All', 14, 0, 14], // after fees
    ]);
  });
});
