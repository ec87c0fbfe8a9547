/** Exchange code and symbol code. */
export type SymbolPair = readonly [exchange: string, symbol: string];

/** Names one symbol, as in "GLF~1010". Keys of anything else are plain text, so that none of them passes for a symbol's. */
export type SymbolKey = `${string}~${string}`;

/** Most symbol keys that one request may name. */
export const MAX_SYMBOLS_PER_REQUEST = 100;

/** Codes that stand for "no symbol chosen yet". */
const placeholders: ReadonlySet<string> = new Set(['', 'DEFAULT', 'DEFAULT_DUMMY']);

export function symbolKey(exchange: string, symbol: string): SymbolKey {
  return `${exchange}~${symbol}`;
}

/** Splits a key at its first "~"; undefined when it names no symbol. */
export function readSymbolKey(key: string): SymbolPair | undefined {
  const at = key.indexOf('~');
  const pair: SymbolPair = [key.slice(0, at), key.slice(at + 1)];
  return at > 0 && isRealSymbol(pair) ? pair : undefined;
}

/** The symbols that keys name; keys of anything else are left out. */
export function readSymbolKeys(keys: Iterable<string>): SymbolPair[] {
  return Array.from(keys, readSymbolKey).filter(pair => pair !== undefined);
}

/** The symbol that a record names by its two codes. */
export function symbolPair({ exchangeCode, symbolCode }: Record<'exchangeCode' | 'symbolCode', string>): SymbolPair {
  return [exchangeCode, symbolCode];
}

export function isRealSymbol([exchange, symbol]: SymbolPair): boolean {
  return !placeholders.has(exchange ?? '') && !placeholders.has(symbol ?? '');
}

export function isSameSymbol(one: SymbolPair | undefined, other: SymbolPair | undefined): boolean {
  return one?.[0] === other?.[0] && one?.[1] === other?.[1];
}
