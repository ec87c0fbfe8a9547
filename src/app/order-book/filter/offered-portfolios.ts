import { Signal, computed, effect, inject, untracked } from '@angular/core';
import { AllOption, ListFilterConstant } from '@app/constants/filters';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';

const ALL_ACCOUNTS: string = AllOption.All;

/** The portfolios by which a list is narrowed: those of the chosen cash account, or all and an entry for all of them. */
export function offeredPortfolios(): Signal<readonly SelectOption<string>[]> {
  const header = portfolioHeader();
  const texts = injectTexts();
  const { userEntity } = inject(TradeUserDataStore);
  return computed(() => {
    const user = userEntity.live();
    const portfolios = user.portfolioDropDownList(false, undefined, true);
    const cashAccount = header()?.cashAccount ?? ALL_ACCOUNTS;
    if (cashAccount === ALL_ACCOUNTS) return [{ value: ListFilterConstant.All, viewValue: texts.ALL }, ...portfolios];
    const numbers = new Set(user.getPortfoliosByCashAccount(cashAccount));
    return portfolios.filter(({ value }) => numbers.has(value));
  });
}

/** With which a list begins. `changed` is called whenever the page around has chosen another cash account. */
export function firstPortfolio(changed: (portfolio: string) => void): Signal<string> {
  const portfolios = offeredPortfolios();
  const first = computed(() => portfolios()[0]?.value ?? ListFilterConstant.All);
  let current = first();
  effect(() => {
    if (first() === current) return;
    current = first();
    untracked(() => {
      changed(current);
    });
  });
  return first;
}
