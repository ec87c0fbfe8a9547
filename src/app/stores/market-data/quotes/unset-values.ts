import { UserSettings } from '@app/config/user-settings';

const { defaultStringInitializer, zeroStringInitializer, defaultNumberInitializer } = UserSettings.marketData;

/** A text that has not arrived. */
export const UNSET_TEXT: string = defaultStringInitializer;

/** A number that has not arrived: a start value that sums and ranges can take. */
export const UNSET_NUMBER: number = defaultNumberInitializer.zeroInitializer;

export const UNSET_ASSET_CLASS: number = defaultNumberInitializer.minusOneInitializer;

export const UNSET_DECIMAL_PLACES = -10;

export function isKnownText(text: string | undefined): text is string {
  return !!text && text !== UNSET_TEXT;
}

export function isKnownDate(date: string | undefined): date is string {
  return isKnownText(date) && date !== zeroStringInitializer;
}
