/** A form around the search for its symbol, which goes on with its first number once a symbol is found. */
export abstract class SymbolForm {
  abstract onSymbolFound(): void;
}
