import { numberOf, readFlag } from '../json';

/** What names, describes or dates something is compared, cut and looked up as a text, also where it consists of digits. */
const TEXT =
  /(?:[Cc]ode|[Dd]esc|[Dd]escription|Date|Updated|Settle|[Ee]xchange|[Ss]ymbol|[Nn]ame|[Tt]itle|[Mm]anager|[Ii]ssuer|[Pp]rovider|[Gg]oal|[Cc]urrency|[Ll]ist|[Uu]rl|URL|I[Dd]|^id)$/;
const OTHER_TEXTS = `
  TKN TKN[] section cat source weekStart offered enabled country underlingStock gicsl1 gicsl2 cusip sedol
  securityAccountNumber firm grade side corporateActionType dividendPeriod dateTime latestFactSheet headline fees _gics
  _sector _strategyStyle summary body watchLists[] alertUniverse caption domicile figi header image isin language link
  message notificationBody ratio report scoreStatement values buyIndicatorsLastSession buyIndicatorsPrevSession
  sellIndicatorsLastSession sellIndicatorsPrevSession
`;
const FLAG = /^(?:is|show)[A-Z]/;
const OTHER_FLAGS = ['drawChart', 'availableInPortfolio', 'containsUrl', 'active', 'acknowledged', 'early', 'breakOut'];
/** Of quotes, peers and both screeners: fractions on the wire, in per cent for everybody who reads them. */
const DIVIDEND_YIELDS = ['dividendYield', 'DY', 'averageDY', 'dyQ1', 'dyQ2', '_devYield', '_divYield'];

const RELIABLE_DIGITS = 12;
const MOMENT = 'YYYYMMDDHHmmss';

export type Written = string | number | boolean;
type Reader = (value: Written) => Written;

/** Grows by the names that come; those are few. */
const readers = new Map<string, Reader>([
  ...readBy(codeOf, OTHER_TEXTS.split(/\s+/)),
  ...readBy(flagOf, OTHER_FLAGS),
  ...readBy(value => Number(flagOf(value)), ['default', 'concensusDisplay', '_fractional']),
  ...readBy(value => (flagOf(value) ? '1' : '0'), ['isMainIndex', 'defaultCat']),
  ...readBy(yieldOf, DIVIDEND_YIELDS),
  ...readBy(timeOf('HHmmss'), ['lastTradedTime', 'marketTime']),
  ...readBy(timeOf('HHmm'), ['openTime', 'closeTime', 'postMarketOpenTime']),
  ...readBy(dateOf, ['date']),
]);

/**
 * The one form of a value that may be written as a text, a number or a flag. What is none of the texts and flags above is
 * a number if it reads like one. Undefined for null and an empty text, which say nothing.
 */
export function readWritten(name: string, value: Written | null): Written | undefined {
  if (value === null || value === '') return undefined;
  return (readers.get(name) ?? learn(name))(value);
}

/** 0.0342 is 3.42, without the last digits that a product of binary fractions leaves. */
export function percentOf(fraction: number): number {
  return Number((fraction * 100).toPrecision(RELIABLE_DIGITS));
}

function readBy(reader: Reader, names: readonly string[]): readonly (readonly [string, Reader])[] {
  return names.map(name => [name, reader]);
}

function learn(name: string): Reader {
  const reader = FLAG.test(name) ? flagOf : TEXT.test(name) ? codeOf : numberOf;
  readers.set(name, reader);
  return reader;
}

function codeOf(value: Written): Written {
  return typeof value === 'number' ? String(value) : value;
}

/** "0" would count as true: nobody could buy a share that "is" suspended. */
function flagOf(value: Written): boolean {
  return readFlag(value) ?? false;
}

/** Symbols that pay nothing have the text "-". */
function yieldOf(value: Written): Written {
  const fraction = numberOf(value);
  return typeof fraction === 'number' ? percentOf(fraction) : fraction;
}

/** Numbers have no zeros in front. */
function timeOf({ length }: string): Reader {
  return value => (typeof numberOf(value) === 'number' ? String(value).padStart(length, '0') : value);
}

/** A moment is a text; else days, minutes or milliseconds are counted. */
function dateOf(value: Written): Written {
  return String(value).length === MOMENT.length ? String(value) : numberOf(value);
}
