import { isText, languageOf, type Language } from '../reference-data/text';
import arabic from './arabic.json';

const texts = new Map(Object.entries(arabic));

/** Texts with gaps: "|1|" and so on stand for what changes. */
const patterns = [...texts]
  .filter(([english]) => english.includes('|1|'))
  .map(([english, text]) => ({ pattern: new RegExp(`^${english.replace(/\|\d\|/g, '(.+?)')}$`), text }));

/** After Arabic words the sign of "4.5%" would stand on its other side. */
const isolatePercentages = (name: string) => name.replace(/\d[\d.]*%/g, '\u2068$&\u2069');

/**
 * The house writes English; customers who ask in Arabic get its texts in Arabic. What others have written stays as it is.
 */
export function inLanguage<T>(language: unknown, content: T): T {
  return translate(content, languageOf(language)) as T;
}

function translate(value: unknown, language: Language): unknown {
  if (typeof value === 'string') return language === 'AR' ? arabicOf(value) : value;
  if (Array.isArray(value)) return value.map(item => translate(item, language));
  if (typeof value !== 'object' || value === null) return value;
  if (isText(value)) return translate(value[language], language); // where only a name within was in Arabic
  return Object.fromEntries(Object.entries(value).map(([name, content]) => [name, translate(content, language)]));
}

function arabicOf(english: string): string {
  return texts.get(english) ?? (english.includes(' ') ? filled(english) : english);
}

function filled(english: string): string {
  for (const { pattern, text } of patterns) {
    const match = pattern.exec(english);
    if (match)
      return text.replace(/\|(\d)\|/g, (_gap, index: string) => isolatePercentages(match[Number(index)] ?? ''));
  }
  return english;
}
