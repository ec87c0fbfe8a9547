import { AccountCategory } from '@protocol/codes/accounts';
import { PortfolioRecord } from '@protocol/trade/records';
import { AllOption } from '@app/constants/filters';
import { sumOf, toNumber } from '../money/amounts';
import { isManaged } from '../user/portfolio-lists';
import { AccountSummaryEntity, isSameCashAccount } from './account-summary-entity';
import { HoldingSummaries } from './holding-summaries';
import { HeldBill } from './treasury-savings.service';

/** What the customer owns, by kind, in one currency. */
export interface Valuation {
  readonly cash: number;
  readonly holdings: number;
  /** Managed products, with the interest that bonds have earned. */
  readonly wealth: number;
  /** Lent to the treasury, with the amount invested. */
  readonly savings: number;
  /** Held back for positions traded on a deposit. */
  readonly block: number;
}

/** What valuations are made of. */
export interface ValuationSources {
  readonly summaries: readonly AccountSummaryEntity[];
  readonly portfolios: ReadonlyMap<string, PortfolioRecord>;
  readonly regular: HoldingSummaries;
  readonly managed: HoldingSummaries;
  readonly bills: readonly HeldBill[];
  /** At the back end's buying rate. */
  readonly convert: (amount: number, fromCurrency: string, toCurrency: string) => number;
}

const ALL: string = AllOption.All;

const cashFields = [
  ...(['balance', 'blockAmount', 'unrealizedSales', 'cashForTransfer', 'cashForWithdraw'] as const),
  'optionShortPendBlock',
] as const;
export type CashSums = Readonly<Record<(typeof cashFields)[number], number>>;

/** What the customer may do with money that is still to come. */
interface TransferRights {
  readonly alowPendingSales: number | undefined;
}

/** Sales that are not settled yet count only where the customer may move their proceeds; who owes can move nothing. */
export function movableCash(
  { cashForTransfer, unrealizedSales }: Pick<CashSums, 'cashForTransfer' | 'unrealizedSales'>,
  { alowPendingSales }: TransferRights,
): number {
  const isWhole = !!alowPendingSales || Number.isNaN(cashForTransfer);
  return Math.max(0, isWhole ? cashForTransfer : sumOf([cashForTransfer, -unrealizedSales]));
}

/** Of one portfolio, or of all of them ("ALL"): what one account can't move takes nothing from what another can. */
export function movableCashOf(sources: ValuationSources, portfolio: string, currency: string, rights: TransferRights) {
  const accounts = cashAccountsOf(sources, portfolio);
  return sumIn(sources, accounts, account => movableCash(account, rights), currency);
}

/** Some screens write "All". */
export function isAll(portfolio: string): boolean {
  return portfolio.toUpperCase() === ALL;
}

/** Everything by kind, over the accounts whose portfolios are known. */
export function totalValuation(sources: ValuationSources, currency: string): Valuation {
  const accounts = sources.summaries.flatMap(summary => {
    const portfolio = sources.portfolios.get(summary.securityAccountNumber);
    return portfolio ? [{ summary, portfolio, from: portfolio.cashAccountCurrency ?? summary.currency }] : [];
  });
  const marketValue = (store: HoldingSummaries, { portfolio }: (typeof accounts)[number], withoutLeveraged?: boolean) =>
    store.getHoldingSummary(portfolio.securityAccountNumber, currency, withoutLeveraged).MARKET_VAL;
  const managed = accounts.filter(({ portfolio }) => isManaged(portfolio));
  const regular = accounts.filter(({ portfolio }) => !isManaged(portfolio));
  const cash = oneOfEach(accounts, ({ summary }) => summary);
  return {
    cash: sumOf(cash.map(({ summary, from }) => sources.convert(summary.balance, from, currency))),
    holdings: sumOf(regular.map(account => marketValue(sources.regular, account, true))),
    wealth: sumOf(managed.map(({ portfolio }) => managedValue(sources, portfolio.securityAccountNumber, currency))),
    savings: savingsOf(sources, ALL, currency),
    block: sumOf(
      accounts.map(({ summary, portfolio, from }) => sources.convert(blocked(summary, portfolio), from, currency)),
    ),
  };
}

function blocked(summary: AccountSummaryEntity, { accountCategory }: PortfolioRecord): number {
  switch (accountCategory) {
    case AccountCategory.CFD:
      return summary.cfdBlock;
    case AccountCategory.FOREX:
      return summary.forexBlock;
    case AccountCategory.FUTURES:
      return summary.futureBlock;
    default:
      return 0;
  }
}

/** One portfolio, or all of them ("ALL"). */
export function selectedValuation(sources: ValuationSources, portfolio: string, currency: string): Valuation {
  const holdings = () => sources.regular.getHoldingSummary(portfolio, currency, true).MARKET_VAL;
  const savings = savingsOf(sources, portfolio, currency);
  if (isAll(portfolio)) {
    const cash = cashOfAll(sources, currency);
    return { cash, holdings: holdings(), wealth: managedValue(sources, ALL, currency), savings, block: 0 };
  }
  const summary = sources.summaries.find(({ securityAccountNumber }) => securityAccountNumber === portfolio);
  if (!summary) return { cash: 0, holdings: 0, wealth: 0, savings: 0, block: 0 };
  const record = sources.portfolios.get(portfolio);
  const cash = sources.convert(summary.balance, record?.cashAccountCurrency ?? summary.currency, currency);
  return isManaged(record ?? summary)
    ? { cash, holdings: 0, wealth: managedValue(sources, portfolio, currency), savings, block: 0 }
    : { cash, holdings: holdings(), wealth: 0, savings, block: 0 };
}

/** The cash of one portfolio, or of all of them ("ALL"). */
export function cashSums(sources: ValuationSources, portfolio: string, currency: string): CashSums {
  const shown = cashAccountsOf(sources, portfolio);
  const sum = (field: keyof CashSums) => sumIn(sources, shown, summary => summary[field], currency);
  return Object.fromEntries(cashFields.map(field => [field, sum(field)])) as CashSums;
}

export function netWorthOfAll(sources: ValuationSources, currency: string): number {
  return ownedIn(selectedValuation(sources, ALL, currency));
}

/** Cash and everything that is held. What is blocked is part of the cash. */
export function ownedIn({ cash, holdings, wealth, savings }: Omit<Valuation, 'block'>): number {
  return sumOf([cash, holdings, wealth, savings]);
}

/** 0 for an account that has not been summed up yet, whatever is held through it. */
export function netWorthOfCashAccount(
  sources: ValuationSources,
  cash: readonly AccountSummaryEntity[],
  portfolios: readonly PortfolioRecord[],
  currency: string,
): number {
  if (!cash.length) return 0;
  const isSummedUp = ({ securityAccountNumber: number }: PortfolioRecord) =>
    sources.summaries.some(({ securityAccountNumber }) => securityAccountNumber === number);
  const values = portfolios.map(portfolio =>
    isManaged(portfolio) && isSummedUp(portfolio)
      ? managedValue(sources, portfolio.securityAccountNumber, currency)
      : sources.regular.getHoldingSummary(portfolio.securityAccountNumber, currency, true).MARKET_VAL,
  );
  const savings = portfolios.map(({ securityAccountNumber: number }) => savingsOf(sources, number, currency));
  return sumOf([cashOfAll({ ...sources, summaries: cash }, currency), ...values, ...savings]);
}

/**
 * The buying power of the default account, and what the other cash accounts have beyond it: the back end moves cash
 * between them up to the power of the default account.
 */
export function buyingPowerOfAll(
  { summaries, convert }: ValuationSources,
  preferred: AccountSummaryEntity | undefined,
  currency: string,
): number {
  const accounts = oneOfEach(summaries, summary => summary);
  if (!preferred) return sumOf(accounts.map(account => convert(buyingPowerOf(account), account.currency, currency)));
  const power = buyingPowerOf(preferred);
  const others = accounts.filter(account => !isSameCashAccount(account, preferred));
  const surplus = (account: AccountSummaryEntity): number => {
    const covered = convert(power, preferred.currency, account.currency);
    return convert(Math.max(0, account.buyingPower - covered), account.currency, currency);
  };
  return sumOf([convert(power, preferred.currency, currency), ...others.map(surplus)]);
}

/** With his own money; who has bought on credit has none to buy for, rather than less than none. */
export function buyingPowerOf({ buyingPower }: AccountSummaryEntity): number {
  return Math.max(0, buyingPower);
}

function managedValue({ managed }: ValuationSources, portfolio: string, currency: string): number {
  const { MARKET_VAL, ACC_INTEREST = 0 } = managed.getHoldingSummary(portfolio, currency);
  return sumOf([MARKET_VAL, ACC_INTEREST]);
}

/** Of one portfolio, or of all of them ("ALL"). */
export function billsOf({ bills }: ValuationSources, portfolio: string): readonly HeldBill[] {
  return bills.filter(bill => isAll(portfolio) || bill.portfolio === portfolio);
}

function savingsOf(sources: ValuationSources, portfolio: string, currency: string): number {
  return sumOf(
    billsOf(sources, portfolio).map(({ investmentAmount, currency: from = '' }) =>
      sources.convert(toNumber(investmentAmount), from, currency),
    ),
  );
}

/** Portfolios that settle through the same cash account share its balance: it counts once. */
function cashOfAll({ summaries, convert }: ValuationSources, currency: string): number {
  const accounts = oneOfEach(summaries, summary => summary);
  return sumOf(accounts.map(account => convert(account.balance, account.currency, currency)));
}

/** Of one portfolio, or of all of them ("ALL"), each once. */
function cashAccountsOf({ summaries }: ValuationSources, portfolio: string): readonly AccountSummaryEntity[] {
  return isAll(portfolio)
    ? oneOfEach(summaries, summary => summary)
    : summaries.filter(({ securityAccountNumber }) => securityAccountNumber === portfolio);
}

/** Unknown, as not a number, where one of the accounts doesn't tell. */
function sumIn(
  { convert }: ValuationSources,
  accounts: readonly AccountSummaryEntity[],
  amountOf: (account: AccountSummaryEntity) => number,
  currency: string,
): number {
  if (accounts.some(account => Number.isNaN(amountOf(account)))) return NaN;
  return sumOf(accounts.map(account => convert(amountOf(account), account.currency, currency)));
}

/** The first entry of each cash account. */
function oneOfEach<T>(entries: readonly T[], summaryOf: (entry: T) => AccountSummaryEntity): readonly T[] {
  return entries.filter(
    (entry, index) => index === entries.findIndex(other => isSameCashAccount(summaryOf(other), summaryOf(entry))),
  );
}
