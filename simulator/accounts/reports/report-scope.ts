import type { TradeRecord } from '../accounts';
import { major, type Minor } from '../money';
import type { AccountsData, CashAccount, SecurityAccount } from '../state';
import type { Valuation } from '../valuation';

const DAY_MS = 86_400_000;

/** Months back from today by the code of a period; the year to date and weeks are counted apart. */
const PERIOD_MONTHS: Readonly<Record<string, number>> = { '1MO': 1, '3MO': 3, '6MO': 6, '1YR': 12, '1Y': 12 };
const DEFAULT_MONTHS = 3;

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
    const currency = request['currency'];
    this.currency = typeof currency === 'string' && currency ? currency : (this.cash[0]?.currency ?? 'USD');
    const today = valuation.today();
    this.end = Math.min(dayOf(request['endDate'] ?? request['toDate']) ?? today, today);
    this.start = dayOf(request['startDate'] ?? request['fromDate']) ?? periodStart(request['period'], today);
  }

  /** The days of the span, each as its midnight in UTC. */
  days(): readonly number[] {
    const count = Math.max(0, Math.floor((this.end - this.start) / DAY_MS) + 1);
    return Array.from({ length: count }, (_, index) => this.start + index * DAY_MS);
  }

  isWithin(time: number): boolean {
    return time >= this.start && time < this.end + DAY_MS;
  }

  has(securityAccount: string): boolean {
    return this.securities.some(({ number }) => number === securityAccount);
  }

  /** An amount in the report's currency, major. */
  amount(minor: Minor, currency: string): number {
    return major(this.valuation.convert(minor, currency, this.currency), this.currency);
  }

  get splits(): AccountsData['splits'] {
    return this.data.splits;
  }

  trades(): AccountsData['trades'] {
    return this.data.trades.filter(trade => this.has(trade.account));
  }
}

function periodStart(period: unknown, today: number): number {
  const date = new Date(today);
  if (period === 'YTD') return Date.UTC(date.getUTCFullYear(), 0, 1);
  if (period === '1W') return today - 7 * DAY_MS;
  const months = typeof period === 'string' ? PERIOD_MONTHS[period] : undefined;
  date.setUTCMonth(date.getUTCMonth() - (months ?? DEFAULT_MONTHS));
  return date.getTime();
}
