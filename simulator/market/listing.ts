import { Instrument, SymbolKey } from './instrument';

export interface OptionTerms {
  readonly underlying: SymbolKey;
  readonly isCall: boolean;
  readonly strike: number;
  /** Moment of expiry, milliseconds since 1970. */
  readonly expiry: number;
  /** Yearly volatility that this expiry is priced with: 0.3 is 30 %. */
  readonly volatility: number;
}

export interface BondTerms {
  /** Per cent of the face value a year; 0 for a zero-coupon bond. */
  readonly couponRate: number;
  readonly couponsPerYear: number;
  readonly maturity: number;
  /** The coupon day on which the issuer may first pay it back early: yields count up to then. */
  readonly callDate?: number;
  /** What buyers ask above the yield curve, in per cent. */
  readonly spread: number;
}

/** Where the price of a symbol comes from. */
export type PriceSource =
  | { readonly kind: 'walk' }
  | { readonly kind: 'follows'; readonly underlying: SymbolKey }
  | { readonly kind: 'index'; readonly members: readonly SymbolKey[] }
  | { readonly kind: 'option'; readonly terms: OptionTerms }
  | { readonly kind: 'bond'; readonly terms: BondTerms }
  /** Priced once a day; nothing is traded. */
  | { readonly kind: 'fund' };

/** What only the market needs to know of a symbol. */
export interface MarketModel {
  readonly source: PriceSource;
  /** Price when the market starts; derived symbols compute theirs. */
  readonly startPrice: number;
  /** Usual move of a day: 0.015 is 1.5 %. */
  readonly volatility: number;
  readonly dailyVolume: number;
  readonly dailyTrades: number;
  /** Part of its price that a fund pays out in a year; companies decide for themselves. */
  readonly payout?: number;
}

export interface Listing {
  readonly instrument: Instrument;
  readonly model: MarketModel;
}
