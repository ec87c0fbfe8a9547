import { AssetClassTypes } from '@protocol/codes/instruments';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';

/** Only shares have a company behind them. */
export function isShare({ assetClass }: Instrument): boolean {
  return assetClass === Number(AssetClassTypes.Equity);
}

export function sharesOf(market: Market, exchangeCodes: readonly string[]): readonly Instrument[] {
  return exchangeCodes.flatMap(code => market.symbolsOf(code)).filter(isShare);
}
