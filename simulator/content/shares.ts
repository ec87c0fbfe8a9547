import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';

/** A week tells enough: whole markets are compared. */
const DAYS_OF_VOLUME = 5;

/** The symbols of examples and first screens: there is always something to read about them. */
export const prominentKeys: readonly SymbolKey[] = ['GLF~1010', 'NSDQ~ACME'];

/** Only shares have a company behind them. */
export function isShare({ assetClass }: Instrument): boolean {
  return assetClass === Number(AssetClassTypes.Equity);
}

export function sharesOf(market: Market, exchangeCodes: readonly string[]): readonly Instrument[] {
  return exchangeCodes.flatMap(code => market.symbolsOf(code)).filter(isShare);
}

/** The shares of which most has been traded lately, the first one most. */
export function busiestShares(market: Market, exchangeCodes: readonly string[], count: number): readonly Instrument[] {
  const volumeOf = ({ key }: Instrument): number =>
    market.newestDays(key, DAYS_OF_VOLUME).reduce((sum, { volume }) => sum + volume, 0);
  return sharesOf(market, exchangeCodes)
    .map(share => ({ share, volume: volumeOf(share) }))
    .sort((one, other) => other.volume - one.volume)
    .slice(0, count)
    .map(({ share }) => share);
}
