import type { SymbolKey } from '../../market/instrument';
import type { TradeRecord } from '../accounts';
import { houseCurrencies } from '../currencies';
import { major, type Minor } from '../money';
import type { AccountsData, CashAccount, SecurityAccount, TreasuryBill } from '../state';
import { customerDay } from '../times';
import type { Valuation } from '../valuation';
import { periodStart } from './periods';

const DAY_MS = 86_400_000;

/** Start of a day in UTC from "YYYYMMDD" or "YYYY-MM-DD"; nothing for other texts. */
export function dayOf(text: unknown): number | undefined {
  const digits = typeof text === 'string' ? text.replace(/\D/g, '').slice(0, 8) : '';
  const time = Date.parse(`${digits.slice(0, 4)}-${digits.slice(4, 6)}-${digits.slice(6)}`);
  return Number.isNaN(time) ? undefined : time;
}

/** What a report looks at: the customer's accounts, a span of days and the currency of its amounts. */
export class ReportScope {
  readonly cash: readonly CashAccount[];
  readonly securities: readonly SecurityAccount[];
  readonly currency: string;
  readonly start: number;
  readonly end: number;

  constructor(
    userId: string,
    request: TradeRecord,
    private readonly data: AccountsData,
    private readonly valuation: Valuation,
  ) {
    const asked = request['cashAccounts'] ?? request['cashAccountNumber'];
    const numbers = typeof asked === 'string' && !['', 'ALL', '*'].includes(asked) ? asked.split(',') : undefined;
    this.cash = Object.values(data.cash).filter(
      account => account.userId === userId && (!numbers || numbers.includes(account.number)),
    );
    this.securities = Object.values(data.securities).filter(account =>
      this.cash.some(({ number }) => number === account.cashAccount),
    );
    const currency = houseCurrencies.find(code => code === request['currency']);
    this.currency = currency ?? this.cash[0]?.currency ?? 'USD';
    const today = valuation.today();
    this.end = Math.min(dayOf(request['endDate'] ?? request['toDate']) ?? today, today);
    const start = dayOf(request['startDate'] ?? request['fromDate']) ?? periodStart(request['period'], today);
    this.start = Math.max(start, this.firstDay());
  }

  /** The days of the span, each as its midnight in UTC. */
  days(): readonly number[] {
    const count = Math.max(0, Math.floor((this.end - this.start) / DAY_MS) + 1);
    return Array.from({ length: count }, (_, index) => this.start + index * DAY_MS);
  }

  isWithin(time: number): boolean {
    const day = customerDay(time);
    return day >= this.start && day <= this.end;
  }

  has(securityAccount: string): boolean {
    return this.securities.some(({ number }) => number === securityAccount);
  }

  /** An amount in the report's currency at the rate of that time, major and not rounded: sums are, once. */
  amount(minor: Minor, currency: string, time?: number): number {
    return major(minor, currency) * this.valuation.rate(currency, this.currency, time);
  }

  get splits(): AccountsData['splits'] {
    return this.data.splits;
  }

  /** Treasury bills that were held at the end of a day. */
  bills(day: number): readonly TreasuryBill[] {
    return this.data.bills.filter(
      ({ account, boughtAt, repaidAt = Infinity }) =>
        this.has(account) && customerDay(boughtAt) <= day && customerDay(repaidAt) > day,
    );
  }

  /** Treasury bills that had come back by the end of a day. */
  maturedBills(day: number): readonly TreasuryBill[] {
    return this.data.bills.filter(
      ({ account, repaidAt = Infinity }) => this.has(account) && customerDay(repaidAt) <= day,
    );
  }

  /** Bought during the span. */
  newBills(): readonly TreasuryBill[] {
    return this.data.bills.filter(({ account, boughtAt }) => this.has(account) && this.isWithin(boughtAt));
  }

  /** What coupons had given back by the end of a day of the interest that was bought with a bond. */
  returnedInterest(key: SymbolKey, day: number): Minor {
    return this.data.dividends
      .filter(paid => paid.key === key && this.has(paid.account) && Date.parse(paid.paymentDate) <= day)
      .reduce((sum, { interest = 0 }) => sum + interest, 0);
  }

  trades(): AccountsData['trades'] {
    return this.data.trades.filter(trade => this.has(trade.account));
  }

  /** Before the first booking there is nothing to tell. */
  private firstDay(): number {
    const first = Math.min(this.end, ...this.cash.flatMap(({ entries }) => entries[0]?.time ?? []));
    return customerDay(first);
  }
}
