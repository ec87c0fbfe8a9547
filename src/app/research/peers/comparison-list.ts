import { SymbolKey } from '@protocol/price/symbol-key';

/** Line, colour and legend of a symbol go by its key: they stay when another one leaves. */
export interface ComparedSymbol {
  readonly key: SymbolKey;
  /** Place of its colour among those of the theme. */
  readonly colour: number;
}

export const MOST_COMPARED = 10;

export function addSymbol(list: readonly ComparedSymbol[], key: SymbolKey): readonly ComparedSymbol[] {
  if (list.some(symbol => symbol.key === key)) return list;
  const taken = new Set(list.map(({ colour }) => colour));
  const free = Array.from({ length: taken.size + 1 }, (_, colour) => colour).find(colour => !taken.has(colour));
  return [...list, { key, colour: free ?? 0 }];
}

export function compareSymbols(keys: readonly SymbolKey[]): readonly ComparedSymbol[] {
  return keys.slice(0, MOST_COMPARED).reduce(addSymbol, [] as readonly ComparedSymbol[]);
}
