/*
 * Turns the raw quote figures of a stock row into the text and the colour classes that ag-Grid
 * puts in a cell. Plain figures go straight to the shared number helpers, while changes pass
 * through hasPrice first: without a last trade price they show NO_NUMBER and match no colour.
 * Decimals come from the stock for prices and changes, and are fixed for counts, millions and
 * percentages.
 */
import { CellClassRules, ValueFormatterParams } from 'ag-grid-community';
import { UserSettings } from '@app/config/user-settings';
import { conditionalClasses, formatNumberFilter, formatNumberInMillions } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput, formatNumber } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';

type Cell = ValueFormatterParams<StockEntity, NumberInput>;

const { defaultDecimalPlaces } = UserSettings.marketData;
const MINUS = '\u2212';
const PERCENT_DECIMALS = 2;

/** Quotes count from 0, so a price of 0 is one that has not come yet. */
export function formatPrice({ value, data }: Pick<Cell, 'value' | 'data'>): string {
  return formatNumberFilter(value, decimalsOf(data), NO_NUMBER);
}

export function formatCount({ value }: Cell): string {
  return formatNumberFilter(value, 0, NO_NUMBER);
}

export function formatMillions({ value }: Cell): string {
  return formatNumberInMillions(value, PERCENT_DECIMALS, NO_NUMBER);
}

export function formatChange({ value, data }: Cell): string {
  return hasPrice(data) ? signed(value, decimalsOf(data)) : NO_NUMBER;
}

export function formatChangeInPercent({ value, data }: Cell): string {
  return hasPrice(data) ? `${signed(value, PERCENT_DECIMALS)}%` : NO_NUMBER;
}

export function formatYield({ value }: Cell): string {
  const text = formatNumber(value, PERCENT_DECIMALS);
  // NO_NUMBER is returned bare, without a percent sign after it.
  return text === NO_NUMBER ? text : `${text}%`;
}

/** The code stands in for a name until the reference data has come. */
export function formatSymbol({ value, data }: ValueFormatterParams<StockEntity, string>): string {
  return isKnownText(value ?? '') ? (value ?? '') : (data?.symbolCode ?? '');
}

export function formatText({ value }: ValueFormatterParams<StockEntity, string>): string {
  return isKnownText(value ?? '') ? (value ?? '') : '';
}

export const changeColours: CellClassRules<StockEntity> = {
  'green-text': ({ value, data }) => colourOf(value as NumberInput, data) === 'up',
  'red-text': ({ value, data }) => colourOf(value as NumberInput, data) === 'down',
  'blue-text': ({ value, data }) => colourOf(value as NumberInput, data) === 'unchanged',
};

function colourOf(value: NumberInput, stock: StockEntity | undefined): string {
  // The empty string equals none of the three names, so a stock without a price leaves all the
  // rules above false.
  return hasPrice(stock) ? conditionalClasses(value, 'up', 'down', 'unchanged') : '';
}

function hasPrice(stock: StockEntity | undefined): boolean {
  // A missing stock, a missing price and a price of 0 all give false.
  return !!stock?.updatedLastTradePrice;
}

function signed(value: NumberInput, decimals: number): string {
  const text = formatNumber(value, decimals);
  // The comparison keeps NO_NUMBER whole should it begin with a hyphen itself.
  if (text.startsWith('-') && text !== NO_NUMBER) return MINUS + text.slice(1);
  // The rounded text has a say too: if 0.001 has become 0.00, it holds no digit from 1 to 9 and
  // gets no plus.
  return Number(value) > 0 && /[1-9]/.test(text) ? `+${text}` : text;
}

function decimalsOf(stock: StockEntity | undefined): number {
  // A missing stock or setting becomes -1 and takes the default like other negative numbers; 0 is
  // kept and means no decimals.
  const decimals = stock?.decimalPlaces ?? -1;
  return decimals < 0 ? defaultDecimalPlaces : decimals;
}
