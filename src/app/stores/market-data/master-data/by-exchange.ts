import { groupBy } from '@app/core/collections/group-by';

interface OfExchange {
  readonly exchangeCode?: string;
}

/** The records of each exchange, in the order in which the exchanges appear. */
export function groupByExchange<Record extends OfExchange>(records: readonly Record[]): Map<string, Record[]> {
  return groupBy(records, ({ exchangeCode = '' }) => exchangeCode);
}

/** The known records, with those of the exchanges that the new ones speak of replaced. */
export function mergeByExchange(known: readonly object[], added: readonly object[]): readonly object[] {
  if (added.length === 0) return added;
  const exchangeOf = ({ exchangeCode }: OfExchange) => exchangeCode;
  const replaced = new Set(added.map(exchangeOf));
  return [...known.filter(record => !replaced.has(exchangeOf(record))), ...added];
}
