export type KeyPart = string | number | boolean | null | undefined;

/** Joins the parts of a key by "~", given one by one or as a list; an empty part keeps its place. */
export function generateKey(...parts: readonly (KeyPart | readonly KeyPart[])[]): string {
  return parts.flat().join('~');
}

export function generateKeyWithPipe(...parts: readonly KeyPart[]): string {
  return parts.join('|');
}

/**
 * The end of a code's translation key. Codes of one character are told apart by case, so their number in ASCII stands
 * for them: side "6" has the text "ORD_SIDE_54".
 */
export function getLocalizationKeySuffix(code: KeyPart): string {
  const text = String(code ?? '');
  return text.length === 1 ? String(text.charCodeAt(0)) : text;
}
