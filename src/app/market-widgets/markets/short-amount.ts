import { formatNumberInMillions } from '@app/core/formatting/number-display';
import { formatPriceValue } from '@app/core/formatting/number-text';

const MILLION = 1_000_000;

/** The size of something, where its last digits don't matter. */
export function shortAmount(value: number): string {
  return value < MILLION ? formatPriceValue(value, 0) : formatNumberInMillions(value, 1);
}
