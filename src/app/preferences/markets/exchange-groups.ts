import { groupBy } from '@app/core/collections/group-by';

/** A market that can be searched. */
export interface SearchedExchange {
  readonly code: string;
  readonly name: string;
  readonly groupName: string;
}

export interface ExchangeGroup {
  readonly name: string;
  readonly exchanges: readonly SearchedExchange[];
}

/** Countries by their names, and the markets in each by their codes. */
export function groupExchanges(exchanges: readonly SearchedExchange[]): readonly ExchangeGroup[] {
  const groups = groupBy(exchanges, ({ groupName }) => groupName);
  return [...groups]
    .map(([name, members]) => ({ name, exchanges: members.sort((a, b) => a.code.localeCompare(b.code)) }))
    .sort((a, b) => a.name.localeCompare(b.name));
}

/**
 * What is to be kept when the customer leaves some markets ticked. Null: all, also those that come later; undefined:
 * nothing has changed.
 */
export function exchangesToKeep(
  all: readonly string[],
  ticked: ReadonlySet<string>,
  saved: readonly string[] | undefined,
): readonly string[] | null | undefined {
  const kept = all.filter(code => ticked.has(code));
  if (kept.length === all.length) return saved && null;
  const isSame = kept.length === saved?.length && kept.every(code => saved.includes(code));
  return isSame ? undefined : kept;
}
