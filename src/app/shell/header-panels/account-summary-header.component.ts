/*
 * Shows the worth of one account and keeps the list of all that are in use. The list is computed
 * from the user's portfolios and the values of AccountValuesService in the chosen currency; shared
 * cash and the shown account derive from it. The user's choice is kept as an account number, not
 * as an object, because each computation of the list creates new objects.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { CdkConnectedOverlay, CdkOverlayOrigin } from '@angular/cdk/overlay';
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { SliderMode } from '@app/constants/controls';
import { FormatNumberFilterPipe } from '@app/core/formatting/number-pipes';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { RangeSliderComponent } from '@app/widget-framework/range-slider/range-slider.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AccountValuesService } from './account-values.service';
import { HeaderAccount, findSharedCash, firstAccount, headerCurrency, heldParts, isInUse } from './header-accounts';
import { PortfolioSelectorComponent } from './portfolio-selector.component';

const { defaultTradingRules, systemMeta } = UserSettings;
const { defaultCurrency } = systemMeta;
/**
 * Read once when the module loads. Undefined means that `firstAccount` gets no currency to go by.
 */
const startCurrency = defaultTradingRules.showDefaultCurrencyPortfolioInTopHeader ? defaultCurrency : undefined;

/** What one of the user's accounts is worth, and behind it all of them. */
@Component({
  selector: 'app-account-summary-header',
  imports: [
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CdkTrapFocus,
    FormatNumberFilterPipe,
    PortfolioSelectorComponent,
    RangeSliderComponent,
  ],
  templateUrl: './account-summary-header.component.html',
  styleUrl: './account-summary-header.component.scss',
})
export class AccountSummaryHeaderComponent extends BaseWidgetComponent {
  private readonly accountValues = inject(AccountValuesService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  protected readonly SliderMode = SliderMode;
  protected readonly isPortfolioExpanded = signal(false);
  private readonly preferredCurrency = livePreference(Preferences.PortfolioDefaultCurrency);
  /**
   * The account values, the decimals and so the whole list hang on this currency: a new preference
   * computes them again.
   */
  protected readonly currency = computed(() =>
    headerCurrency(this.preferredCurrency(), this.tradeUserDataStore.userEntity.currencyList),
  );
  protected readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));
  protected readonly portfolioList = computed(() => this.updatePortfolioList());
  protected readonly sharedCash = computed(() => findSharedCash(this.portfolioList()));
  /**
   * The groups are flattened into one Set, so that asking whether an account shares its cash needs
   * no walk through them.
   */
  protected readonly sharingCash = computed(() => new Set(this.sharedCash().flatMap(({ accounts }) => accounts)));
  private readonly selectedNumber = linkedSignal<readonly HeaderAccount[], string | undefined>({
    source: this.portfolioList,
    // A number once found or chosen survives every new list. Only while there is none, as with a
    // list that is still empty, is the first account taken from the new one.
    computation: (accounts, previous) =>
      previous?.value ?? firstAccount(accounts, startCurrency)?.securityAccountNumber,
  });
  /** Another one while the selected account is empty. */
  protected readonly selectedPortfolioObj = computed(() => {
    // If the selected account is filtered out, another stands in without touching
    // `selectedNumber`, so the user's choice returns together with its account.
    const accounts = this.portfolioList();
    const selected = accounts.find(({ securityAccountNumber }) => securityAccountNumber === this.selectedNumber());
    return selected ?? firstAccount(accounts, startCurrency);
  });

  /** The button closes the list by itself. */
  protected closeFrom({ target }: MouseEvent, button: HTMLElement): void {
    // A click on the button, or on an icon within it, is left to the button: closing here as well
    // would let a toggle open the list again.
    if (!(target instanceof Node) || !button.contains(target)) this.isPortfolioExpanded.set(false);
  }

  protected namesOf(accounts: readonly HeaderAccount[]): string {
    return accounts.map(account => this.nameOf(account)).join(' · ');
  }

  protected nameOf({ securityAccountName, securityAccountNumber }: HeaderAccount): string {
    // Only a missing name gives way to the number; an empty one stays empty.
    return securityAccountName ?? securityAccountNumber;
  }

  /**
   * Two held parts read as their two labels with " + " between them; none gives an empty string.
   */
  protected heldIn(account: HeaderAccount): string {
    return heldParts(account)
      .map(({ label }) => this.texts[label])
      .join(' + ');
  }

  protected onSelectPortfolio({ securityAccountNumber }: HeaderAccount): void {
    // Writes into the linked signal, whose computation then finds this number as the previous
    // value and keeps it when the list changes.
    this.selectedNumber.set(securityAccountNumber);
    this.isPortfolioExpanded.set(false);
  }

  /**
   * Runs inside `portfolioList`, so the signals read here and in `valuesOf` make the list follow
   * each change of the account values.
   */
  private updatePortfolioList(): readonly HeaderAccount[] {
    return this.tradeUserDataStore.userEntity.portfolioList
      .map(portfolio => {
        const { securityAccountNumber } = portfolio;
        const values = this.accountValues.valuesOf(securityAccountNumber, this.currency());
        // Valued a second time in the default currency, to have a net worth that doesn't depend on
        // the currency on display.
        const inDefault = this.accountValues.valuesOf(securityAccountNumber, defaultCurrency);
        // A new object, so the store's portfolio stays untouched. The order matters: computed
        // values replace fields of the same name in the portfolio.
        return { ...portfolio, ...values, accountNetWorthFromDefCurrency: inDefault.accountNetWorth };
      })
      .filter(isInUse);
  }
}
