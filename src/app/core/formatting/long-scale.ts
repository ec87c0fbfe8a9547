import { AssetCategory } from '@protocol/codes/instruments';
import { NumberScale } from '@app/constants/number-display';
import { NO_NUMBER, NumberInput, formatNumber, formatPriceValue, withUnit } from './number-text';

export interface ScaleRow {
  readonly divisor: number;
  readonly suffix: string;
}

const { thousand, million, billion, trillion } = NumberScale;

/** The scale of values up to a limit. From 100,000 on a value counts in millions. */
const LIMITS: readonly (readonly [limit: number, scale: ScaleRow])[] = [
  [100_000, thousand],
  [1_000_000_000, million],
  [1_000_000_000_000, billion],
  [Infinity, trillion],
];

/** The value in the unit of the scale, with its suffix; the plain form can be read back as a number. */
export function formatToLongScaleNumber(value: NumberInput, scale: ScaleRow, decimals: number, plain = false): string {
  const text = formatNumber(scaled(value, scale), decimals, plain);
  return plain || text === NO_NUMBER ? text : `${text} ${scale.suffix}`;
}

/** What is large counts in millions, where a list or a legend has no room for its last digits. */
export function shortAmount(value: number, decimals = 0): string {
  return Math.abs(value) < million.divisor
    ? formatPriceValue(value, decimals)
    : formatToLongScaleNumber(value, million, Math.max(decimals, 1));
}

/** Writes a value of any size shortly. Units of funds need one decimal more. */
export function autoFormatToLongScaleNumber(value: number, productKind?: number): string {
  const decimals = productKind === Number(AssetCategory.Funds) ? 3 : 2;
  const scale =
    Math.abs(value) < thousand.divisor ? undefined : LIMITS.find(([limit]) => Math.abs(value) <= limit)?.[1];
  return scale ? formatToLongScaleNumber(value, scale, decimals) : formatNumber(value, decimals);
}

/** The size of a fund or an issue, such as "1.23 M USD"; one of 0 isn't known. */
export function shortMoneyText(amount: number | undefined, currency?: string, productKind?: number): string {
  return amount ? withUnit(autoFormatToLongScaleNumber(amount, productKind), currency) : NO_NUMBER;
}

function scaled(value: NumberInput, { divisor }: ScaleRow): number {
  return Number(value ?? NaN) / divisor;
}
