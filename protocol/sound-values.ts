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

/** Gives a value the one form that its readers know. */
type ValueReader = (name: string, value: string | number) => string | number | boolean;

/**
 * Takes the forbidden members out of a message, however deep they stand, cuts its texts and reads its values. Changes it in
 * place.
 */
export function keepSoundValues<T>(message: T, forbidden: ReadonlySet<string>, read: ValueReader): T {
  if (isObject(message)) checkMembers(message, Array.isArray(message) ? none : forbidden, forbidden, read);
  return message;
}

const none: ReadonlySet<string> = new Set();

function checkMembers(
  record: Record<string, unknown>,
  own: ReadonlySet<string>,
  deeper: ReadonlySet<string>,
  read: ValueReader,
): void {
  for (const name of Object.keys(record)) {
    const value = record[name];
    if (own.has(name)) delete record[name];
    else if (typeof value === 'string' || typeof value === 'number') {
      const known = read(name, typeof value === 'string' ? cutText(value, name) : value);
      if (known !== value) record[name] = known;
    } else keepSoundValues(value, deeper, read);
  }
}
