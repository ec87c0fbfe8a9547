import { AccountCategory } from '@protocol/codes/accounts';
import { HoldingKind, holdingKind } from '../../market-data/quotes/instrument-kind';
import { HoldingFields } from './holding-fields';

const onDeposit: ReadonlySet<AccountCategory> = new Set([
  AccountCategory.CFD,
  AccountCategory.FOREX,
  AccountCategory.FUTURES,
]);

/** While the reference data don't know the instrument, and after a delisting, the record of the holding tells it. */
export function kindOfHolding(
  { accountCategory, investmentAmount, stockObject }: HoldingFields,
  stock = stockObject,
): HoldingKind {
  if (!stock || stock.isMetaLoaded) return holdingKind(stock);
  if (accountCategory !== undefined && onDeposit.has(accountCategory)) return 'leveraged';
  if (accountCategory === AccountCategory.FIXED_INCOME) return 'bond';
  return investmentAmount > 0 ? 'investment' : 'traded';
}

/** Bought and sold with the whole portfolio alone. */
export function isInBuiltPortfolio({ accountCategory }: Pick<HoldingFields, 'accountCategory'>): boolean {
  return accountCategory === AccountCategory.PORTFOLIO_BUILDER;
}

/** Also the row of a whole covered call, which is that of its shares. */
export function isOptionPosition({ isCoveredCallMaster, optionType }: HoldingFields): boolean {
  return Boolean(optionType) || Boolean(isCoveredCallMaster);
}
