import { Injector, ProviderToken } from '@angular/core';
import { CellClassRules } from 'ag-grid-community';
import { UserSettings } from '@app/config/user-settings';
import { toTime } from '@app/core/formatting/date-difference';
import { writeDate } from '@app/core/formatting/date-pattern';
import { conditionalClasses, formatNumberFilter } from '@app/core/formatting/number-display';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isBond } from '@app/stores/market-data/quotes/instrument-kind';
import {
  NO_NUMBER,
  NumberInput,
  PERCENT_DECIMALS,
  formatSigned,
  getNumberOfDecimalPlaces,
  signedPercentText,
  withPercentSign,
} from '@app/core/formatting/number-text';

/** What texts are made of: a cell of a grid, or a value that stands elsewhere. */
export interface Cell {
  readonly value?: unknown;
  readonly data?: unknown;
  readonly context?: { readonly baseGridComponent?: { readonly injector: Injector } };
}

/** What the texts of a row's numbers depend on. */
interface NumberedRow {
  readonly decimalPlaces?: number;
  /** Bonds are priced in per cent of their face value. */
  readonly isInPercent?: boolean;
  /** The symbol of a holding, or of an order. */
  readonly stockObject?: { readonly decimalPlaces?: number } | null;
  readonly stockEntity?: { readonly decimalPlaces?: number; decimalsFor?(price: number): number } | null;
  /** Only quotes have one; without it their change is none yet. */
  readonly updatedLastTradePrice?: number;
}

export const NO_DATE = '-- --';

/** The decimals in which the row's instrument is quoted. */
function decimalsOf(data: unknown): number | undefined {
  const row = data as NumberedRow | undefined;
  return (row?.stockEntity ?? row?.stockObject ?? row)?.decimalPlaces;
}

/** A price of 0 is one that has not come yet. */
export function priceText(value: NumberInput, data: unknown, decimals?: number): string {
  const row = data as NumberedRow | undefined;
  const text = formatNumberFilter(
    value,
    decimals ?? row?.stockEntity?.decimalsFor?.(Number(value)) ?? decimalsOf(data),
    NO_NUMBER,
  );
  return (row?.isInPercent ?? isBondRow(row)) ? withPercentSign(text) : text;
}

function isBondRow(row: NumberedRow | undefined): boolean {
  const stock = row?.stockEntity ?? row?.stockObject ?? row;
  return !!stock && isBond(stock as StockEntity);
}

/** What was ordered is told in full, also a price between two steps, which the exchange refuses. */
export function orderedPriceText(value: NumberInput, data: unknown): string {
  const text = priceText(value, data);
  const decimals = getNumberOfDecimalPlaces(value);
  return decimals > getNumberOfDecimalPlaces(text.replaceAll(',', '')) ? priceText(value, data, decimals) : text;
}

export function changeText(value: NumberInput, data: unknown): string {
  return isQuoted(data) ? formatSigned(value, decimalsOf(data)) : NO_NUMBER;
}

export function changeInPercentText(value: NumberInput, data: unknown): string {
  return isQuoted(data) ? signedPercentText(value) : NO_NUMBER;
}

/** A date of a back end, or one of the page's own: a day by the clock of the device, or milliseconds. */
export function dateText(value: unknown, pattern: string = UserSettings.dateTime.defaultDateFormat): string {
  const isOwn = typeof value === 'number' || value instanceof Date;
  const time = toTime(isOwn ? value : String(value));
  return Number.isNaN(time) ? NO_DATE : writeDate(time, pattern);
}

/** Rises and falls, told by the colour of what is shown: a text, or a number with two decimals. */
export function signColours(shown: (cell: Cell) => NumberInput): CellClassRules {
  return {
    'green-text': cell => conditionalClasses(shown(cell), 'up', '') === 'up',
    'red-text': cell => conditionalClasses(shown(cell), '', 'down') === 'down',
  };
}

export const changeColours = quoteColours(decimalsOf);
export const changeInPercentColours = quoteColours(() => PERCENT_DECIMALS);

/** A service for a text that needs more than its row. */
export function serviceOf<T>({ context }: Cell, token: ProviderToken<T>): T | undefined {
  return context?.baseGridComponent?.injector.get(token);
}

/** A quote that has not moved has a colour of its own. */
function quoteColours(decimals: (data: unknown) => number | undefined): CellClassRules {
  const colourOf = ({ value, data }: Cell) =>
    isQuoted(data) ? conditionalClasses(value as NumberInput, 'up', 'down', 'unchanged', decimals(data)) : '';
  return {
    'green-text': cell => colourOf(cell) === 'up',
    'red-text': cell => colourOf(cell) === 'down',
    'blue-text': cell => colourOf(cell) === 'unchanged',
  };
}

function isQuoted(data: unknown): boolean {
  const { updatedLastTradePrice } = (data ?? {}) as NumberedRow;
  return updatedLastTradePrice !== 0;
}
