/*
 * Picks the part of a company's allocation that a cell shows, by sorting the parts by percentage.
 */
import { StoreAllocationRecord } from '@protocol/price/store-records';

const RESTS: ReadonlySet<string> = new Set(['Other', 'Others']);

/** The largest part; of equal ones the first. */
export function mainCountry(parts: readonly StoreAllocationRecord[]): StoreAllocationRecord | undefined {
  return largestFirst(parts)[0];
}

/** The largest part that says something. */
export function mainSector(parts: readonly StoreAllocationRecord[]): StoreAllocationRecord | undefined {
  const [first, second] = largestFirst(parts);
  // Of Others 60, 45 with 30 and 10 with 10, this gives 45; a rest without a second part is kept.
  return first && RESTS.has(first.assetClass) ? (second ?? first) : first;
}

function largestFirst(parts: readonly StoreAllocationRecord[]): readonly StoreAllocationRecord[] {
  // toSorted leaves the caller's list as it is and keeps equal parts in their order.
  return parts.toSorted((one, other) => other.percentage - one.percentage);
}
