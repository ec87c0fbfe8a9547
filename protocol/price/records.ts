import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType } from '@protocol/codes/options';

/** Whom a record of a list is about. */
export interface SymbolIdentity {
  readonly exchangeCode: string;
  readonly symbolCode: string;
}

/** Reference data of a symbol: section `SYMS` and segment `TD`. */
export interface SymbolRecord extends SymbolIdentity {
  readonly dispCode?: string;
  readonly shortDesc?: string;
  readonly longDesc?: string;
  readonly assetClass?: AssetClassTypes;
  readonly instrumentType?: InstrumentTypeCode | number;
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly tclDescription?: string;
  readonly marketID?: string;
  readonly currency?: string;
  readonly displayCurrency?: string;
  readonly country?: string;
  readonly sectorCode?: string;
  readonly isin?: string;
  readonly figi?: string;
  readonly lotSize?: number;
  readonly equityMinQty?: number;
  readonly decimalPlaces?: number;
  readonly symbolFlag?: number;
  readonly isSuspended?: boolean;
  readonly isSharia?: boolean;
  readonly symbolCompanyId?: string;
  /** "HHmm" in UTC, as `closeTime`. */
  readonly openTime?: string;
  readonly closeTime?: string;
  readonly weekStart?: string;
}

/** Reference data of an option contract. */
export interface OptionContractRecord extends SymbolRecord {
  readonly optionType: OptionType;
  readonly strikePrice: number;
  readonly underlyingExchange: string;
  readonly underlingStock: string;
  /** "YYYYMMDD" */
  readonly optionDate: string;
}

/** An expiry of an option chain; `term` is weekly or monthly. */
export interface OptionDateRecord {
  readonly optionDate: string;
  readonly term: 'W' | 'M';
}

/** One strike of an option chain. */
export interface OptionRowRecord extends OptionDateRecord {
  readonly rootSymbol: string;
  readonly strikePrice: number;
  readonly call?: OptionContractRecord;
  readonly put?: OptionContractRecord;
}

/** A trade of the list `TNS`. */
export interface TradeTickRecord extends SymbolIdentity {
  readonly tradeSequence: number;
  /** "HHmmss" in UTC */
  readonly lastTradedTime: string;
  readonly lastTradePrice: number;
  readonly lastQty: number;
  readonly turnOver?: number;
  readonly typeString?: 'BUY' | 'SELL';
  readonly splits?: number;
  readonly decimalPlaces?: number;
  readonly isSnapshotFrame?: boolean;
}

/** A candle of `HIST` or `REMAIN`; `date` in milliseconds since 1970. */
export interface ChartPointRecord {
  readonly date: number;
  readonly openPrice: number;
  readonly highPrice: number;
  readonly lowPrice: number;
  readonly closePrice: number;
  readonly volume?: number;
}

/** A point of a performance line; `date` is a day number. */
export interface DayValueRecord {
  readonly date: number;
  readonly value: number;
}
