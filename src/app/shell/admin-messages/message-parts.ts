const ARABIC = /\p{Script=Arabic}/u;
const LATIN = /\p{Script=Latin}/u;
/** Between the languages of a message that an administrator has written in both. */
const BORDER = /\s*(?:\||\r?\n)\s*/;

/** The lines in the reader's language of a text that has some in each; any other text as it is. */
export function partInLanguage(text: string, isArabic: boolean): string {
  const parts = text.split(BORDER).filter(Boolean);
  const arabic = parts.filter(part => ARABIC.test(part));
  const latin = parts.filter(part => !ARABIC.test(part) && LATIN.test(part));
  if (!arabic.length || !latin.length) return text;
  return (isArabic ? arabic : latin).join('\n');
}
