/*
 * Sorts instruments into kinds by their asset class, which decides whether they are traded on a
 * deposit and which fields their holdings show. The other helpers read the loosely typed extra
 * fields of an instrument and check the type of a value before handing it out, so callers get a
 * usable value or a defined fallback.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Instrument, SymbolKey } from '../market/instrument';

export type InstrumentKind =
  'share' | 'option' | 'fund' | 'strategy' | 'bond' | 'crypto' | 'future' | 'cfd' | 'currency' | 'index';

/**
 * Two asset classes share the kind crypto. A class without an entry is taken for a share, so a new
 * one has to be added here to be treated otherwise.
 */
const KINDS: Readonly<Record<number, InstrumentKind>> = {
  [AssetClassTypes.Options]: 'option',
  [AssetClassTypes.Futures]: 'future',
  [AssetClassTypes.MutualFund]: 'fund',
  [AssetClassTypes.FixedIncome]: 'bond',
  [AssetClassTypes.Forex]: 'currency',
  [AssetClassTypes.Index]: 'index',
  [AssetClassTypes.InvestmentStrategy]: 'strategy',
  [AssetClassTypes.Crypto]: 'crypto',
  [AssetClassTypes.TradermadeCrypto]: 'crypto',
  [AssetClassTypes.Cfd]: 'cfd',
};

export function kindOf(instrument: Instrument): InstrumentKind {
  return KINDS[instrument.assetClass] ?? 'share';
}

export interface MarginRates {
  readonly initial: number;
  readonly maintenance: number;
}

/**
 * Kinds without an entry have no rates, which is how callers tell that no deposit applies.
 */
const MARGIN_RATES: Partial<Record<InstrumentKind, MarginRates>> = {
  future: { initial: 0.1, maintenance: 0.05 },
  cfd: { initial: 0.1, maintenance: 0.05 },
  currency: { initial: 0.02, maintenance: 0.01 },
};

/** Set for instruments that are traded on a deposit instead of being paid for. */
export function marginRatesOf(instrument: Instrument): MarginRates | undefined {
  return MARGIN_RATES[kindOf(instrument)];
}

/** The contract's underlying symbol, for options. */
export function underlyingOf(instrument: Instrument | undefined): SymbolKey | undefined {
  // Both parts must be strings; with one missing, or no instrument, there is no underlying.
  const { underlyingExchange, underlingStock } = instrument?.extra ?? {};
  return typeof underlyingExchange === 'string' && typeof underlingStock === 'string'
    ? `${underlyingExchange}~${underlingStock}`
    : undefined;
}

export function textField(instrument: Instrument | undefined, name: string): string | undefined {
  const value = instrument?.extra[name];
  return typeof value === 'string' ? value : undefined;
}

/**
 * A missing field and a stored 0 look the same to the caller.
 */
export function numberField(instrument: Instrument | undefined, name: string): number {
  const value = instrument?.extra[name];
  return typeof value === 'number' ? value : 0;
}
