import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { StockEntity } from '../../market-data/quotes/stock-entity';

/** Which message an order for the instrument becomes; contracts for difference are told by the stock's `isCFD`. */
export type TicketKind = 'equity' | 'option' | 'futures' | 'crypto' | 'spot' | 'forex' | 'fixedIncome';

const kinds: Readonly<Partial<Record<number, TicketKind>>> = {
  [AssetClassTypes.Equity]: 'equity',
  [AssetClassTypes.Warrent]: 'equity',
  [AssetClassTypes.ETF]: 'equity',
  [AssetClassTypes.ReatEstate]: 'equity',
  [AssetClassTypes.Options]: 'option',
  [AssetClassTypes.Futures]: 'futures',
  [AssetClassTypes.Crypto]: 'crypto',
  [AssetClassTypes.TradermadeCrypto]: 'crypto',
  [AssetClassTypes.Forex]: 'forex',
  [AssetClassTypes.FixedIncome]: 'fixedIncome',
};

/** Undefined for what has no ticket among these, such as an index or a fund. */
export function orderKind({
  assetClass,
  instrumentType,
}: Pick<StockEntity, 'assetClass' | 'instrumentType'>): TicketKind | undefined {
  // Metals and currencies that are delivered at once have the asset class of their kind.
  return instrumentType === Number(InstrumentTypeCode.SPOT) ? 'spot' : kinds[assetClass];
}
