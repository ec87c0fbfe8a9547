import { DescribedRow, PositionSort, largestPositions } from './largest-positions';

const row = (shortDesc: string, marketValue: number, costValue = marketValue) =>
  ({ shortDesc, marketValue, costValue, gainLoss: marketValue - costValue }) as DescribedRow;
const twelve = Array.from({ length: 12 }, (_, index) => row(`Share ${index + 10}`, index + 1));
const names = (rows: readonly DescribedRow[], field: PositionSort['field'], order: PositionSort['order']) =>
  largestPositions(rows, { field, order }).map(({ shortDesc }) => shortDesc);

describe('The largest positions', () => {
  it('are those of ten instruments, in the order of the list', () => {
    expect(names(twelve, 'marketValue', 'desc')).toEqual(twelve.slice(2).map(({ shortDesc }) => shortDesc));
    expect(names(twelve, 'shortDesc', 'asc')).toEqual(twelve.slice(0, 10).map(({ shortDesc }) => shortDesc));
  });

  it('count what several portfolios hold together', () => {
    const fund = [row('Fund', 1.5), row('Fund', 1.6)];
    expect(names([...twelve, ...fund], 'marketValue', 'desc')).toHaveLength(11);
    expect(names([...twelve, ...fund], 'marketValue', 'desc').slice(-2)).toEqual(['Fund', 'Fund']);
  });

  it('rank by the gain over the cost of all positions, not by the sum of percentages', () => {
    const tenPercent = row('Small and large', 110, 100);
    const onePercent = row('Small and large', 10_100, 10_000);
    const others = Array.from({ length: 10 }, (_, index) => row(`Share ${index}`, 105, 100));
    expect(names([tenPercent, onePercent, ...others], 'gainLossPercentage', 'desc')).not.toContain('Small and large');
  });
});
