import { isObject } from '@protocol/json';
import { SymbolPair } from '@protocol/price/symbol-key';

/** The names under which dialog data, addresses and events carry a symbol, the first one found holds. */
const PAIRS = ['exgStock', 'exgSym'] as const;
const KEYS = ['exchangeStock', 'exgSym'] as const;
const ENTITIES = ['symbol', 'obj', 'stockObj', 'symbolData'] as const;
const CODES = [
  ['exchangeCode', 'symbolCode'],
  ['selectedExchangeCode', 'selectedSymbolCode'],
  ['EXG', 'SYM'],
] as const;

/** The symbol that a record names in whichever form; undefined when it names none. */
export function symbolOf(source: unknown): SymbolPair | undefined {
  if (!isObject(source)) return undefined;
  const candidates = [
    ...PAIRS.map(name => source[name]),
    ...KEYS.map(name => (typeof source[name] === 'string' ? source[name].split('~') : undefined)),
    ...CODES.map(names => names.map(name => source[name])),
    ...ENTITIES.map(name => (isObject(source[name]) ? [source[name]['exchangeCode'], source[name]['symbolCode']] : [])),
  ];
  return candidates.find(isPair);
}

function isPair(value: unknown): value is SymbolPair {
  return Array.isArray(value) && value.length === 2 && value.every(code => typeof code === 'string' && code !== '');
}
