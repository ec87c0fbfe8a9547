import { isObject } from '@protocol/json';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { isAddressSymbol } from '@app/core/navigation/address-symbol';

/** The names under which dialog data, addresses and events carry a symbol, the first one found holds. */
const PAIRS = ['exgStock', 'exgSym'] as const;
const KEYS = ['exchangeStock', 'exgSym', 'symbol'] as const;
const ENTITIES = ['symbol', 'obj', 'stockObj', 'symbolData'] as const;
const CODES = [
  ['exchangeCode', 'symbolCode'],
  ['selectedExchangeCode', 'selectedSymbolCode'],
  ['EXG', 'SYM'],
] as const;

/**
 * The symbol that an address, an event or the data of a dialog names, in whichever form; undefined when it names none.
 * Behind this door a symbol is a `SymbolPair`, or a key of it where text is needed.
 */
export function symbolOf(source: unknown): SymbolPair | undefined {
  if (!isObject(source)) return undefined;
  const candidates = [
    ...PAIRS.map(name => source[name]),
    ...KEYS.map(name => (typeof source[name] === 'string' ? readSymbolKey(source[name]) : undefined)),
    ...CODES.map(names => names.map(name => source[name])),
    ...ENTITIES.map(name => (isObject(source[name]) ? [source[name]['exchangeCode'], source[name]['symbolCode']] : [])),
  ];
  return candidates.find(isPair);
}

/** The same for the parameters of the page's address, where only a symbol of the user's markets counts. */
export function symbolInAddress(parameters: object): SymbolPair | undefined {
  const symbol = symbolOf(parameters);
  return symbol && isAddressSymbol(symbol) ? symbol : undefined;
}

/** The same parameters for another symbol. */
export function nameSymbol(parameters: object, [exchangeCode, symbolCode]: SymbolPair): Record<string, unknown> {
  const names: readonly string[] = [...PAIRS, ...KEYS, ...CODES.flat(), ...ENTITIES];
  const others = Object.entries(parameters).filter(([name]) => !names.includes(name));
  return { ...Object.fromEntries(others), exchangeCode, symbolCode };
}

function isPair(value: unknown): value is SymbolPair {
  return Array.isArray(value) && value.length === 2 && value.every(code => typeof code === 'string' && code !== '');
}
