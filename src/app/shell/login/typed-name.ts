import { plainText } from '@app/core/formatting/values';

/** A user name that is a number, as Arabic keyboards write it. One with letters leaves as its owner has chosen it. */
export function typedName(text: string): string {
  return /\p{L}/u.test(text) ? text : plainText(text);
}
