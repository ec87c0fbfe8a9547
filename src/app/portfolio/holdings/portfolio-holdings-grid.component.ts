import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { AllOption } from '@app/constants/filters';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { NotificationTypes } from '@app/core/events/notification-types';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { chooseSymbol } from '@app/widget-framework/widget/found-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { AreaBar } from '@app/widget-framework/workspace/area-bar';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { keepCurrency } from '../shares/keep-currency';
import { HoldingsTableComponent } from './holdings-table.component';
import { HoldingsTotalComponent } from './holdings-total.component';
import { fixedIncomePositionColumns } from './portfolio-columns';
import { portfolioOptions } from './portfolio-options';

/** What the customer chooses in the bar of an area, or above the list. */
export interface PortfolioSelection {
  readonly selectedPortfolio: string;
  readonly selectedCurrency: string;
  readonly selectedDecimalPlaces: PortfolioDecimalOption;
}

/** What the customer holds, live, in one currency. */
@Component({
  selector: 'app-portfolio-holdings-grid',
  imports: [
    HoldingsTableComponent,
    HoldingsTotalComponent,
    IconButtonComponent,
    NgTemplateOutlet,
    SelectFieldComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './portfolio-holdings-grid.component.html',
  styleUrl: './portfolio-holdings-grid.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioHoldingsGridComponent extends WidgetModeComponent {
  static readonly areaBar: AreaBar = { options: portfolioOptions };
  static readonly gridColumnDefinitions = fixedIncomePositionColumns;

  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  protected readonly DecimalOption = PortfolioDecimalOption;
  protected readonly options = portfolioOptions();
  private readonly chosen = signal<Partial<PortfolioSelection>>({});
  protected readonly selection = computed((): PortfolioSelection => {
    const starts = this.options().map(({ name, start }) => [name, start]);
    return { ...(Object.fromEntries(starts) as PortfolioSelection), ...this.chosen() };
  });
  /** Of amounts. */
  protected readonly decimals = computed(() => {
    const { selectedDecimalPlaces, selectedCurrency } = this.selection();
    return this.priceHelperService.getAmountDecimals(selectedDecimalPlaces, selectedCurrency);
  });

  protected readonly holdings = computed(() => {
    const { selectedPortfolio, selectedCurrency } = this.selection();
    return this.portfolioDataStore.getHoldingListWithTotalEntry(selectedPortfolio, selectedCurrency);
  });
  readonly portfolioObjectList = computed(() => this.holdings().holdingList ?? []);

  constructor() {
    super();
    whileInView(() => {
      this.tellFilter(this.selection());
    });
  }

  protected override onInit(): void {
    if (!this.outletId) this.chosen.set(this.portfolioDataStore.chosenAboveList);
  }

  protected override onViewAppear(): void {
    this.listenForOptions(WidgetTypes.Portfolio, change => this.takeOptions(change));
  }

  /** Shows another portfolio, in its own currency, or the same in another one. What isn't named stays. */
  onSelectedValueChange(choice: Partial<PortfolioSelection>): void {
    const { selectedPortfolio: portfolio } = choice;
    const before = this.selection();
    const isOther = portfolio !== undefined && portfolio !== before.selectedPortfolio;
    const ownCurrency = isOther && this.currencyOf(portfolio);
    this.chosen.update(chosen => ({ ...chosen, ...choice, ...(ownCurrency && { selectedCurrency: ownCurrency }) }));
    if (!this.outletId) this.portfolioDataStore.chosenAboveList = this.chosen();
    const { selectedCurrency, selectedDecimalPlaces } = this.selection();
    if (!isOther && selectedCurrency !== before.selectedCurrency)
      keepCurrency(selectedCurrency, this.preferencesService);
    this.notificationService.notify(NotificationTypes.PortfolioCurrencyChanged, selectedCurrency);
    this.notificationService.notify(NotificationTypes.PortfolioDecimalsChanged, selectedDecimalPlaces);
  }

  maximisePortfolio(): void {
    if (!this.isMaximised) this.maximiseWidget({ isGridContainer: true });
  }

  /** In an area the widgets of the same colour go over to what is held. */
  protected lead(row: HoldingRow): void {
    if (this.outletId) chooseSymbol(this, row);
  }

  protected choose(name: string, value: string | number): void {
    this.onSelectedValueChange({ [name]: value });
  }

  /** The cards around the list show the same portfolio in the same way. */
  private tellFilter({ selectedPortfolio, selectedCurrency, selectedDecimalPlaces }: PortfolioSelection): void {
    this.portfolioDataStore.selectedPortfolioInFilter = selectedPortfolio;
    this.portfolioDataStore.selectedCurrencyInFilter = selectedCurrency;
    this.portfolioDataStore.selectedDecimalPlacesInFilter = selectedDecimalPlaces;
  }

  private takeOptions(change: WidgetOptionChange): void {
    if (change.isMaximised) this.maximisePortfolio();
    else if (change.selectedOptionItem) this.onSelectedValueChange(change.selectedOptionItem);
  }

  private currencyOf(portfolio: string): string | undefined {
    if (portfolio === (AllOption.All as string)) return undefined;
    return this.tradeUserDataStore.userEntity.portfolioMap.get(portfolio)?.cashAccountCurrency;
  }
}
