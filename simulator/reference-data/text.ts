import type { Text } from '../market/exchange';

export type Language = 'EN' | 'AR';

/** A record of the reference data before its language is chosen. */
export type BilingualRecord = Readonly<Record<string, unknown>>;

/** English unless Arabic is asked for by name. */
export function languageOf(code: unknown): Language {
  return code === 'AR' ? 'AR' : 'EN';
}

/** The record with each bilingual text, at any depth, replaced by the one of the language. */
export function inLanguage(record: BilingualRecord, language: Language): Record<string, unknown> {
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, translate(value, language)]));
}

function translate(value: unknown, language: Language): unknown {
  if (Array.isArray(value)) return value.map(item => translate(item, language));
  if (typeof value !== 'object' || value === null) return value;
  return isText(value) ? value[language] : inLanguage(value as BilingualRecord, language);
}

export function isText(value: object): value is Text {
  return 'EN' in value && 'AR' in value;
}

type DescribedRow = readonly [id: string, english: string, arabic: string];

/** Records `id`, `description`, the form of most of the small tables. */
export function described(rows: readonly DescribedRow[]): BilingualRecord[] {
  return rows.map(([id, EN, AR]) => ({ id, description: { EN, AR } }));
}
