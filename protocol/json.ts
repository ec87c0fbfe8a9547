/** An object with members, so no list. */
export function isRecord(value: unknown): value is Readonly<Record<string, unknown>> {
  return isObject(value) && !Array.isArray(value);
}

/** A record or a list. */
export function isObject(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null;
}

/** A text, or a number as text; empty for anything else. */
export function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

/** The list itself; an empty one for anything else. */
export function listOf(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}

const flags: ReadonlyMap<string, boolean> = new Map([
  ...['1', 'true', 'y', 'yes'].map(text => [text, true] as const),
  ...['0', 'false', 'n', 'no'].map(text => [text, false] as const),
]);

/** Yes or no, in whichever way a back end writes it; undefined for anything else. */
export function readFlag(value: unknown): boolean | undefined {
  return flags.get(String(value).toLowerCase());
}

/** What a text holds; the second value for a text that is no JSON. */
export function parseJson(text: string, otherwise?: unknown): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    return otherwise;
  }
}

/** The record that a text holds; undefined when it holds none. */
export function parseRecord(text: string): Readonly<Record<string, unknown>> | undefined {
  const value = parseJson(text);
  return isRecord(value) ? value : undefined;
}

/** Whole ones that begin with a zero are codes. Some back ends write ".5" and "1.2E7". */
const NUMBER = /^-?(?:0|[1-9]\d*|\d*\.\d+)(?:E[+-]?\d+)?$/i;

/** The number that a text reads like; anything else as it is. */
export function numberOf<T>(value: T): T | number {
  return typeof value === 'string' && NUMBER.test(value) ? Number(value) : value;
}

/** The record with the named values as numbers: some back ends write them as texts. */
export function withNumbers<T extends Readonly<Record<string, unknown>>>(record: T, names: readonly string[]): T {
  const written = names.filter(name => typeof record[name] === 'string');
  if (!written.length) return record;
  return { ...record, ...Object.fromEntries(written.map(name => [name, numberOf(record[name])])) };
}
