import { groupBy } from '@app/core/collections/group-by';
import { HoldingRow, totalOf } from '@app/stores/trading/portfolio/holding-rows.service';

export interface DescribedRow extends HoldingRow {
  /** By which positions in the same instrument are found. */
  readonly shortDesc: string;
}

export interface PositionSort {
  readonly field: 'gainLoss' | 'gainLossPercentage' | 'marketValue' | 'shortDesc';
  readonly order: 'asc' | 'desc';
}

const COUNT = 10;

/** The positions in the instruments that come first; what several portfolios hold counts together. */
export function largestPositions(
  rows: readonly DescribedRow[],
  { field, order }: PositionSort,
): readonly DescribedRow[] {
  const instruments = [...groupBy(rows, row => row.shortDesc)].map(([shortDesc, positions]) => ({
    positions,
    shortDesc,
    ...totalOf(positions),
  }));
  const compare = (one: (typeof instruments)[number], other: typeof one) =>
    field === 'shortDesc' ? one.shortDesc.localeCompare(other.shortDesc) : one[field] - other[field];
  const sorted = instruments.sort((one, other) => (order === 'asc' ? compare(one, other) : compare(other, one)));
  const kept = new Set(sorted.slice(0, COUNT).flatMap(({ positions }) => positions));
  return rows.filter(row => kept.has(row));
}
