import type { PriceRequest } from '@protocol/price/request';
import { compareValues, Condition, ExpressionError, parseExpression } from '../../content/screener/expression';
import { failure, pageOf, Sections, textsOf } from './meta-handler';

const USUAL_ROWS = 20;
const ASCENDING = '1';

/** What a screener chooses from and how it reads it. */
export interface Screening<T> {
  readonly candidates: () => readonly T[];
  readonly isField: (name: string) => boolean;
  readonly read: (candidate: T, field: string) => unknown;
  /** Section of the answer. */
  readonly section: string;
}

/** Candidates that pass the rules in `FNC`, sorted by `SCL`, as rows of the columns in `OUT`. */
export function screen<T>(request: PriceRequest, { candidates, isField, read, section }: Screening<T>): Sections {
  const condition = readCondition(request.APM?.['FNC']);
  if (condition instanceof ExpressionError) return failure(condition.message);
  const found = candidates().filter(candidate => condition(field => read(candidate, field)));
  const columns = textsOf(request.APM?.['OUT']).filter(isField);
  const column = request.APM?.['SCL'];
  const sorted =
    typeof column === 'string' && isField(column) ? sortBy(found, each => read(each, column), request) : found;
  const toRow = (candidate: T): object => Object.fromEntries(columns.map(name => [name, read(candidate, name)]));
  return pageOf(section, sorted, request, USUAL_ROWS, toRow);
}

/** Rules as a request sends them; without any, everything passes. */
export function readCondition(text: unknown): Condition | ExpressionError {
  try {
    return parseExpression(typeof text === 'string' ? text : '');
  } catch (error) {
    if (error instanceof ExpressionError) return error;
    throw error;
  }
}

/** Candidates without a value in the sort column come last in either direction. */
function sortBy<T>(candidates: readonly T[], read: (candidate: T) => unknown, request: PriceRequest): readonly T[] {
  const direction = String(request.APM?.['ORD']) === ASCENDING ? 1 : -1;
  return candidates
    .map(candidate => ({ candidate, value: read(candidate) }))
    .sort((one, other) => {
      if (one.value === undefined || other.value === undefined)
        return Number(one.value === undefined) - Number(other.value === undefined);
      return (compareValues(one.value, other.value) ?? 0) * direction;
    })
    .map(({ candidate }) => candidate);
}
