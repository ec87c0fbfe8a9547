/** What the customer looks for; times are seconds since 1970. */
export interface SignalsRequest {
  readonly query: {
    readonly klp?: readonly number[];
    readonly chp?: readonly number[];
    readonly direction: readonly number[];
    /** Minutes of a candle. */
    readonly intervals: readonly number[];
    readonly exchanges: readonly string[];
  };
  readonly properties: {
    readonly sortColumn: string;
    readonly sortOrder: number;
    /** Counts from 1. */
    readonly page: number;
    readonly limit: number;
    readonly mode: string;
  };
}

export interface SignalsRecord {
  readonly _id: string;
  readonly symbol: string;
  readonly exchange: string;
  readonly company: string;
  readonly interval: number;
  readonly pattern: string;
  readonly subpattern: string;
  readonly completed: number;
  readonly target: number;
  readonly stoploss: number;
  readonly direction: number;
  readonly age: number;
  readonly probability: number;
  readonly quality: number;
  readonly identified: number;
  readonly 'created-time': number;
  readonly 'updated-time': number;
  readonly 'synced-time': number;
  readonly 'market-price': number;
  readonly return: number;
  readonly risk: number;
}

export interface SignalsAnswer {
  readonly records: readonly SignalsRecord[];
  /** 1 when more pages follow. */
  readonly properties: { readonly more: number };
}
