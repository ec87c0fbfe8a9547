import { AccountCategory } from '@protocol/codes/accounts';
import type { Outcome, TradeRecord } from './accounts';
import type { Books } from './books';
import { houseCurrencies } from './currencies';
import { done, notFound, refuse } from './outcome';
import type { SecurityAccount } from './state';

const { PORTFOLIO_BUILDER } = AccountCategory;
const forBuiltPortfolios = { name: 'Built portfolios', category: PORTFOLIO_BUILDER, exchanges: ['ROVO'] };

/**
 * One cash account in each currency, with a securities account on it. Who may have portfolios built gets an account for
 * them too, also on the cash account that he has already.
 */
export function openCashAccount(
  books: Books,
  userId: string,
  { currency, hasBuiltPortfolios }: { readonly currency: string; readonly hasBuiltPortfolios: boolean },
): Outcome<TradeRecord> {
  const { cash, securities } = books.data();
  const own = Object.values(cash).filter(account => account.userId === userId);
  const [main] = Object.values(securities).filter(account => account.userId === userId);
  if (own.length === 0 || !main) return notFound();
  const known = own.filter(account => account.currency === currency).map(({ number }) => number);
  const hasOne = Object.values(securities).some(
    ({ cashAccount, category }) => known.includes(cashAccount) && category === Number(PORTFOLIO_BUILDER),
  );
  if (known.length > 0 && (hasOne || !hasBuiltPortfolios))
    return refuse('You already have an account in this currency');
  if (!houseCurrencies.includes(currency)) return refuse('There are no accounts in this currency');
  const [cashAccount = books.nextId('C9')] = known;
  cash[cashAccount] ??= { number: cashAccount, userId, currency, balance: 0, entries: [] };
  const open = (values: Partial<SecurityAccount>): string => {
    const number = books.nextId('S9');
    securities[number] = { ...main, number, cashAccount, ...values };
    return number;
  };
  const numbers = [
    ...(known.length > 0 ? [] : [open({ name: `Main ${currency}` })]),
    ...(hasBuiltPortfolios ? [open(forBuiltPortfolios)] : []),
  ];
  return done({ securityAccountNumber: numbers.at(-1), cashAccountNumber: cashAccount, currency });
}
