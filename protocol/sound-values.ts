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

type Value = string | number | boolean | null;

/** Gives a value the one form that its readers know; undefined for one that says nothing. */
type ValueReader = (name: string, value: Value) => Value | undefined;

/**
 * Takes the forbidden members out of a message, however deep they stand, and those that say nothing, cuts its texts and
 * reads its values. Changes it in place. Its own members stay: a list that is null isn't one that is missing.
 */
export function keepSoundValues<T>(message: T, forbidden: ReadonlySet<string>, read: ValueReader): T {
  if (isObject(message)) check(message, forbidden, read, Array.isArray(message) ? '' : undefined);
  return message;
}

/** What stands in a list keeps its place, and is read by the list's name. */
function check(
  holder: Record<string, unknown>,
  forbidden: ReadonlySet<string>,
  read: ValueReader,
  listName?: string,
): void {
  const isRecord = listName === undefined;
  for (const name of Object.keys(holder)) {
    const value = holder[name];
    if (isRecord && forbidden.has(name)) delete holder[name];
    else if (isObject(value)) {
      const isList = Array.isArray(value);
      check(value, forbidden, read, isList ? (listName ?? name) : undefined);
      if (!isList) holder[name] = withoutSilent(value);
    } else {
      const sound = typeof value === 'string' ? cutText(value, name) : (value as Value);
      holder[name] = read(isRecord ? name : `${listName}[]`, sound) ?? sound;
    }
  }
}

/** A copy, since records of which something was deleted are slow from then on, and there are thousands of symbols. */
function withoutSilent(record: Readonly<Record<string, unknown>>): object {
  const isTold = (value: unknown) => value !== null && value !== '';
  if (Object.values(record).every(isTold)) return record;
  return Object.fromEntries(Object.entries(record).filter(([, value]) => isTold(value)));
}
