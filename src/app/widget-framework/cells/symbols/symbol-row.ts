import { OptionStrategyType } from '@protocol/codes/options';

/** What symbol cells read of a row: a stock entity, or a record with the same names. */
export interface SymbolRow {
  readonly exchangeCode?: string;
  readonly symbolCode?: string;
  readonly country?: string;
  /** Written by the cell that shows the flag. */
  countryCode?: string;
  /** The home exchange of a symbol that is listed on "GLOBAL". */
  readonly baseExchange?: string;
  readonly classification?: number | string;
  readonly assetClass?: number;
  readonly symbolFlag?: number;
  readonly isSuspended?: boolean;
  readonly alerts?: { readonly high52: boolean; readonly low52: boolean };
  readonly symbolCompanyId?: string;
  readonly isOverNightTradeSession?: boolean;
  readonly isDelayed?: boolean;
  readonly tooltipText?: string;
  readonly shortDesc?: string;
  readonly longDesc?: string;
  readonly underlyingExchange?: string;
  readonly underlingStock?: string;
  readonly isOptionStrategy?: boolean;
  readonly keysList?: string;
  readonly optionStrategyType?: OptionStrategyType | string;
  /** The symbol of a position. */
  readonly stockObject?: SymbolRow;
}
