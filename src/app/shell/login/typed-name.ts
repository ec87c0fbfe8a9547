import { plainText } from '@app/core/formatting/values';

/**
 * A user name without the marks of direction that were copied with it. A number leaves in ASCII digits, also from an Arabic
 * keyboard; a name with letters as its owner has chosen it.
 */
export function typedName(text: string): string {
  const name = text.replace(/\p{Bidi_Control}/gu, '');
  return /\p{L}/u.test(name) ? name : plainText(name);
}
