/*
 * Sorts a product into one of four kinds by two type codes; fixed income is tested first, so it
 * wins whatever the second level says.
 */
import { StoreProfileType } from '@protocol/codes/instruments';
import { InvestmentKind } from '@app/constants/investment-store';

const { exchangeTradedFunds, fixedIncome, investmentStrategy } = StoreProfileType;

/** Codes may come as texts. */
export function productKind(product: {
  readonly level1Type: number | string;
  readonly level2Type: number | string;
}): InvestmentKind {
  if (Number(product.level1Type) === Number(fixedIncome)) return InvestmentKind.FIXED_INCOME;
  if (Number(product.level2Type) === Number(exchangeTradedFunds)) return InvestmentKind.ETF;
  if (Number(product.level2Type) === Number(investmentStrategy)) return InvestmentKind.STRATEGY;
  // Reached by every other code, also by text that Number turns into NaN.
  return InvestmentKind.FUNDS;
}
