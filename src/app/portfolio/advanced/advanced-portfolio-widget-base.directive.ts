import { Directive, computed, inject } from '@angular/core';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { isAll } from '@app/stores/trading/accounts/valuation';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';

/** The base of the widgets of the portfolio analysis: they follow the header of its page. */
@Directive()
export abstract class AdvancedPortfolioWidgetBaseDirective extends BaseWidgetComponent {
  protected readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly header = portfolioHeader();

  /** Or "ALL". */
  protected readonly selectedCashAcc = computed(() => this.header()?.cashAccount ?? AllOption.All);
  /** Where a row is found again: only those of all accounts add up what several portfolios hold. */
  protected readonly portfolio = computed(() => (isAll(this.selectedCashAcc()) ? AllOption.All : undefined));
  protected readonly selectedCurrency = computed(
    () => this.header()?.newCurrency ?? this.preferencesService.getPrefAsString(Preferences.PortfolioDefaultCurrency),
  );
  /** Where a list shows symbols, each amount has the decimals of its own one. */
  protected readonly hasOwnDecimals = computed(() => this.header()?.decimalPlaces === PortfolioDecimalOption.Symbol);
  /** Of amounts. */
  protected readonly decimals = computed(() => this.decimalsOf(this.selectedCurrency()));

  protected decimalsOf(currency: string): number {
    const choice = this.header()?.decimalPlaces ?? PortfolioDecimalOption.Currency;
    return this.priceHelperService.getAmountDecimals(choice, currency);
  }
}
