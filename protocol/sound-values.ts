import { isObject } from './json';

/** Names and codes stand on one line; agreements, news and reports may fill pages. */
const LONGEST_LINE = 1000;
const LONGEST_TEXT = 100_000;
const LINE = /(?:name|code|desc)$/i;

/** Laying out a text of megabytes stops the page for seconds, so texts are cut where they enter. */
export function cutText(text: string, name: string): string {
  if (text.length <= LONGEST_LINE) return text;
  return text.slice(0, LINE.test(name) ? LONGEST_LINE : LONGEST_TEXT);
}

/** Takes the forbidden members out of a message, however deep they stand, and cuts its texts. Changes it in place. */
export function keepSoundValues<T>(message: T, forbidden: ReadonlySet<string>): T {
  if (isObject(message)) checkMembers(message, Array.isArray(message) ? none : forbidden, forbidden);
  return message;
}

const none: ReadonlySet<string> = new Set();

function checkMembers(record: Record<string, unknown>, own: ReadonlySet<string>, deeper: ReadonlySet<string>): void {
  for (const name of Object.keys(record)) {
    const value = record[name];
    if (own.has(name)) delete record[name];
    else if (typeof value === 'string') {
      if (value.length > LONGEST_LINE) record[name] = cutText(value, name);
    } else keepSoundValues(value, deeper);
  }
}
