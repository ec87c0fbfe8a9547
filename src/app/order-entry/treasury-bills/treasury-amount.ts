import { formatQtyValue } from '@app/core/formatting/number-text';
import { tidyAmount, toNumber } from '@app/stores/trading/money/amounts';
import { TreasuryBillOffer } from '@app/stores/trading/user/treasury-bills';

type Texts = Readonly<Record<'AMOUNT_EMPTY' | 'INV_AMOUNT_MULTIPLY_MSG' | 'TREASURY_MIN_INV_MSG', string>>;

/** Says why an amount can't be invested in the bill; nothing when it can. */
export function findAmountProblem(
  { minAmount, increment }: Pick<TreasuryBillOffer, 'increment' | 'minAmount'>,
  typed: number | undefined,
  currency: string,
  texts: Texts,
): string | undefined {
  const amount = toNumber(typed);
  if (amount < toNumber(minAmount)) {
    return texts.TREASURY_MIN_INV_MSG.replace('|CURRENCY|', currency).replace('|AMOUNT|', formatQtyValue(minAmount));
  }
  if (amount <= 0) return texts.AMOUNT_EMPTY;
  const isWhole = !increment || Number.isInteger(tidyAmount(amount / increment));
  return isWhole ? undefined : texts.INV_AMOUNT_MULTIPLY_MSG.replace('|INCREMENT|', String(increment));
}
