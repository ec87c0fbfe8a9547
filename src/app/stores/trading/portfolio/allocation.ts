import { SymbolPair } from '@protocol/price/symbol-key';
import { formatPercentageValue, formatPriceValue } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { percentageOf, sumOf } from '../money/amounts';

/** By what the holdings are grouped. */
export enum AllocationType {
  Holdings = 1,
  Sector = 2,
  Country = 3,
  AssetClass = 4,
  Currency = 5,
}

/** A choice of the menu: `tag` is the key of its text. */
export interface AllocationChoice {
  readonly tag: TranslationKey;
  readonly type: AllocationType;
}

/** What a group of holdings is worth. */
export interface AllocatedValue {
  readonly allocationValue: number;
  readonly description: string;
  readonly symbolDescription?: string;
  /** Of a single instrument; otherwise empty. */
  readonly exgSymbol?: SymbolPair | readonly [];
}

export interface AllocationEntry extends AllocatedValue {
  /** Share of the whole in per cent. */
  readonly allocationPcnt: number;
  readonly dispAllocationPcnt: string;
  readonly dispAllocationVal: string;
}

/** The groups with their shares, the largest first. */
export function allocate(values: readonly AllocatedValue[]): readonly AllocationEntry[] {
  const total = sumOf(values.map(({ allocationValue }) => allocationValue));
  const entries = values.map(value => ({ ...value, ...share(value.allocationValue, total) }));
  return entries.sort((one, other) => other.allocationPcnt - one.allocationPcnt);
}

/** The first entries, and one for all others. What belongs to no known group is always among the others. */
export function foldAllocation(
  entries: readonly AllocationEntry[],
  count: number,
  rest: Omit<AllocatedValue, 'allocationValue'>,
): readonly AllocationEntry[] {
  const kept = entries.filter(({ description }) => description !== rest.description).slice(0, count);
  const folded = entries.filter(entry => !kept.includes(entry));
  if (!folded.length) return kept;
  const allocationValue = sumOf(folded.map(entry => entry.allocationValue));
  const allocationPcnt = sumOf(folded.map(entry => entry.allocationPcnt));
  return [...kept, { ...rest, allocationValue, allocationPcnt, ...texts(allocationValue, allocationPcnt) }];
}

/** The kinds of groups that tell something: with one class or one currency those say nothing. */
export function allocationChoices(
  classes: Iterable<number>,
  currencies: Iterable<string>,
): readonly AllocationChoice[] {
  return [
    { tag: 'HOLDINGS', type: AllocationType.Holdings },
    { tag: 'SECTOR', type: AllocationType.Sector },
    { tag: 'COUNTRY', type: AllocationType.Country },
    ...(new Set(classes).size > 1 ? [{ tag: 'AST_CLS' as const, type: AllocationType.AssetClass }] : []),
    ...(new Set(currencies).size > 1 ? [{ tag: 'CURRENCY' as const, type: AllocationType.Currency }] : []),
  ];
}

function share(value: number, total: number) {
  const allocationPcnt = percentageOf(value, total);
  return { allocationPcnt, ...texts(value, allocationPcnt) };
}

function texts(value: number, percentage: number) {
  return { dispAllocationPcnt: formatPercentageValue(percentage), dispAllocationVal: formatPriceValue(value, 2) };
}
