/** Exchange and symbol joined by "~", as in `NSDQ~ACME`. */
export type SymbolKey = string;

/**
 * A symbol as the reference data describes it. The names are those of the `SYMS` records on the wire; what only the
 * market model needs stands in `MarketModel`.
 */
export interface Instrument {
  readonly key: SymbolKey;
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly dispCode: string;
  readonly shortDesc: { readonly EN: string; readonly AR: string };
  readonly longDesc: { readonly EN: string; readonly AR: string };
  readonly assetClass: number;
  readonly instrumentType: number;
  readonly tcl1: number;
  readonly tcl2: number;
  readonly tcl3: number;
  readonly marketID: string;
  /** Currency of the price: KWF where a share is quoted in fils. */
  readonly currency: string;
  /** Currency of amounts: KWD for that share. */
  readonly settlementCurrency: string;
  /** Units of `currency` in one of `settlementCurrency`: 1000 for fils. */
  readonly priceFactor: number;
  /** What one unit of quantity stands for: 1 share, 100 for an option contract, 0.01 for a bond. */
  readonly multiplier: number;
  readonly country: string;
  readonly sectorCode: string;
  readonly isin: string;
  readonly decimalPlaces: number;
  readonly equityMinQty: number;
  /** It has ended, and stands in no list any more. A trading halt is told by the quote. */
  readonly isSuspended: boolean;
  readonly isSharia: boolean;
  readonly symbolFlag: number;
  /** Everything else that the reference data sends for this symbol (option fields, logos, times). */
  readonly extra: Readonly<Record<string, unknown>>;
}
