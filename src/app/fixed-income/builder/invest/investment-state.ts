export interface Investment {
  readonly isVirtual: boolean;
  /** Into which the portfolio comes. */
  readonly account: string | undefined;
  /** In the currency of the portfolio; unknown until the brokerage has told it. */
  readonly buyingPower: number | undefined;
  readonly minimum: number;
  readonly amount: number;
  readonly areTermsAccepted: boolean;
}

/** "ready", or what keeps it from being ordered. */
export type InvestmentState = 'awaited' | 'belowMinimum' | 'insufficient' | 'noAccount' | 'ready' | 'terms';

export function investmentState(investment: Investment): InvestmentState {
  const { isVirtual, account, buyingPower, minimum, amount, areTermsAccepted } = investment;
  if (isVirtual) return 'ready';
  if (!account) return 'noAccount';
  if (buyingPower === undefined) return 'awaited';
  if (buyingPower < minimum) return 'insufficient';
  if (!(amount >= minimum)) return 'belowMinimum';
  if (buyingPower < amount) return 'insufficient';
  return areTermsAccepted ? 'ready' : 'terms';
}
