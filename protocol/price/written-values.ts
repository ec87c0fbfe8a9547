import { readFlag } from '../json';
import { PriceFieldDataType, PriceResponseTags } from './fields';

/** What is compared or counted with in the definition of a symbol. */
export const SYMBOL_NUMBERS: readonly string[] = [
  ...['assetClass', 'instrumentType', 'tcl1', 'tcl2', 'tcl3', 'optionType'],
  ...['lotSize', 'decimalPlaces', 'strikePrice'],
];
/** Of quotes, peers and both screeners: fractions on the wire, in per cent for everybody who reads them. */
const DIVIDEND_YIELDS = ['dividendYield', 'DY', 'averageDY', 'dyQ1', 'dyQ2', '_devYield', '_divYield'];
const TIMES = ['lastTradedTime', 'marketTime'];
/** Whoever looks a symbol up has its code as a text, and days are compared and cut like texts. */
const TEXTS = [
  ...['dispCode', 'displaySymbol', '_symbol', 'underlingStock', 'isMainIndex'],
  ...['optionDate', 'startDate', 'endDate'],
];
/** Of time zones, of the bands in which prices move, and of what the screener finds. */
const NUMBERS = ['offsetMin', 'adjustOffsetMin', 'timeZoneOffset', 'minPrice', 'maxPrice', 'tickValue', '_decimals'];
const FLAGS = ['isSharia', 'isCFD', 'isVirtualExg', 'drawChart'];

const { string, number, boolean } = PriceFieldDataType;
const TIME_LENGTH = 'HHmmss'.length;
const RELIABLE_DIGITS = 12;

type Written = string | number;
type Reader = (value: Written) => Written | boolean;

const readers: ReadonlyMap<string, Reader> = new Map<string, Reader>([
  ...[...fieldsOf(number), ...SYMBOL_NUMBERS, ...NUMBERS].map(name => [name, numberOf] as const),
  ...[...fieldsOf(boolean), ...FLAGS].map(name => [name, flagOf] as const),
  ...[...fieldsOf(string), ...TEXTS].map(name => [name, String] as const),
  ...DIVIDEND_YIELDS.map(name => [name, yieldOf] as const),
  ...TIMES.map(name => [name, timeOf] as const),
]);

/** Back ends write codes as numbers or texts, and times of day also as numbers, which have no zeros in front. */
export function readWritten(name: string, value: Written): Written | boolean {
  return value === '' ? value : (readers.get(name)?.(value) ?? value);
}

/** Records of JSON have the fields of live data too, and their values are of the same kinds. */
function fieldsOf(kind: PriceFieldDataType): readonly string[] {
  return Object.values(PriceResponseTags).flatMap(({ name, type }) => (type === kind ? [name] : []));
}

/** 0.0342 is 3.42, without the last digits that a product of binary fractions leaves. */
export function percentOf(fraction: number): number {
  return Number((fraction * 100).toPrecision(RELIABLE_DIGITS));
}

/** "0" would count as true: nobody could buy a share that "is" suspended. */
function flagOf(value: Written): boolean {
  return readFlag(value) ?? false;
}

function numberOf(value: Written): Written {
  return Number.isFinite(Number(value)) ? Number(value) : value;
}

/** Symbols that pay nothing have the text "-". */
function yieldOf(value: Written): Written {
  const fraction = numberOf(value);
  return typeof fraction === 'number' ? percentOf(fraction) : fraction;
}

function timeOf(value: Written): string {
  return String(value).padStart(TIME_LENGTH, '0');
}
