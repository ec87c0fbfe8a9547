import { NumberScale } from '@app/constants/number-display';
import { formatToLongScaleNumber } from './long-scale';
import { NO_NUMBER, NumberInput, formatNumber, formatPriceValue, knownDecimals, readNumber } from './number-text';

const LONGEST_VALUE = 1_000_000_000;
const NOT_AVAILABLE = 'N/A';
const MOST_DECIMALS = 2;

/** A number as cells and fields show it: what is too long counts in millions, and a gain may carry its sign. */
export function formatNumberFilter(
  value: NumberInput,
  decimals: number | undefined,
  zeroText?: string,
  signed = false,
): string {
  if (value === NOT_AVAILABLE) return NOT_AVAILABLE;
  if (zeroText !== undefined && isZero(value)) return zeroText;
  const number = Number(value);
  const sign = signed && number > 0 ? '+' : '';
  return number > LONGEST_VALUE
    ? `${sign}${formatToLongScaleNumber(number, NumberScale.million, knownDecimals(decimals))}`
    : `${sign}${formatPriceValue(value, decimals)}`;
}

/** What would read as none at all is written out. */
export function formatNumberInMillions(value: NumberInput, decimals?: number, zeroText?: string): string {
  if (zeroText !== undefined && isZero(value)) return zeroText;
  const text = formatToLongScaleNumber(value, NumberScale.million, knownDecimals(decimals));
  return readNumber(text) === 0 && !isZero(value) ? formatNumber(value, -MOST_DECIMALS) : text;
}

/**
 * The class for a gain, a loss or neither, as the customer reads it: a number with its decimals, or the text itself, also
 * with a unit such as "-2.50 M"; "1/2" is no amount.
 */
export function conditionalClasses(
  value: NumberInput,
  positive: string,
  negative: string,
  zero = '',
  decimals?: number,
): string {
  if (typeof value === 'string') return value.includes('/') ? '' : classOf(readNumber(value), positive, negative, zero);
  const number = Number(value);
  const isShownAsZero = Math.abs(number) < 0.5 / 10 ** knownDecimals(decimals);
  return isShownAsZero ? zero : classOf(number, positive, negative, zero);
}

function classOf(number: number, positive: string, negative: string, zero: string): string {
  if (number > 0) return positive;
  return number < 0 ? negative : zero;
}

/** The share of the greatest value in percent, from 0 to 100. */
export function relativePercentage(value: number, maximum: number): number {
  const percentage = maximum === 0 ? 0 : (value / maximum) * 100;
  return percentage > 0 ? Math.min(100, percentage) : 0;
}

/** What has no value at all; a field may still hold the marker of market data. */
export function isMissing(value: unknown): boolean {
  return value === undefined || value === null || value === '' || value === '-' || value === NO_NUMBER;
}

export function isZero(value: NumberInput): boolean {
  return value !== null && value !== undefined && value !== '' && Number(value) === 0;
}
