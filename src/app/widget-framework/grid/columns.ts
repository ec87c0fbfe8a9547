import { Injector } from '@angular/core';
import { CellClassRules, ColDefField, ITooltipParams, ValueGetterParams } from 'ag-grid-community';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides, isPurchase } from '@protocol/codes/orders';
import { textOf } from '@protocol/json';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { writeDate } from '@app/core/formatting/date-pattern';
import { KeyPart, getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { formatNumberFilter, formatNumberInMillions, isMissing, isZero } from '@app/core/formatting/number-display';
import {
  NO_NUMBER,
  NumberInput,
  formatPriceValue,
  formatQtyValue,
  withPlus,
  withUnit,
  percentText,
} from '@app/core/formatting/number-text';
import { LocalizationService } from '@app/core/localization/localization.service';
import { TranslationKey } from '@app/core/localization/translations';
import { CLOCK } from '@app/core/platform/browser';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { strategyNameIn } from '@app/stores/market-data/price-helper/strategy-names';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { GridValueFormatters } from '../cells/grid-value-formatters';
import * as texts from '@app/widget-framework/texts/cell-texts';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { GridColumn } from './grid-column';

/** What a column says beside its field and its header. It wins over what the kind of column brings. */
export type ColumnOptions<Row> = Omit<GridColumn<Row>, 'field' | 'lanKey'>;

export interface NumberOptions<Row> extends ColumnOptions<Row> {
  /** In place of those of the row's instrument or currency; a group is no row. */
  readonly decimals?: number | ((row: Partial<Row>) => number);
  /** Quotes count from 0: there a 0 is what has not come yet. */
  readonly isUnsetAtZero?: boolean;
  /** A gain or a loss: with its sign, green above zero, red below. */
  readonly isColoured?: boolean;
  /** Names what a price counts, such as fils, where that isn't the currency in which it is paid. */
  readonly hasUnit?: boolean;
}

export interface CodeOptions<Row> extends ColumnOptions<Row> {
  /** In place of the field, where the code follows from more than that. */
  readonly codeOf?: (row: Row) => KeyPart;
}

/** The row comes from where the column is put. */
type Field<Row> = ColDefField<NoInfer<Row>>;
type TextColumn = <Row>(
  field: Field<Row>,
  lanKey: TranslationKey,
  options?: ColumnOptions<NoInfer<Row>>,
) => GridColumn<Row>;
type NumberColumn = <Row>(
  field: Field<Row>,
  lanKey: TranslationKey,
  options?: NumberOptions<NoInfer<Row>>,
) => GridColumn<Row>;

interface TextLook {
  readonly cellAriaRole?: string;
  readonly cellClass?: string;
  readonly tooltipValueGetter?: (cell: Cell) => string;
}

/** The fields that texts read of a row, whichever row it is. */
type Fields = Readonly<Record<string, string | undefined>>;

const TIME = 'HH:mm:ss';
const { defaultDateFormat, defaultDateTimeFormatWithSeconds } = dateTimeFormats;

/** With the decimals of the row's instrument; a price of 0 is none. */
export const price = numberColumn((value, { data }, decimals) => texts.priceText(value, data, decimals));

export const orderedPrice = numberColumn((value, { data }) => texts.orderedPriceText(value, data));

/** With the decimals of the row's currency. */
export const money = numberColumn((value, cell, decimals) =>
  formatPriceValue(value, decimals ?? currencyDecimals(cell)),
);

/** The same with the currency, for lists without room for a column of it. */
export const moneyWithCurrency = numberColumn((value, cell, decimals) =>
  withUnit(formatPriceValue(value, decimals ?? currencyDecimals(cell)), fieldsOf(cell.data)['currency']),
);

/** A whole number; what is very long counts in millions. */
export const count = numberColumn(value => formatNumberFilter(value, 0));

/** What is traded or held, to the last digit: there may be parts of a unit. */
export const quantity = numberColumn(formatQtyValue);

export const millions = numberColumn((value, _, decimals) => formatNumberInMillions(value, decimals));

export const percent = numberColumn(value => percentText(value));

/** Signed and coloured, with the decimals of the row's instrument. */
export const change = numberColumn((value, { data }) => texts.changeText(value, data), texts.changeColours);

export const changeInPercent = numberColumn(
  (value, { data }) => texts.changeInPercentText(value, data),
  texts.changeInPercentColours,
);

/** Empty until it is known. */
export const text = textColumn(({ value }) => knownText(value));

/** A name of an instrument; its code stands in until the reference data has come. Screen readers tell it with the row. */
export const symbol = textColumn(
  ({ value, data, ...cell }) => {
    const name = knownText(value) || (fieldsOf(data)['symbolCode'] ?? '');
    const language = serviceOf(cell, LocalizationService)?.language;
    return language ? strategyNameIn(language, name) : name;
  },
  { cellAriaRole: 'rowheader', cellClass: 'strong sym' },
);

/** A day, in whichever form the row has it. */
export const date = textColumn(cell => GridValueFormatters.dateCellFormatter(cell));

/** A time of the trading day on the clocks of the row's exchange. */
export const time = textColumn(({ value, data, ...cell }) => {
  const { exchangeCode = '' } = fieldsOf(data);
  return serviceOf(cell, PriceHelperService)?.formatTimeByExchange(textOf(value), exchangeCode) ?? '';
});

/** By the clock of the page: the time of today, or the day; the tooltip has both. */
export const dateTime = textColumn(
  cell => {
    if (isMissing(cell.value)) return NO_NUMBER;
    const now = writeDate(serviceOf(cell, CLOCK)?.now() ?? 0, 'YYYYMMDDHHmmss');
    const day = pageTime(cell, defaultDateFormat);
    return day === pageTime({ ...cell, value: now }, defaultDateFormat) ? pageTime(cell, TIME) : day;
  },
  { cellClass: 'sym', tooltipValueGetter: (cell: Cell) => pageTime(cell, defaultDateTimeFormatWithSeconds) },
);

/**
 * The text of a code, whose translation key begins like this; the first prefix that has a text holds. It is the value
 * of the cell too, so that columns are sorted by what the user reads.
 */
export function code<Row>(
  field: Field<Row>,
  textPrefix: string | readonly string[],
  lanKey: TranslationKey,
  { codeOf, ...options }: CodeOptions<NoInfer<Row>> = {},
): GridColumn<Row> {
  const prefixes = [textPrefix].flat();
  const read = (row: Row | undefined) => (codeOf && row ? codeOf(row) : fieldsOf(row)[String(field)]);
  return {
    field,
    lanKey,
    valueGetter: (cell: ValueGetterParams<Row>) => codeText(cell, read(cell.data), prefixes),
    ...options,
  };
}

/** Whether something is bought or sold; funds and strategies are subscribed, topped up and redeemed. */
export function side<Row>(
  field: Field<Row>,
  lanKey: TranslationKey = 'SIDE',
  options?: ColumnOptions<NoInfer<Row>>,
): GridColumn<Row> {
  const sideOf = ({ data }: Cell) => fieldsOf(data)[String(field)] as OrderSides | 'BUY' | 'SELL' | undefined;
  const isBuying = (cell: Cell) => {
    const side = sideOf(cell);
    return side === 'BUY' || (side !== 'SELL' && isPurchase(side));
  };
  return code(field, [LocalizationKeyPrefix.OrderSide, ''], lanKey, {
    valueGetter: (cell: ValueGetterParams<Row>) => sideText(cell, String(field)),
    cellClassRules: { 'green-text': isBuying, 'red-text': cell => !!sideOf(cell) && !isBuying(cell) },
    ...options,
  });
}

/** The same where there is little room; the tooltip has the whole text. */
export function shortSide<Row>(
  field: Field<Row>,
  lanKey?: TranslationKey,
  options?: ColumnOptions<NoInfer<Row>>,
): GridColumn<Row> {
  return side(field, lanKey, {
    valueGetter: (cell: ValueGetterParams<Row>) => sideText(cell, String(field), true),
    tooltipValueGetter: (cell: ITooltipParams<Row>) => {
      const text = sideText(cell, String(field));
      return text === cell.value ? undefined : text;
    },
    ...options,
  });
}

/** What a cell of the column shows, and its classes, for screens without a grid. */
export function readCell<Row extends object>(
  { field, valueGetter, valueFormatter, cellClassRules }: GridColumn<Row>,
  data: Row,
  injector: Injector,
): { readonly text: string; readonly classes: string } {
  const context = { baseGridComponent: { injector } };
  const ask = <T>(member: unknown, value?: unknown) =>
    typeof member === 'function' ? (member as (cell: Cell) => T)({ data, value, context }) : undefined;
  // As in a grid: a getter that gives nothing says that the row has no such value, whatever its field holds.
  const value = valueGetter ? ask(valueGetter) : (data as Readonly<Record<string, unknown>>)[String(field)];
  const rules = Object.entries(cellClassRules ?? {});
  return {
    text: ask<string>(valueFormatter, value) ?? textOf(value),
    classes: rules.flatMap(([name, rule]) => (ask(rule, value) ? name : [])).join(' '),
  };
}

/** The columns as names and values, without those that the row has nothing for. */
export function readFacts<Row extends object>(columns: readonly GridColumn<Row>[], data: Row, injector: Injector) {
  const { language } = injector.get(LocalizationService);
  return columns
    .map(column => ({ name: language[column.lanKey ?? ''], ...readCell(column, data, injector) }))
    .filter(({ text }) => !isMissing(text) && text !== texts.NO_DATE);
}

function numberColumn(
  write: (value: NumberInput, cell: Cell, decimals: number | undefined) => string,
  colours?: CellClassRules,
): NumberColumn {
  return (field, lanKey, { decimals: described, isUnsetAtZero, isColoured, hasUnit, ...options } = {}) => {
    const valueFormatter = (cell: Cell) => {
      const value = cell.value as NumberInput;
      const decimals = typeof described === 'function' ? described(cell.data ?? {}) : described;
      const text = isUnsetAtZero && isZero(value) ? NO_NUMBER : write(value, cell, decimals);
      const shown = isColoured ? withPlus(text) : text;
      return hasUnit ? withUnit(shown, unitOf(cell)) : shown;
    };
    const cellClassRules = isColoured ? texts.signColours(valueFormatter) : colours;
    return { field, lanKey, headerClass: 'num', cellClass: 'num', cellClassRules, valueFormatter, ...options };
  };
}

function textColumn(write: (cell: Cell) => string, look?: TextLook): TextColumn {
  return (field, lanKey, options) => ({ field, lanKey, valueFormatter: write, ...look, ...options });
}

function fieldsOf(data: unknown): Fields {
  return (data ?? {}) as Fields;
}

function knownText(value: unknown): string {
  const known = textOf(value);
  return isKnownText(known) ? known : '';
}

function codeText(cell: Cell, value: KeyPart, prefixes: readonly string[]): string {
  const language = serviceOf(cell, LocalizationService)?.language;
  const suffix = getLocalizationKeySuffix(value);
  return prefixes.map(prefix => language?.[prefix + suffix]).find(Boolean) ?? NO_NUMBER;
}

function sideText(cell: Cell, field: string, isShort = false): string {
  const { investmentRequestType, [field]: side } = fieldsOf(cell.data);
  const { stockEntity } = (cell.data ?? {}) as { readonly stockEntity?: { readonly assetClass?: number } | null };
  const isOption = stockEntity?.assetClass === Number(AssetClassTypes.Options);
  const ofOption = isOption && serviceOf(cell, LocalizationService)?.language[`OPT_ORD_SIDE_${String(side)}`];
  if (ofOption) return ofOption;
  return investmentRequestType
    ? codeText(cell, investmentRequestType, [LocalizationKeyPrefix.InvestmentRequestType])
    : codeText(cell, side, [
        ...(isShort ? [LocalizationKeyPrefix.ShortOrderSide] : []),
        LocalizationKeyPrefix.OrderSide,
        '',
      ]);
}

function unitOf(cell: Cell): string {
  const { stockEntity } = (cell.data ?? {}) as { readonly stockEntity?: { readonly currency?: string } | null };
  return serviceOf(cell, PriceHelperService)?.getPriceUnit({ currency: stockEntity?.currency ?? '' }) ?? '';
}

function currencyDecimals(cell: Cell): number | undefined {
  return serviceOf(cell, PriceHelperService)?.getDecimalPlacesFromCurrency(fieldsOf(cell.data)['currency'] ?? '');
}

function pageTime(cell: Cell, pattern: string): string {
  const times = typeof cell.value === 'string' ? serviceOf(cell, PriceHelperService) : undefined;
  return times?.formatDateByExchange(String(cell.value), pattern, serviceOf(cell, PageClock)?.exchangeCode) ?? '';
}
