/** Exchange and symbol joined by "~". */
export type SymbolKeyText = string;

export interface SymbolRecord {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly level1Type?: number;
}
