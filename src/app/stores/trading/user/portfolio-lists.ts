import { AccountCategory } from '@protocol/codes/accounts';
import { PortfolioRecord } from '@protocol/trade/records';

/** An entry of a select box. */
export interface AccountItem {
  /** The number of the account. */
  readonly value: string;
  readonly viewValue: string;
  readonly accountCategory?: AccountCategory;
  readonly accountCategoryDescription?: string;
  readonly securityAccountNumber: string;
  readonly currency: string;
}

/** The customer's portfolios as the screens look for them. */
export interface PortfolioLists {
  readonly portfolioMap: ReadonlyMap<string, PortfolioRecord>;
  /**
   * By the number of their cash account, in the order in which the back end names them. Accounts in several currencies may
   * have one number: reports know them by it alone, and tell them together.
   */
  readonly cashAccountMap: ReadonlyMap<string, readonly PortfolioRecord[]>;
  readonly portfolioItems: readonly AccountItem[];
  readonly cashAccountItems: readonly AccountItem[];
}

export function arrangePortfolios(portfolios: readonly PortfolioRecord[]): PortfolioLists {
  const cashAccountMap = groupByCashAccount(portfolios);
  return {
    portfolioMap: new Map(portfolios.map(portfolio => [portfolio.securityAccountNumber, portfolio])),
    cashAccountMap,
    portfolioItems: portfolios.map(portfolioItem),
    cashAccountItems: [...cashAccountMap].flatMap(([number, [first]]) => (first ? cashAccountItem(number, first) : [])),
  };
}

function groupByCashAccount(portfolios: readonly PortfolioRecord[]): ReadonlyMap<string, readonly PortfolioRecord[]> {
  const groups = new Map<string, PortfolioRecord[]>();
  for (const portfolio of portfolios) {
    const { cashAccountNumber } = portfolio;
    if (!cashAccountNumber) continue;
    const group = groups.get(cashAccountNumber);
    if (group) group.push(portfolio);
    else groups.set(cashAccountNumber, [portfolio]);
  }
  return groups;
}

export function portfolioItem(portfolio: PortfolioRecord): AccountItem {
  const { securityAccountNumber, securityAccountName } = portfolio;
  return {
    ...sharedFields(portfolio),
    value: securityAccountNumber,
    viewValue: securityAccountName ?? securityAccountNumber,
  };
}

function cashAccountItem(number: string, portfolio: PortfolioRecord): AccountItem {
  return { ...sharedFields(portfolio), value: number, viewValue: number };
}

function sharedFields(portfolio: PortfolioRecord) {
  const { accountCategory, accountCategoryDescription, securityAccountNumber, cashAccountCurrency } = portfolio;
  return { accountCategory, accountCategoryDescription, securityAccountNumber, currency: cashAccountCurrency ?? '' };
}

/** Codes of the exchanges that these portfolios trade on, each once. */
export function exchangesOf(portfolios: readonly PortfolioRecord[]): readonly string[] {
  const codes = portfolios.flatMap(({ exchanges }) => exchanges?.split(',') ?? []);
  return [...new Set(codes.filter(Boolean))];
}

/** Investments and bonds are held in managed portfolios, which have stores and tickets of their own. */
export function isManaged({ accountCategory }: PortfolioRecord): boolean {
  return accountCategory === AccountCategory.INVESTMENT || accountCategory === AccountCategory.FIXED_INCOME;
}

export function isCategory(category: AccountCategory): (portfolio: PortfolioRecord) => boolean {
  return portfolio => portfolio.accountCategory === category;
}
