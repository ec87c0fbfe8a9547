import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';

/** The symbols of examples and first screens: there is always something to read about them. */
export const prominentKeys: readonly SymbolKey[] = ['GLF~1010', 'NSDQ~ACME'];

/** Only shares have a company behind them. */
export function isShare({ assetClass }: Instrument): boolean {
  return assetClass === Number(AssetClassTypes.Equity);
}

export function sharesOf(market: Market, exchangeCodes: readonly string[]): readonly Instrument[] {
  return exchangeCodes.flatMap(code => market.symbolsOf(code)).filter(isShare);
}
