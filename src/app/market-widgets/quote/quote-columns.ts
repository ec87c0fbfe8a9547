import { AssetClassTypes } from '@protocol/codes/instruments';
import { TranslationKey } from '@app/core/localization/translations';

/** One value of a quote: what it is called, where it is read and how it is written. */
export interface QuoteColumn {
  readonly lanKey: TranslationKey;
  /** Field of the entity that is shown. */
  readonly property: string;
  /** Without one the value is shown as it is. */
  readonly formatter?: string;
  readonly formatterParam?: readonly (string | number)[];
  /** The field whose sign colours the value. */
  readonly colorProperty?: string;
  readonly suffix?: string;
  readonly hideSuffixIfZero?: boolean;
  /** Cut to its place, with the whole text as a tooltip. */
  readonly truncate?: boolean;
  readonly truncateLabel?: boolean;
  /** A label for narrow places; the tooltip has the whole name. */
  readonly shortKey?: TranslationKey;
}

type Format = Omit<QuoteColumn, 'lanKey' | 'property'>;

const price: Format = { formatter: 'formatNumberFilter', formatterParam: ['decimalPlaces', '--'] };
const count: Format = { formatter: 'formatNumberFilter', formatterParam: [0, '--'] };
const millions: Format = { formatter: 'formatNumberInMillions', formatterParam: [2, '--'] };
const rate: Format = { formatter: 'formatNumberFilter', formatterParam: [2, '--'] };
const percent: Format = { ...rate, suffix: '%', hideSuffixIfZero: true };

function column(lanKey: TranslationKey, property: string, format: Format = {}): QuoteColumn {
  return { lanKey, property, truncateLabel: true, ...format };
}

const day = [
  column('OPEN', 'openPrice', price),
  column('PREV_CLOSE', 'previousClosePrice', price),
  column('HIGH', 'highPrice', price),
  column('LOW', 'lowPrice', price),
];
const average = column('VWAP', 'vwap', price);
const trades = column('TRADES', 'trades', count);
const volume = column('VOLUME', 'volume', millions);
const turnover = column('TURNOVER', 'turnover', millions);
const lotSize = column('LOT_SIZE', 'lotSize', count);

const share = [
  ...day,
  average,
  trades,
  volume,
  turnover,
  column('MIN', 'min', price),
  column('MAX', 'max', price),
  column('AVG_VOL_30D', 'avgVolume30D', { ...millions, shortKey: 'AVG_VOL' }),
  column('DIV_YIELD', 'dividendYield', percent),
];
const index = [...day, trades, volume, turnover];
const coin = [...day, average, volume];
const future = [
  ...day,
  column('VOLUME', 'volume', count),
  column('OPEN_INTEREST', 'openInterest', count),
  lotSize,
  column('EXPIRY_DATE', 'optionDate', { formatter: 'formatDate' }),
  column('UNDERLYING', 'underlingStock', { truncate: true }),
];
const option = [...future, column('STRIKE_PRICE', 'strikePrice', price)];

const byAssetClass: ReadonlyMap<number, readonly QuoteColumn[]> = new Map([
  [AssetClassTypes.Index, index],
  [AssetClassTypes.Crypto, coin],
  [AssetClassTypes.TradermadeCrypto, coin],
  [AssetClassTypes.Futures, future],
  [AssetClassTypes.Options, option],
]);

export function quoteColumns(assetClass: number): readonly QuoteColumn[] {
  return byAssetClass.get(assetClass) ?? share;
}

/** The terms of contracts for difference and of currencies. */
export const contractColumns: readonly QuoteColumn[] = [
  column('TRADING_HOURS', 'tradingHours', { formatter: 'formatTradingHours' }),
  lotSize,
  column('TICK_SIZE', 'tickSize'),
  column('INITIAL_MARGIN_PERCENT', 'marginRate', percent),
  column('FINANCING_TYPE', 'financingType'),
  column('FINANCING_LONG', 'longFinancing', { ...rate, colorProperty: 'longFinancing' }),
  column('FINANCING_SHORT', 'shortFinancing', { ...rate, colorProperty: 'shortFinancing' }),
];

/** Bonds are quoted in per cent of their face value. */
export const bondColumns: readonly QuoteColumn[] = [
  column('BID', 'bidPercentage', price),
  column('ASK', 'askPercentage', price),
  column('LAST', 'lastPercentage', price),
  column('YTM', 'ytm', percent),
  column('ISIN', 'isin', { truncate: true }),
  column('CURRENCY', 'currency'),
  column('FACE_VALUE', 'faceValue', count),
  column('MIN_INVEST', 'minInvest', count),
];
