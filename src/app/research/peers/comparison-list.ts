import { SymbolKey } from '@protocol/price/symbol-key';

/** Line, colour and legend of a symbol go by its key: they stay when another one leaves. */
export interface ComparedSymbol {
  readonly key: SymbolKey;
  /** Place of its colour among those of the theme. */
  readonly colour: number;
}

/** Those that differ most. */
const COLOURS = [0, 1, 2, 3, 4, 5, 6, 7, 10, 11] as const;

export const MOST_COMPARED = COLOURS.length;

export function addSymbol(list: readonly ComparedSymbol[], key: SymbolKey): readonly ComparedSymbol[] {
  if (list.some(symbol => symbol.key === key)) return list;
  const taken = new Set(list.map(({ colour }) => colour));
  return [...list, { key, colour: COLOURS.find(colour => !taken.has(colour)) ?? 0 }];
}

export function compareSymbols(keys: readonly SymbolKey[]): readonly ComparedSymbol[] {
  return keys.slice(0, MOST_COMPARED).reduce(addSymbol, [] as readonly ComparedSymbol[]);
}
