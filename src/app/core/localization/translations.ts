import { isObject } from '@protocol/json';

type KnownTranslations = (typeof import('../../../assets/localization/en.json'))['TRANSLATIONS']['EN'];

export type TranslationKey = keyof KnownTranslations;

/** The texts of one language. A key that is built at run time may name no text. */
export type Translations = Readonly<KnownTranslations> & Readonly<Record<string, string | undefined>>;

/** Tables by language code, as a translation file carries them. */
export type TranslationTables = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** The tables of a file, without what is no text; none when it is no translation file. */
export function readTranslations(content: unknown): TranslationTables {
  const tables: Record<string, Record<string, string>> = {};
  for (const [code, table] of entries(member(content, 'TRANSLATIONS'))) {
    const texts = entries(table).filter((entry): entry is [string, string] => typeof entry[1] === 'string');
    tables[code] = Object.fromEntries(texts);
  }
  return tables;
}

function member(value: unknown, name: string): unknown {
  return Object.fromEntries(entries(value))[name];
}

function entries(value: unknown): [string, unknown][] {
  return isObject(value) ? Object.entries(value) : [];
}
