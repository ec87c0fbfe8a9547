import { plainText } from '@app/core/formatting/values';

/**
 * A user name without the marks of direction that are copied with it, and one that is a number as Arabic keyboards write
 * it. One with letters leaves as its owner has chosen it.
 */
export function typedName(text: string): string {
  const name = text.replace(/\p{Bidi_Control}/gu, '');
  return /\p{L}/u.test(name) ? name : plainText(name);
}
