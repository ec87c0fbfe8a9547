/*
 * Shows the customer's money for one portfolio or for all of them, in a currency that can be
 * switched. The chosen portfolio and currency are signals; the tables, the decimals and the state
 * of the worth are computed from them, so the handlers just set signals and the rest follows. Used
 * as a card of the portfolio page, it takes currency and decimals for the chart from the page
 * instead. The way the chart is labelled is saved and loaded again, while the chosen portfolio
 * starts at "ALL" each time.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatNumber, percentText } from '@app/core/formatting/number-text';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { toNumber } from '@app/stores/trading/money/amounts';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { DisplayMode, displayModes } from '../shares/display-mode';
import { keepCurrency } from '../shares/keep-currency';
import { shownAmounts } from '../shares/shown-amounts';
import { AccountRow, AccountRows } from './account-rows.service';
import { WealthSharesComponent } from './wealth-shares.component';

/**
 * Upper bound for the decimals that the institution may set; see tableDecimals.
 */
const MOST_DECIMALS = 5;
const ALL: string = AllOption.All;

interface SavedChoice {
  readonly selectedChartDisplayMode: DisplayMode;
}

/** The customer's money: cash, holdings and margin, and how they make up what he owns. */
@Component({
  selector: 'app-account-summary-widget',
  imports: [
    AnalysisCardComponent,
    DataStateComponent,
    FactComponent,
    IconButtonComponent,
    NgTemplateOutlet,
    SelectFieldComponent,
    WealthSharesComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './account-summary-widget.component.html',
  styleUrl: './account-summary-widget.component.scss',
})
export class AccountSummaryWidgetComponent extends BaseWidgetComponent {
  /** A card of the portfolio page: only how everything is made up, in the currency and with the decimals of the page. */
  readonly isChartOnlyMode = input(false);

  protected readonly inquiries = inject(AccountInquiries);
  private readonly accountRows = inject(AccountRows);
  private readonly instConfigService = inject(InstConfigService);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly userEntity = this.tradeUserDataStore.userEntity;

  protected readonly selectedPortfolio = signal(ALL);
  private readonly preferredCurrency = livePreference(Preferences.PortfolioDefaultCurrency);
  /**
   * Undefined means that nothing was chosen here, and the preferred currency applies.
   */
  private readonly chosenCurrency = signal<string | undefined>(undefined);
  private readonly onPage = shownAmounts();
  /**
   * As a card, the widget ignores its own choice and the preference, so that it cannot differ from
   * the page around it. Otherwise the choice made here goes before the preference.
   */
  protected readonly selectedCurrency = computed(() =>
    this.isChartOnlyMode() ? this.onPage.currency() : (this.chosenCurrency() ?? this.preferredCurrency()),
  );
  protected readonly selectedChartDisplayMode = signal(DisplayMode.ByPercentage);

  /** Of cash and holdings together. */
  protected readonly worthState = computed((): DataState => {
    // This is asked before the state of the inquiries, so a worth that is already known stays on
    // screen whatever that state is.
    if (this.inquiries.isWorthKnown(this.selectedPortfolio(), this.selectedCurrency())) return 'there';
    const state = this.inquiries.state();
    // The inquiries can be 'there' while the worth is still unknown, for instance for want of a
    // rate. That must not count as 'there', or the view would be told to show amounts that do not
    // exist.
    return state === 'there' ? 'none' : state;
  });
  protected readonly portfolios = computed(() => {
    const described = this.tradeUserDataStore.getAccountCategotyDescriptionUpdatedPortfolioList();
    // Keyed by the security account number, which is also the value of the drop-down entries
    // below. A portfolio without a description keeps its plain name, with no dash after it.
    const kinds = new Map(described.map(one => [one.securityAccountNumber, one.accountCategoryDescription]));
    const own = this.userEntity.portfolioDropDownList().map(({ value, viewValue }) => {
      const kind = kinds.get(value);
      return { value, viewValue: kind ? `${viewValue} - ${kind}` : viewValue };
    });
    return [{ value: ALL, viewValue: this.texts.ALL }, ...own];
  });
  protected readonly currencies = computed(() => this.userEntity.currencyOptions);
  protected readonly displayModes = displayModes(this.texts);
  protected readonly decimalPlaces = computed(() => this.tableDecimals());
  /**
   * The chart alone follows the decimals of the page; the table texts from textOf keep using
   * decimalPlaces.
   */
  protected readonly chartModeDecimalPlaces = computed(() =>
    this.isChartOnlyMode() ? this.onPage.decimals() : this.decimalPlaces(),
  );
  protected readonly tables = computed(() =>
    this.accountRows.tablesOf(this.selectedPortfolio(), this.selectedCurrency()),
  );

  constructor() {
    super();
    // Asks for the symbols of all portfolios, not of the selected one, so switching the portfolio
    // needs no other list. The list is given as a function, so it can be read again when the
    // holdings change.
    followSymbols((): readonly SymbolPair[] => this.portfolioDataStore.getPortfolioSymbolTupleList(ALL));
  }

  protected override onInit(): void {
    // Not awaited: the chart starts with percentages, and a saved choice replaces them once it has
    // been loaded.
    void this.loadState<SavedChoice>(CacheKeys.accountSummarySelectedChartDisplayMode);
  }

  protected override onLayoutUpdate(saved?: SavedChoice): void {
    // With nothing saved the signal keeps its present value.
    if (saved?.selectedChartDisplayMode) this.selectedChartDisplayMode.set(saved.selectedChartDisplayMode);
  }

  /** Each portfolio is shown in its own currency. */
  protected onSelectedPortfolioChange(portfolio: string): void {
    this.selectedPortfolio.set(portfolio);
    // Replaces a currency picked by hand before. A portfolio that the map does not hold gives
    // undefined, and selectedCurrency then falls back to the preferred one. Unlike a choice in the
    // currency field, this does not go to keepCurrency, so looking at a portfolio leaves the
    // preference alone.
    this.chosenCurrency.set(this.userEntity.portfolioMap.get(portfolio)?.cashAccountCurrency);
  }

  protected onSelectedCurrencyChange(currency: string): void {
    // Set here as well as passed on, because chosenCurrency goes before the preference and an
    // older choice would otherwise hide the new one.
    this.chosenCurrency.set(currency);
    keepCurrency(currency, this.preferencesService);
  }

  protected onChangeDisplayMode(mode: DisplayMode): void {
    this.selectedChartDisplayMode.set(mode);
    const values: SavedChoice = { selectedChartDisplayMode: mode };
    this.saveState({ component: CacheKeys.accountSummarySelectedChartDisplayMode, values });
  }

  protected displayExpandView(): void {
    this.navigationService.navigateToRootView(WidgetTypes.AccountDetails);
  }

  protected textOf({ value, isNumber, isPercentage, trimDecimalCondition }: AccountRow): string {
    // Percentages are tested first, as they have a format of their own and do not follow the
    // decimals of the table.
    if (isPercentage) return percentText(value);
    return isNumber ? formatNumber(value, this.decimalPlaces(), false, trimDecimalCondition) : String(value);
  }

  protected colourOf(row: AccountRow): string {
    // Judged by the formatted text and not by the raw value, so the colour agrees with what is
    // displayed. Rows that are not numbers get no class.
    return row.isNumber ? conditionalClasses(this.textOf(row), '', 'red-text') : '';
  }

  /** As the customer has chosen, else as the institution writes its accounts, else those of the currency. */
  private tableDecimals(): number {
    // Called for the dependency alone: decimalPlaces is computed through this method and has to
    // run again when the preferences change.
    this.preferencesService.revision();
    const chosen = this.preferencesService.getPrefAsInt(Preferences.AccountSummaryDecimals);
    // A preference that is missing or 0 does not count as a choice and leads on to the
    // institution's setting.
    if (chosen) return this.priceHelperService.getAmountDecimals(chosen, this.selectedCurrency());
    const given = toNumber(this.instConfigService.getInstConfigurations(InstConfigKey.AccountSummaryDecimalPlaces));
    // A setting of 3 gives 3, and 7 is cut to 5. With 0, or a text that yields no number, the
    // comparison fails and the currency decides.
    return given > 0
      ? Math.min(given, MOST_DECIMALS)
      : this.priceHelperService.getDecimalPlacesFromCurrency(this.selectedCurrency());
  }
}
