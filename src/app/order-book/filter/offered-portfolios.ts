import { AllOption, ListFilterConstant } from '@app/constants/filters';
import { TradeUserEntity } from '@app/stores/trading/user/trade-user-entity';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';

/** Those of a cash account, or all, with an entry that stands for them together. */
export function offeredPortfolios(
  user: TradeUserEntity,
  cashAccount: string,
  allText: string,
): readonly SelectOption<string>[] {
  const portfolios = user.portfolioDropDownList(false, undefined, true);
  if (cashAccount === String(AllOption.All))
    return [{ value: ListFilterConstant.All, viewValue: allText }, ...portfolios];
  const numbers = new Set(user.getPortfoliosByCashAccount(cashAccount));
  return portfolios.filter(({ value }) => numbers.has(value));
}
