import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { KeyPart, generateKey } from '@app/core/formatting/keys';

/** What tells positions apart: holdings, and orders that change them. */
export interface PositionIdentity {
  readonly exchange: string;
  readonly symbol: string;
  readonly holdingType?: HoldingType | string | undefined;
  readonly uniqueStrategyID?: string | undefined;
  readonly accountCategory?: AccountCategory | undefined;
  readonly securityAccountNumber?: string | undefined;
  readonly positionId?: string | undefined;
}

const noStrategy: ReadonlySet<string> = new Set(['', 'NULL', 'NONE']);

/**
 * The key of a position in its portfolio. Plain positions have three parts, by which readers look them up. Positions in
 * bonds are numbered on exchanges that match them (`areNumbered`), and kept apart by account everywhere.
 */
export function holdingKey(position: PositionIdentity, areNumbered: boolean): string {
  const { exchange, symbol, holdingType, accountCategory, positionId } = position;
  const strategyId = position.uniqueStrategyID ?? '';
  const strategy = noStrategy.has(strategyId.toUpperCase()) ? '' : strategyId;
  const account = accountCategory === AccountCategory.FIXED_INCOME ? position.securityAccountNumber : '';
  return joinKnown(exchange, symbol, holdingType, strategy, areNumbered ? positionId : '', account);
}

/** An empty part would keep its place in the key. */
export function joinKnown(...parts: readonly KeyPart[]): string {
  return generateKey(parts.filter(part => part !== '' && part !== undefined && part !== null));
}
