/** Keeps a text's own direction within another one. Direction marks: first strong isolate, and its end. */
export function isolate(text: string): string {
  return `\u2068${text}\u2069`;
}

const WORD_JOINER = '\u2060';

/** Such as "26-12-2026", which no end of a line parts. */
export function isolateDay(day: string): string {
  return isolate(day.replaceAll('-', `-${WORD_JOINER}`));
}
