/** Keeps a text's own direction within another one. Direction marks: first strong isolate, and its end. */
export function isolate(text: string): string {
  return `\u2068${text}\u2069`;
}
