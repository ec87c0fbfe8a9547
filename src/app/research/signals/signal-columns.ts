/*
 * Describes the columns of the signals list, once for wide grids and once for phones. The phone
 * columns spread the shared column objects and override widths, renderers and values, so a change
 * to `symbol`, `pattern`, `lastPrice` or `identified` reaches both lists. The words for a pattern
 * come from `patternWords`, which both lists cut in their own way.
 */
import { ValueGetterParams } from 'ag-grid-community';
import { TimeIntervals } from '@app/config/time-intervals';
import { writeDate } from '@app/core/formatting/date-pattern';
import { LocalizationService } from '@app/core/localization/localization.service';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { Cell, serviceOf } from '@app/widget-framework/texts/cell-texts';
import { changeInPercent, code, dateTime, percent, price } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { SignalRow } from './signal-row';
import { directionOf, patternStateKey, patternTypeKey, signalCodeKey, signalPeriodKey } from './signal-vocabulary';

/**
 * AG Grid may ask about a row whose data has not been loaded, so a missing row has to count as
 * neither side.
 */
const isBullish = ({ data }: { readonly data?: SignalRow }) => !!data && data.direction > 0;
const isBearish = ({ data }: { readonly data?: SignalRow }) => !!data && data.direction < 0;

const symbol: GridColumn<SignalRow> = {
  field: 'symbol',
  lanKey: 'SYMBOL',
  width: 78,
  cellClass: 'strong sym',
  staysInView: true,
  valueGetter: ({ data }) => data && symbolName(data.stockEntity),
};
/**
 * `patternText` and `identifiedTime` are function declarations and thus hoisted; as constants at
 * the end of the file they could not be used here yet.
 */
const pattern: GridColumn<SignalRow> = {
  field: 'pattern',
  lanKey: 'PATTERN',
  width: 180,
  valueGetter: patternText,
  tooltipValueGetter: ({ value }) => value as string,
};
const identified = dateTime<SignalRow>('identified', 'IDENTIFIED', {
  width: 100,
  sort: 'desc',
  valueGetter: identifiedTime,
});
const lastPrice = price<SignalRow>('market-price', 'LAST', { width: 70 });

/** Every column sorts at the service, which knows companies by their English names alone. */
export const signalColumns: readonly GridColumn<SignalRow>[] = [
  symbol,
  {
    field: 'company',
    lanKey: 'COMPANY',
    width: 130,
    sortable: false,
    fitsFrom: 854,
    valueGetter: ({ data }) => companyName(data),
  },
  pattern,
  code('completed', '', 'STATE', { width: 90, fitsFrom: 944, codeOf: patternStateKey }),
  code('direction', '', 'DIRECTION', {
    width: 80,
    codeOf: row => directionOf(row).text,
    cellClassRules: { 'green-text': isBullish, 'red-text': isBearish },
  }),
  code('interval', '', 'INTERVAL', { width: 76, fitsFrom: 1090, codeOf: ({ interval }) => signalPeriodKey(interval) }),
  lastPrice,
  price('target', 'TARGET', { width: 70 }),
  price('stoploss', 'STOP_LOSS', { width: 80, fitsFrom: 724 }),
  changeInPercent('return', 'RETURN', { width: 66 }),
  percent('risk', 'RISK', { width: 60, fitsFrom: 1150 }),
  percent('probability', 'PROBABILITY', { width: 70, fitsFrom: 1014 }),
  identified,
];

/** Two lines each: symbol and company, pattern and its state, price and direction. All three are in view with large texts. */
export const mobileSignalColumns: readonly GridColumn<SignalRow>[] = [
  {
    ...symbol,
    width: 110,
    minWidth: 90,
    flex: 3,
    cellRenderer: 'signalLines',
    // An object instead of a text, as the two-line renderer reads `text` and `description` from
    // it.
    valueGetter: ({ data }) => data && { text: symbolName(data.stockEntity), description: companyName(data) },
  },
  {
    ...pattern,
    width: 130,
    minWidth: 105,
    flex: 4,
    tooltipValueGetter: undefined,
    cellRenderer: 'signalLines',
    // The value is an object here, so the tooltip getter taken over from `pattern`, which expects
    // a text, is set to undefined above.
    valueGetter: cell => {
      // The first word stands alone and the rest share the second line: name, kind and state
      // become the name above and "kind · state" below. The default covers an empty list.
      const [text = '', ...others] = patternWords(cell);
      return cell.data && { text, description: others.join(' · ') };
    },
  },
  { ...lastPrice, width: 90, minWidth: 64, cellRenderer: 'signalPrice' }, // "Bearish" stands below
  { ...identified, hide: true }, // the list is sorted by it
];

export function companyName(row: SignalRow | undefined): string {
  const { shortDesc = '' } = row?.stockEntity ?? {};
  // The name from the stock goes first, then the one sent with the signal, and an empty text if
  // there is neither or no row.
  return isKnownText(shortDesc) ? shortDesc : (row?.company ?? '');
}

function patternText(cell: ValueGetterParams<SignalRow>): string {
  // Name and kind only, since the state has a column of its own in the wide list.
  return patternWords(cell).slice(0, 2).join(' · ');
}

/** The pattern itself, its kind and its state, as far as there are words for them. */
function patternWords(cell: Cell & { readonly data: SignalRow | undefined }): readonly string[] {
  const { data } = cell;
  // The texts are looked up at each call through the cell, because a plain function cannot inject.
  // Without them or without a row there are no words.
  const texts = serviceOf(cell, LocalizationService)?.language;
  if (!data || !texts) return [];
  // "Double Top" is looked up as `DOUBLE_TOP`; a pattern without a text appears under its code.
  const name = texts[signalCodeKey(data.subpattern)] ?? data.subpattern;
  // Kinds and states without a text drop out, so no separator is left dangling. A pattern of the
  // kind `fbp` has no states and gives two words at most.
  return [name, texts[patternTypeKey(data)], texts[patternStateKey(data)]].filter(word => !!word) as string[];
}

function identifiedTime({ data }: ValueGetterParams<SignalRow>): string | undefined {
  // `identified` counts in seconds and is scaled before it is written. With the largest unit first
  // and fixed widths, the order of these texts is the order of time.
  return data && writeDate(data.identified * TimeIntervals.OneSecond, 'YYYYMMDDHHmmss');
}
