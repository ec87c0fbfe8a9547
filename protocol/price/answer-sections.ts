import { SymbolIdentity } from './records';

/** The records of a list section. Anything else in it is dropped, and a section that is no list holds none. */
export function recordsIn<T extends object>(section: unknown): readonly T[] {
  return Array.isArray(section)
    ? section.filter((entry): entry is T => typeof entry === 'object' && entry !== null)
    : [];
}

/** The records of a list section that say which symbol they are about. */
export function symbolsIn(section: unknown): readonly SymbolIdentity[] {
  return recordsIn(section).filter(isSymbol);
}

export function isSymbol(record: object): record is SymbolIdentity {
  const { exchangeCode, symbolCode }: Partial<SymbolIdentity> = record;
  return typeof exchangeCode === 'string' && typeof symbolCode === 'string';
}
