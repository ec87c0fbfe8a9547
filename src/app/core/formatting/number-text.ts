import { marketDataDefaults } from '@app/config/market-data-defaults';

/** A number, or a text that holds one. */
export type NumberInput = number | string | null | undefined;

/** Stands where there is no value. */
export const NO_NUMBER = '--';
/** As long as "+", where a number is only shown. */
export const MINUS = '\u2212';

type FractionDigits = Pick<
  Intl.NumberFormatOptions,
  'minimumFractionDigits' | 'maximumFractionDigits' | 'roundingMode'
>;

const { defaultDecimalPlaces } = marketDataDefaults;
const MOST_FRACTION_DIGITS = 20;
const MOST_QUANTITY_DIGITS = 8;
const MOST_RATIO_DIGITS = 4;
export const PERCENT_DECIMALS = 2;

/**
 * Number texts look the same in every language: a minus sign as long as "+", "," between thousands, "." before the
 * fraction, ASCII digits.
 */
function formatterTable(options: (digits: number) => FractionDigits): (digits: number) => Intl.NumberFormat {
  const formatters: Intl.NumberFormat[] = [];
  return digits =>
    (formatters[digits] ??= new Intl.NumberFormat('en-US', { signDisplay: 'negative', ...options(digits) }));
}

/** Exactly so many fraction digits; halves are rounded away from zero. */
const exactly = formatterTable(digits => ({ minimumFractionDigits: digits, maximumFractionDigits: digits }));
/** At most so many, without zeros at the end. */
const atMost = formatterTable(digits => ({ minimumFractionDigits: 0, maximumFractionDigits: digits }));
/** Exactly so many, the rest cut off. */
const cut = formatterTable(digits => ({
  minimumFractionDigits: digits,
  maximumFractionDigits: digits,
  roundingMode: 'trunc',
}));

/** Rounds to exactly so many decimals; a negative count rounds to its magnitude and leaves out zeros at the end. */
export function formatNumber(value: NumberInput, decimals: number, noGrouping = false, trim = false): string {
  const digits = fractionDigits(decimals);
  if (trim && getNumberOfDecimalPlaces(value) > digits) return write(cut(digits), value, noGrouping);
  return (
    writeUnrounded(value, decimals < 0 ? 0 : digits, digits, noGrouping) ??
    write(decimals < 0 ? atMost(digits) : exactly(digits), value, noGrouping)
  );
}

/** The number without separators between thousands, so that it can be read back. */
export function roundNumber(value: NumberInput, decimals: number): string {
  return formatNumber(value, decimals, true);
}

/** Cuts the fraction to so many digits at most, without rounding. */
export function formatNumberTrimDecimals(value: NumberInput, decimals: number): string {
  return write(cut(Math.min(fractionDigits(decimals), getNumberOfDecimalPlaces(value))), value, true);
}

/** How many fraction digits a number has when it is written out. */
export function getNumberOfDecimalPlaces(value: NumberInput): number {
  const text = write(atMost(MOST_FRACTION_DIGITS), value, true);
  const point = text.indexOf('.');
  return point < 0 ? 0 : text.length - point - 1;
}

/** A count that has not arrived, or makes no sense, must not keep a number from being shown. */
function fractionDigits(decimals: number): number {
  const digits = Math.abs(Math.trunc(decimals));
  return digits <= MOST_FRACTION_DIGITS ? digits : defaultDecimalPlaces;
}

/** Most numbers that stream in need no rounding, only zeros and separators: so they take a quarter of the time. */
function writeUnrounded(value: NumberInput, least: number, most: number, noGrouping: boolean): string | undefined {
  if (typeof value !== 'number') return undefined;
  const text = String(Math.abs(value));
  const point = text.indexOf('.');
  const whole = point < 0 ? text : text.slice(0, point);
  const fraction = point < 0 ? '' : text.slice(point + 1);
  if (fraction.length > most || !isDecimal(value)) return undefined;
  const shown = fraction.padEnd(least, '0');
  const sign = value < 0 ? (noGrouping ? '-' : MINUS) : '';
  return `${sign}${noGrouping ? whole : groupThousands(whole)}${shown && '.'}${shown}`;
}

/** Others are written with an exponent, or are no numbers. */
function isDecimal(value: number): boolean {
  const size = Math.abs(value);
  return value === 0 || (size >= 1e-6 && size < 1e21);
}

function groupThousands(whole: string): string {
  let text = whole;
  for (let at = whole.length - 3; at > 0; at -= 3) text = `${text.slice(0, at)},${text.slice(at)}`;
  return text;
}

/** Formatting the decimal text instead of the binary number rounds 1.005 to 1.01, as a reader expects. */
function write(formatter: Intl.NumberFormat, value: NumberInput, noGrouping: boolean): string {
  const decimalText = String(value).trim();
  if (decimalText === '' || !Number.isFinite(Number(decimalText))) return NO_NUMBER;
  const text = formatter.format(decimalText as Intl.StringNumericLiteral);
  return noGrouping ? text.replaceAll(',', '') : text.replace('-', MINUS);
}

/** The number that a text for display shows, with or without a unit behind it. */
export function readNumber(text: string): number {
  return parseFloat(text.replaceAll(',', '').replace(MINUS, '-'));
}

/** Entities count their decimals below zero until these are known; so long numbers have the usual ones. */
export function knownDecimals(decimals: number | undefined): number {
  return decimals !== undefined && decimals >= 0 ? decimals : defaultDecimalPlaces;
}

/** For display, with separators; `roundNumber` gives a text that can be read back. */
export function formatPriceValue(value: NumberInput, decimals: number | undefined): string {
  return formatNumber(value, knownDecimals(decimals));
}

export function formatSigned(value: NumberInput, decimals: number | undefined): string {
  return withPlus(formatPriceValue(value, decimals));
}

/** With "+" before a gain; what rounds to zero is none. */
export function withPlus(text: string): string {
  return /^[\d,.]*[1-9]/.test(text) ? `+${text}` : text;
}

/** Whole numbers have no fraction; parts of a unit show what they have. */
export function formatQtyValue(value: NumberInput): string {
  return formatNumber(value, -MOST_QUANTITY_DIGITS);
}

/** Without the "%" sign. */
export function formatPercentageValue(value: NumberInput): string {
  return formatNumber(value, PERCENT_DECIMALS);
}

/** Such as "2.50%"; the decimals count as in `formatNumber`. */
export function percentText(value: NumberInput, decimals = PERCENT_DECIMALS): string {
  return withPercentSign(formatNumber(value, decimals));
}

/** With "+" before a gain. */
export function signedPercentText(value: NumberInput): string {
  return withPercentSign(formatSigned(value, PERCENT_DECIMALS));
}

export function withPercentSign(text: string): string {
  return text === NO_NUMBER ? text : `${text}%`;
}

/** What a number counts stands behind it, such as its currency; where there is no number, nothing is counted. */
export function withUnit(text: string, unit = ''): string {
  return text === NO_NUMBER ? text : `${text} ${unit}`.trimEnd();
}

const WRITTEN_NUMBER = /^(-?\d+(?:\.(\d+))?) ?(%?)$/;

/** What a back end has written itself: numbers as all others are written, other texts as they are. */
export function rewriteNumber(text: string): string {
  const [, number, fraction = '', unit = ''] = WRITTEN_NUMBER.exec(text) ?? [];
  return number === undefined ? text : formatNumber(number, fraction.length) + unit;
}

/** Factors and ratios of corporate actions. */
export function formatCorporateActionsData(value: NumberInput): string {
  return formatNumber(value, -MOST_RATIO_DIGITS);
}
