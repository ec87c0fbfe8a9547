import { TranslationKey } from '@app/core/localization/translations';

/** How customers choose a range of a column. */
export interface RangeRule {
  readonly name: TranslationKey;
  readonly explanation?: TranslationKey;
  /** What is typed times this is what the screener compares. */
  readonly factor: number;
  readonly unit: string;
  /** In USD: products in another currency are compared in that, once it is chosen. */
  readonly isAmount?: boolean;
}

const million = { factor: 1_000_000, unit: 'M USD', isAmount: true };
const percent = { factor: 1, unit: '%' };

/** By the column of the screener. */
const rangeRules: Readonly<Record<string, RangeRule>> = {
  _minInvest: { name: 'MIN_INVEST', factor: 1, unit: 'USD', isAmount: true },
  _aum: { name: 'AUM', ...million },
  _avgTurnover20d: { name: 'AVG_20D', explanation: 'AVG_20D_TOOLTIP', ...million },
  _return1Y: { name: 'TOTAL_RETURN_1Y', factor: 0.01, unit: '%' },
  _devYield: { name: 'DIV_YIELD', factor: 0.01, unit: '%' },
  _ytm: { name: 'YIELD', explanation: 'YTM_TOOLTIP', ...percent },
  _couponRate: { name: 'COUPON', ...percent },
  _sharpe: { name: 'SHARPE_RATIO', explanation: 'SHARPE_RATIO_TOOLTIP', factor: 1, unit: '' },
};

export function rangeRule(column: string): RangeRule | undefined {
  return rangeRules[column];
}

/** Limits as they are typed; one that is missing limits nothing. */
export interface Limits {
  readonly low?: number;
  readonly high?: number;
}

export interface Bounds {
  readonly low: number;
  readonly high: number;
  /** From one place of the slider to the next. */
  readonly step: number;
}

/** A slider has at least so many places. */
const PLACES = 50;

/** Round figures around what the products have; undefined where all have the same. */
export function boundsFor({ factor }: Pick<RangeRule, 'factor'>, min: number, max: number): Bounds | undefined {
  const [low, high] = [min / factor, max / factor];
  if (!(low < high)) return undefined;
  const step = 10 ** Math.floor(Math.log10((high - low) / PLACES));
  const [first, last] = [Math.floor(exact(low / step)), Math.ceil(exact(high / step))];
  return { low: exact(first * step), high: exact(last * step), step };
}

/** A low limit may be any up to the high one, and the other way round; beyond the bounds it just limits nothing. */
export function isPossible({ low, high }: Limits, bounds: Bounds): boolean {
  if (Number.isNaN(low) || Number.isNaN(high)) return false;
  return (low ?? -Infinity) <= Math.min(high ?? Infinity, bounds.high) && (high ?? Infinity) >= bounds.low;
}

/** Without what binary fractions leave behind. */
export function exact(value: number): number {
  return Number(value.toPrecision(12));
}
