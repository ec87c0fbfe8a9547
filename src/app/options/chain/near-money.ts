import { AllOption } from '@app/constants/filters';
import { Translations } from '@app/core/localization/translations';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** How many strikes a table shows on either side of the price, or all of them. */
export type StrikeLimit = number | AllOption;

const LIMITS: readonly StrikeLimit[] = [10, 20, 30, AllOption.All];

export function strikeLimits({ ALL }: Pick<Translations, 'ALL'>): readonly SelectOption<StrikeLimit>[] {
  return LIMITS.map(value => ({ value, viewValue: value === AllOption.All ? ALL : String(value) }));
}

/**
 * The rows near the price, which are in ascending order: as many strikes above it as the limit says, and as many up to it.
 * All stay where there is no price, or it lies at the end of them.
 */
export function sliceForNearMoney<Row>(
  rows: readonly Row[],
  strikeOf: (row: Row) => number,
  price: number | undefined,
  limit: StrikeLimit,
): readonly Row[] {
  if (typeof limit !== 'number' || price === undefined || rows.length < limit) return rows;
  const strikes = rows.map(strikeOf);
  const place = strikes.findIndex((strike, index) => price <= strike || price < (strikes[index + 1] ?? -Infinity));
  if (place < 0 || place === rows.length - 1) return rows;
  const below = strikes[place] === price ? limit - 2 : limit - 1;
  return rows.slice(Math.max(0, place - below), place + limit + 1);
}
