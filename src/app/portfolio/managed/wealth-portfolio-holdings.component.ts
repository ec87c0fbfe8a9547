/*
 * Shows the positions of one managed portfolio in a grid, with their total in the currency of the
 * page. The cash account in the header narrows the list of portfolios, from which one is selected;
 * its category then decides the columns and which inquiries the state speaks of. Rows and total
 * start from the same holdings but are valued separately. The selection is also kept in the
 * portfolio store, where the next instance of the component finds it.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { SymbolPair } from '@protocol/price/symbol-key';
import { AllOption } from '@app/constants/filters';
import { NotificationTypes } from '@app/core/events/notification-types';
import { Preferences } from '@app/core/preferences/preferences';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { isAll } from '@app/stores/trading/accounts/valuation';
import { HoldingRows, rowIdOf } from '@app/stores/trading/portfolio/holding-rows.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { OwnerOptions, listRowHeight } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { holdingRowMenu } from '../holdings/holding-row-menu';
import { HoldingsTotalComponent, worthOfNothing } from '../holdings/holdings-total.component';
import { introduce } from '../page/first-visit';
import { keepCurrency } from '../shares/keep-currency';
import { shownAmounts } from '../shares/shown-amounts';
import { bondColumns, investmentColumns } from './managed-columns';
import { ManagedRow, managedRow } from './managed-row';

const { FIXED_INCOME } = AccountCategory;
const DENSE_ROW = 25;

/** Funds, strategies and bonds that were bought through the investment store, by portfolio. */
@Component({
  selector: 'app-wealth-portfolio-grid',
  imports: [GridComponent, HoldingsTotalComponent, NgTemplateOutlet, SelectFieldComponent, WIDGET_FRAME],
  templateUrl: './wealth-portfolio-holdings.component.html',
  styleUrl: './wealth-portfolio-holdings.component.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class WealthPortfolioHoldingsComponent extends BaseWidgetComponent {
  /** The portfolio of bonds to begin with. */
  readonly selectedFIPortfolio = input<string>();

  private readonly holdingRows = inject(HoldingRows);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  protected readonly header = portfolioHeader();
  protected readonly amounts = shownAmounts();
  protected readonly inquiries = inject(AccountInquiries);

  /** Those of the cash account that the header has chosen. */
  protected readonly portfolioList = computed(
    () => {
      // The result is compared by content, so a new array with the same entries neither resets the
      // selection nor loads the holdings again.
      const { wealthPortfolioDropDownList: all, portfolioMap } = this.userEntity.live();
      const cashAccount = this.header()?.cashAccount ?? AllOption.All;
      if (isAll(cashAccount)) return all;
      // A portfolio that is missing from the map has no account to compare and drops out.
      return all.filter(({ value }) => portfolioMap.get(value)?.cashAccountNumber === cashAccount);
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  /** A phone comes back from an order to the one that it has left. */
  protected readonly selectedPortfolio = linkedSignal<string>(() => {
    const numbers = this.portfolioList().map(({ value }) => value);
    const wanted = [this.selectedFIPortfolio(), untracked(() => this.portfolioDataStore.managedPortfolioInFilter)];
    // The input goes first, then the remembered portfolio, then the first of the list, and each
    // counts only if it is in the list. With F1 and F2 listed and F2 remembered it is F2; if the
    // list shrinks to F1, it becomes F1. An empty list gives an empty string, which the state
    // below takes as no selection.
    return wanted.find(number => number && numbers.includes(number)) ?? numbers[0] ?? '';
  });
  private readonly category = computed(
    () => this.userEntity.portfolioMap.get(this.selectedPortfolio())?.accountCategory,
  );
  /**
   * Without a portfolio there is no answer to wait for, so the state is 'there' at once.
   */
  protected readonly state = computed(() =>
    this.selectedPortfolio() ? this.inquiries.managedState(this.category()) : 'there',
  );
  protected readonly currencies = computed(() => this.userEntity.live().currencyOptions);

  private readonly held = computed(() =>
    this.wealthPortfolioDataStore.getWealthPortfolioHoldingsByPortfolio(this.selectedPortfolio()),
  );
  protected readonly total = computed(() => {
    const { holdingTotalEntry } = this.holdingRows.withTotal(this.held(), this.amounts.currency());
    // Holding nothing is worth zero only once the answer is there; while it is awaited or after a
    // refusal the worth is unknown.
    return holdingTotalEntry ?? worthOfNothing(this.state() === 'there');
  });
  /**
   * A call of withTotal takes one currency for its whole list, so each holding goes through it
   * alone with its own. Two funds in dollars and euros thus keep their amounts, while the total
   * above converts them.
   */
  readonly wealthPortfolioObjectList = computed(() =>
    this.held().flatMap(holding => {
      const { holdingList = [] } = this.holdingRows.withTotal([holding], holding.currency);
      return holdingList.map(managedRow);
    }),
  );
  /**
   * Anything but fixed income gets the investment columns, also an unknown category.
   */
  protected readonly columns = computed(() => {
    const columnsOf = this.category() === FIXED_INCOME ? bondColumns : investmentColumns;
    return columnsOf(this.isMobileDevice, this.amounts.fixedDecimals());
  });
  /**
   * Has to stand before the grid options, since fields are initialised in order and the options
   * take it up.
   */
  protected readonly rowMenu = holdingRowMenu();
  protected readonly gridOptions: OwnerOptions<ManagedRow> = { context: { componentParent: this.rowMenu } };
  protected readonly rowKey = rowIdOf;
  protected readonly rowHeight = this.isMobileDevice ? listRowHeight(true) : DENSE_ROW;

  constructor() {
    super();
    introduce(Preferences.WealthPortfolioTourGuide);
    whileInView(() => {
      // Read only to be tracked, so that a changed list of portfolios loads again. The loading
      // itself is untracked, or signals read on its way could start it anew.
      this.portfolioList();
      untracked(() => {
        this.inquiries.loadManaged();
      });
    });
    whileInView(() => {
      // Runs again when the rows change, so holdings that arrive later are prepared too.
      for (const { holding } of this.wealthPortfolioObjectList()) this.productPurchases.prepare(holding);
    });
    followSymbols(() => this.wealthPortfolioObjectList().map(({ exchange, symbol }): SymbolPair => [exchange, symbol]));
  }

  onSelectedPortfolioChange(portfolio: string): void {
    this.selectedPortfolio.set(portfolio);
    // The signal serves this instance until its list changes; the store carries the choice beyond
    // it.
    this.portfolioDataStore.managedPortfolioInFilter = portfolio;
  }

  /** The whole page goes over to it, as from the list of the other holdings. */
  protected chooseCurrency(currency: string): void {
    // Stored before the notice goes out, so that a listener who reads the store finds the new
    // currency.
    this.portfolioDataStore.selectedCurrencyInFilter = currency;
    keepCurrency(currency, this.preferencesService);
    this.notificationService.notify(NotificationTypes.PortfolioCurrencyChanged, currency);
  }
}
