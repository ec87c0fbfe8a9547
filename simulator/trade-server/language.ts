import arabic from './arabic.json';

const texts = new Map(Object.entries(arabic));

/** Texts with gaps: "|1|" and so on stand for what changes. */
const patterns = [...texts]
  .filter(([english]) => english.includes('|1|'))
  .map(([english, text]) => ({ pattern: new RegExp(`^${english.replace(/\|\d\|/g, '(.+)')}$`), text }));

/**
 * The house writes English; customers who asked in Arabic get its texts in Arabic. What others have written stays as it
 * is.
 */
export function inLanguage<T>(language: unknown, content: T): T {
  return language === 'AR' ? (translate(content) as T) : content;
}

function translate(value: unknown): unknown {
  if (typeof value === 'string') return texts.get(value) ?? (value.includes(' ') ? filled(value) : value);
  if (Array.isArray(value)) return value.map(translate);
  if (typeof value !== 'object' || value === null) return value;
  return Object.fromEntries(Object.entries(value).map(([name, content]) => [name, translate(content)]));
}

function filled(english: string): string {
  for (const { pattern, text } of patterns) {
    const match = pattern.exec(english);
    if (match) return text.replace(/\|(\d)\|/g, (_gap, index: string) => match[Number(index)] ?? '');
  }
  return english;
}
