import { AssetClassTypes } from '@protocol/codes/instruments';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { UNSET_ASSET_CLASS, isKnownText } from '@app/stores/market-data/quotes/unset-values';

const { Forex, TradermadeCrypto } = AssetClassTypes;
const DAY_MINUTES = 24 * 60;
const PAIR_LENGTH = 6;
const CODE_LENGTH = 3;
const FROM_SUNDAY = '7';

type TradingHours = Pick<StockEntity, 'openTime' | 'closeTime' | 'postMarketOpenTime' | 'weekStart'>;

/** The hours and days of trade by the clocks of the exchange, such as "0900-1230:12345"; day 1 is Sunday. */
export function genarateTradeSession(stock: TradingHours, isUSStock: boolean, offsetMin: number): string {
  const { openTime, closeTime, postMarketOpenTime, weekStart } = stock;
  const lastTime = isUSStock && isKnownText(postMarketOpenTime) ? postMarketOpenTime : closeTime;
  const open = isKnownText(openTime) ? moveTime(openTime, offsetMin) : '0000';
  const close = isKnownText(lastTime) ? moveTime(lastTime, offsetMin) : '2359';
  return `${open}-${close}:${weekStart === FROM_SUNDAY ? '12345' : '23456'}`;
}

/** What the prices are in; none where they are no amounts. */
export function setCurrencyCode(
  stock: Pick<StockEntity, 'assetClass' | 'gmsDisplayCode' | 'symbolCode' | 'displayCurrency'>,
): string | undefined {
  const { assetClass, gmsDisplayCode, symbolCode, displayCurrency } = stock;
  if (assetClass === Number(Forex) || assetClass === UNSET_ASSET_CLASS) {
    return gmsDisplayCode.length === PAIR_LENGTH ? gmsDisplayCode.slice(-CODE_LENGTH) : undefined;
  }
  if (assetClass === Number(TradermadeCrypto)) {
    return symbolCode.includes('/') ? symbolCode.slice(symbolCode.lastIndexOf('/') + 1) : undefined;
  }
  return displayCurrency;
}

/** The smallest step of the price, where the last one lies. */
export function priceStep({ tickSegmentForSymbol: band, decimalPlaces }: StockEntity): string {
  return formatPriceValue(band?.tickValue ?? 10 ** -decimalPlaces, decimalPlaces);
}

/** What one unit gains when its price rises by 1: a contract stands for many shares. */
export function pointValue({ assetClass, lotSize }: Pick<StockEntity, 'assetClass' | 'lotSize'>): number {
  return assetClass === Number(Forex) ? 1 : Math.max(lotSize, 1);
}

/** "HHmm" in UTC as it reads elsewhere. */
function moveTime(time: string, offsetMin: number): string {
  const minutes = Number(time.slice(0, 2)) * 60 + Number(time.slice(2, 4)) + offsetMin;
  const moved = ((minutes % DAY_MINUTES) + DAY_MINUTES) % DAY_MINUTES;
  return [Math.floor(moved / 60), moved % 60].map(part => String(part).padStart(2, '0')).join('');
}
