import { isolate } from '@app/core/formatting/isolate';
import { formatQtyValue, withUnit } from '@app/core/formatting/number-text';
import { tidyAmount, toNumber } from '@app/stores/trading/money/amounts';
import { TreasuryBillOffer, monthsOfTerm } from '@app/stores/trading/user/treasury-bills';

type Bill = Pick<TreasuryBillOffer, 'increment' | 'minAmount'>;
type Texts = Readonly<Record<'AMOUNT_EMPTY' | 'INV_AMOUNT_MULTIPLY_MSG' | 'TREASURY_MIN_INV_MSG', string>>;

const DAY_MS = 86_400_000;
const DAYS_OF_YEAR = 365;

export interface Repayment {
  readonly day: Date;
  readonly amount: number;
}

/** What comes back of an amount that is invested today, and when: the day on which it is carried out may change both a little. */
export function repaymentOf(
  bill: Pick<TreasuryBillOffer, 'annualInterest' | 'maturity'>,
  amount: number,
  today: Date,
): Repayment | undefined {
  const months = monthsOfTerm(bill);
  const rate = toNumber(bill.annualInterest);
  if (!months || !(rate > 0) || !(amount > 0)) return undefined;
  const [year, month] = [today.getFullYear(), today.getMonth() + months];
  const lastDay = new Date(year, month + 1, 0).getDate();
  const day = new Date(year, month, Math.min(today.getDate(), lastDay));
  const days = Math.round((day.getTime() - new Date(year, today.getMonth(), today.getDate()).getTime()) / DAY_MS);
  return { day, amount: tidyAmount(amount * (1 + (rate * days) / (100 * DAYS_OF_YEAR))) };
}

/** Says why an amount can't be invested in the bill; nothing when it can. */
export function findAmountProblem(
  { minAmount, increment }: Bill,
  typed: number | undefined,
  currency: string,
  texts: Texts,
): string | undefined {
  const amount = toNumber(typed);
  if (amount < toNumber(minAmount)) {
    return writeSmallest(texts.TREASURY_MIN_INV_MSG, minAmount, currency);
  }
  if (amount <= 0) return texts.AMOUNT_EMPTY;
  const isWhole = !increment || Number.isInteger(tidyAmount(amount / increment));
  return isWhole ? undefined : texts.INV_AMOUNT_MULTIPLY_MSG.replace('|INCREMENT|', String(increment));
}

/** What amounts the bill takes, if it takes not just any. */
export function amountRule({ minAmount, increment }: Bill, currency: string, text: string): string | undefined {
  if (!minAmount || !increment) return undefined;
  return writeSmallest(text, minAmount, currency).replace('|INCREMENT|', formatQtyValue(increment));
}

function writeSmallest(text: string, amount: Bill['minAmount'], currency: string): string {
  return text.replace('|AMOUNT| |CURRENCY|', isolate(withUnit(formatQtyValue(amount), currency)));
}
