/** Exchange and symbol joined by "~". */
export type SymbolKeyText = string;

export interface ChosenSymbol {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly level1Type?: number;
  /** Of products of the investment store, as far as they are known. */
  readonly level2Type?: number;
  readonly decimalPlaces?: number;
  readonly riskClass?: number;
}
