/*
 * Shows cash, holdings, buying power and net worth for one account or for all together. Account
 * and currency are signals, and the rows are computed from both through AccountValuesService. A
 * symbol search in the small order ticket narrows the account list to those that trade on its
 * exchange and selects the first of them.
 */
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { PortfolioRecord } from '@protocol/trade/records';
import { AllOption } from '@app/constants/filters';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { formatNumberTrimDecimals } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AccountValuesService } from './account-values.service';
import { heldParts } from './header-accounts';

/**
 * Typed as a plain string, so that the signal which starts with it can take account numbers too.
 */
const ALL: string = AllOption.All;

/** What one account, or all of them together, amount to in a currency of the user's choice. */
@Component({
  selector: 'app-portfolio-selector',
  imports: [FactComponent, FormatNumberFilterPipe, SelectFieldComponent],
  templateUrl: './portfolio-selector.component.html',
  styleUrl: './portfolio-selector.component.scss',
})
export class PortfolioSelectorComponent extends BaseWidgetComponent {
  private readonly accountValues = inject(AccountValuesService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly portfolioList = signal<readonly PortfolioRecord[]>(this.userEntity.portfolioList);
  protected readonly currencies = this.userEntity.currencyOptions;
  /**
   * Starts with the currency of the first account, and empty for a user without accounts.
   */
  protected readonly selectedCurrency = signal(this.userEntity.portfolioList[0]?.cashAccountCurrency ?? '');
  protected readonly selectedSecurityAccountNumber = signal(ALL);

  protected readonly modifiedPortfolioList = computed(() => [
    { value: ALL, viewValue: this.texts.ALL_ACCOUNTS },
    ...this.portfolioList().map(({ securityAccountNumber: value, securityAccountName }) => ({
      value,
      viewValue: securityAccountName ?? value,
    })),
  ]);
  protected readonly decimals = computed(() =>
    this.priceHelperService.getDecimalPlacesFromCurrency(this.selectedCurrency()),
  );
  protected readonly values = computed(() => {
    const { texts } = this;
    const account = this.selectedSecurityAccountNumber();
    const values = this.accountValues.valuesOf(account, this.selectedCurrency());
    return [
      { name: texts.CASH, amount: values.cash },
      ...heldParts(values).map(({ label, amount }) => ({ name: texts[label], amount })),
      {
        name: account === ALL ? texts.BUYING_POWER_OF_ALL : texts.BUYING_POWER,
        // As in the account: never rounded up
        amount: formatNumberTrimDecimals(values.buyingPowerVal, this.decimals()),
      },
      {
        name: account === ALL ? texts.NET_WORTH_OF_ALL : texts.ACCOUNT_NET_WORTH,
        amount: values.isKnown ? values.accountNetWorth : undefined,
      },
    ];
  });

  constructor() {
    super();
    // Must run inside the constructor, because the method calls inject, which needs an injection
    // context.
    this.subscribeForMiniOrderTicketSymbolSearch();
  }

  /** The accounts that trade where the small order ticket looks. */
  private subscribeForMiniOrderTicketSymbolSearch(): void {
    const type = NotificationTypes.MiniOrderTicketSymbolSearch;
    const listening = this.notificationService.listen(
      type,
      symbol => {
        const { exchangeCode } = (symbol ?? {}) as Partial<SymbolReference>;
        // A symbol without an exchange leaves the list and the selection untouched.
        if (!exchangeCode) return;
        const accounts = this.tradeHelperService.getTradeEnabledPortfolioList();
        // The exchanges come as one comma-separated text. Splitting it compares whole codes, where
        // a search in the text would also find a code inside a longer one. Accounts without
        // exchanges drop out.
        const trading = accounts.filter(({ exchanges }) => exchanges?.split(',').includes(exchangeCode));
        this.portfolioList.set(trading);
        // The old selection may be missing from the new list, so it is always replaced; with no
        // matching account it falls back to all.
        this.selectedSecurityAccountNumber.set(trading[0]?.securityAccountNumber ?? ALL);
      },
      true,
    );
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }
}
