import { Limits, RangeRule, exact } from './range-rules';

const DAY_LENGTH = 8;

/** All terms hold; empty ones are left out. */
export function allOf(terms: readonly string[]): string {
  return terms.filter(Boolean).join(' && ');
}

/** One of them holds. */
export function anyOf(terms: readonly string[]): string {
  return terms.length > 1 ? `(${terms.join(' || ')})` : (terms[0] ?? '');
}

export function choiceTerm(column: string, codes: readonly (number | string)[]): string {
  return codes.length ? `(${codes.map(code => `${column} == ${code}`).join(' || ')})` : '';
}

/** A quotation mark would end the text early; no code holds one. */
export function textTerm(column: string, code: string): string {
  return code ? `(${column} == "${code.replaceAll('"', '')}")` : '';
}

/**
 * What is left open limits nothing, also not to the values that the products had a moment ago. The rate leads from USD to
 * the currency of the products.
 */
export function rangeTerm(
  column: string,
  { low, high }: Limits,
  { factor, isAmount }: Pick<RangeRule, 'factor' | 'isAmount'>,
  rate = 1,
): string {
  const write = (limit: number) => writeNumber(exact(limit * factor * (isAmount ? rate : 1)), isAmount ? 2 : 1);
  return between(column, low === undefined ? '' : write(low), high === undefined ? '' : write(high));
}

/** A bond counts also when it may be paid back within these days ("YYYYMMDD"). */
export function maturityTerm(first: string, last: string): string {
  const [low, high] = [first, last].map(day => day && day.slice(0, DAY_LENGTH) + '000000');
  const terms = ['_nextCallDate', '_maturity'].map(column => between(column, low ?? '', high ?? ''));
  return first || last ? anyOf(terms) : '';
}

function between(column: string, low: string, high: string): string {
  const limits = [low && `${column} >= ${low}`, high && `${column} <= ${high}`].filter(Boolean);
  return limits.length ? `(${limits.join(' && ')})` : '';
}

function writeNumber(value: number, decimals: number): string {
  return Number.isInteger(value) ? value.toFixed(decimals) : String(value);
}
