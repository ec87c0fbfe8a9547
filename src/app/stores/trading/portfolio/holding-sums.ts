import { groupBy } from '@app/core/collections/group-by';
import { HoldingEntity } from '../holdings/holding-entity';
import { percentageOf, sumOf } from '../money/amounts';

/** What a position, or several, are worth in one currency. */
export interface HoldingValue {
  readonly marketValue: number;
  readonly cost: number;
  readonly gain: number;
  /** That bonds have earned since the last coupon. */
  readonly interest: number;
}

/** The holdings of one class of products. */
export interface AssetClassValue {
  readonly description: string;
  readonly assetClass: number;
  readonly value: HoldingValue;
}

export type Valuer = (holding: HoldingEntity) => HoldingValue;

/** A row that stands for a covered call as a whole repeats its two legs, so it never counts. */
export function isCounted({ isCoveredCallMaster, stockObject }: HoldingEntity): boolean {
  return !isCoveredCallMaster && !!stockObject;
}

/** Money invested in a fund counts before its units are there. */
export function isHeld({ qty, investmentAmount }: HoldingEntity): boolean {
  return qty !== 0 || investmentAmount > 0;
}

/** What a bond has earned since its last coupon is part of what it is worth. */
export function worthOf({ marketValue, interest }: HoldingValue): number {
  return sumOf([marketValue, interest]);
}

export function sumUp(holdings: readonly HoldingEntity[], valueOf: Valuer): HoldingValue {
  const values = holdings.filter(isCounted).map(valueOf);
  const sum = (name: keyof HoldingValue) => sumOf(values.map(value => value[name]));
  return { marketValue: sum('marketValue'), cost: sum('cost'), gain: sum('gain'), interest: sum('interest') };
}

export function gainPercentage({ gain, cost }: HoldingValue): number {
  return percentageOf(gain, cost);
}

/** By class, in the order in which the holdings show them first. */
export function sumUpClasses(holdings: readonly HoldingEntity[], valueOf: Valuer): readonly AssetClassValue[] {
  const classes = groupBy(holdings.filter(isCounted), ({ stockObject }) => stockObject?.tclDescription ?? '');
  return [...classes].map(([description, members]) => {
    const assetClass = members.at(-1)?.stockObject?.assetClass ?? 0;
    return { description, assetClass, value: sumUp(members, valueOf) };
  });
}
