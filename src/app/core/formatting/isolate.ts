/** Keeps a text's own direction within another one. Direction marks: first strong isolate, and its end. */
export function isolate(text: string): string {
  return `\u2068${text}\u2069`;
}

const ARABIC = /[\u0600-\u06ff]/;

/** For names that a back end has written: after Arabic words the sign of "4.5%" would stand on its other side. */
export function isolatePercentages(name: string): string {
  return ARABIC.test(name) ? name.replace(/\d[\d.]*%/g, isolate) : name;
}

const WORD_JOINER = '\u2060';

/** Such as "26-12-2026", which no end of a line parts. */
export function isolateDay(day: string): string {
  return isolate(day.replaceAll('-', `-${WORD_JOINER}`));
}
