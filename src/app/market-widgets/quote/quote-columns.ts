/*
 * Describes which values are listed for each kind of instrument and how they are formatted. Column
 * definitions are built once and combined into lists, from which quoteColumns picks by asset
 * class; contracts and bonds have lists of their own. As definitions are shared between lists, a
 * variation for one list is made on a spread copy, never on the shared object.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { TranslationKey } from '@app/core/localization/translations';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { yieldName } from '@app/stores/market-data/profiles/yield-name';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { count, date, millions, percent, price, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';

/** One value of a quote, described as a column of a table. */
export interface QuoteColumn extends GridColumn {
  /** Cut to its place, with the whole text as a tooltip. */
  readonly truncate?: boolean;
  /** A label for narrow places; the tooltip has the whole name. */
  readonly shortKey?: TranslationKey;
}

const WHOLE_DAY = '0000-2400';
/**
 * Named like the option, so that it can be passed in short as { isUnsetAtZero }.
 */
const isUnsetAtZero = true;

/**
 * Every list that quoteColumns can return begins with these four.
 */
const day: readonly QuoteColumn[] = [
  price('openPrice', 'OPEN'),
  price('previousClosePrice', 'PREV_CLOSE'),
  price('highPrice', 'HIGH'),
  price('lowPrice', 'LOW'),
];
const average: QuoteColumn = { ...price('vwap', 'VWAP'), shortKey: 'VWAP_SHORT' };
const trades: QuoteColumn = count('trades', 'TRADES', { isUnsetAtZero });
const volume: QuoteColumn = millions('volume', 'VOLUME', { isUnsetAtZero });
const turnover: QuoteColumn = { ...millions('turnover', 'TURNOVER', { isUnsetAtZero }), shortKey: 'TURNOVER_SHORT' };
const lotSize: QuoteColumn = quantity('lotSize', 'LOT_SIZE', { isUnsetAtZero });
const averageVolume: QuoteColumn = millions('avgVolume30D', 'AVG_VOL_30D', { isUnsetAtZero });
const underlying: QuoteColumn = text('underlingStock', 'UNDERLYING');
const isin: QuoteColumn = text('isin', 'ISIN');

const share: readonly QuoteColumn[] = [
  ...[...day, average, trades, volume, turnover],
  { ...price('min', 'MIN'), shortKey: 'MIN_SHORT' },
  { ...price('max', 'MAX'), shortKey: 'MAX_SHORT' },
  { ...averageVolume, shortKey: 'AVG_VOL' },
  percent('dividendYield', 'DIV_YIELD', { isUnsetAtZero }),
];
/**
 * Has no average price; the spec tells an index from a share by that.
 */
const index = [...day, trades, volume, turnover];
const coin = [...day, average, volume];
/**
 * Volume is a plain count here, not the shared column in millions.
 */
const future: readonly QuoteColumn[] = [
  ...day,
  count('volume', 'VOLUME', { isUnsetAtZero }),
  count('openInterest', 'OPEN_INTEREST', { isUnsetAtZero }),
  lotSize,
  date('optionDate', 'EXPIRY_DATE'),
  { ...underlying, truncate: true },
];
/**
 * Built on the list of futures, so a change there reaches options too.
 */
const option: readonly QuoteColumn[] = [...future, price('strikePrice', 'STRIKE_PRICE')];

/**
 * The keys are numbers and a Map compares strictly: an asset class given as the string of a number
 * would not be found.
 */
const byAssetClass: ReadonlyMap<number, readonly QuoteColumn[]> = new Map([
  [AssetClassTypes.Index, index],
  [AssetClassTypes.Crypto, coin],
  [AssetClassTypes.TradermadeCrypto, coin],
  [AssetClassTypes.Futures, future],
  [AssetClassTypes.Options, option],
]);

export function quoteColumns(assetClass: number): readonly QuoteColumn[] {
  // Equity has no entry of its own and gets its columns through this fallback, as does any asset
  // class that is not in the map.
  return byAssetClass.get(assetClass) ?? share;
}

/** The terms of contracts for difference and of currencies. */
export const contractColumns: readonly QuoteColumn[] = [
  text('tradingHours', 'TRADING_HOURS', { valueFormatter: hoursText }),
  lotSize,
  text('tickSize', 'TICK_SIZE'),
  percent('marginRate', 'INITIAL_MARGIN_PERCENT', { isUnsetAtZero }),
  text('financingType', 'FINANCING_TYPE'),
  price('longFinancing', 'FINANCING_LONG', { decimals: 2, isColoured: true }),
  price('shortFinancing', 'FINANCING_SHORT', { decimals: 2, isColoured: true }),
];

/** Bonds are quoted in per cent of their face value. */
export const bondColumns = (bond: BondProfileEntity): readonly QuoteColumn[] => [
  price('bidPercentage', 'BID'),
  price('askPercentage', 'ASK'),
  price('lastPercentage', 'LAST'),
  percent('ytm', yieldName(bond), { isUnsetAtZero }),
  { ...isin, truncate: true },
  text('currency', 'CURRENCY'),
  count('faceValue', 'FACE_VALUE', { isUnsetAtZero }),
  count('minInvest', 'MIN_INVEST', { isUnsetAtZero }),
];

/** "HHmm-HHmm" in UTC, on the clocks of the exchange. */
function hoursText(cell: Cell): string {
  // Answered before any conversion: trading round the clock is the same on every clock, so no zone
  // is named.
  if (cell.value === WHOLE_DAY) return '00:00 \u2013 24:00';
  const { exchangeCode = '' } = cell.data as { readonly exchangeCode?: string };
  const times = serviceOf(cell, PriceHelperService);
  // "0700-1500" becomes '0700' and '1500', and with seconds added '070000' and '150000' go to the
  // service. Without the service both ends are empty.
  const ends = String(cell.value)
    .split('-')
    .map(time => times?.formatTimeByExchange(`${time}00`, exchangeCode) ?? '');
  // One end without a time empties the whole text, as half a range would mislead.
  // QuoteFactsComponent puts NO_NUMBER in place of an empty text.
  if (!ends.every(Boolean)) return '';
  // Keeps the first five characters, so '10:00:00' becomes '10:00'.
  const hours = ends.map(time => time.slice(0, 'HH:mm'.length)).join(' \u2013 ');
  // The trim removes the space that is left when no zone is known.
  return `${hours} ${serviceOf(cell, PageClock)?.zoneOf(exchangeCode) ?? ''}`.trim();
}
