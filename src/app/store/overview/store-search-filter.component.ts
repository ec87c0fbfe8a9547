/*
 * Collects the customer's choices of kind, risk, currency and Sharia compliance and starts a
 * symbol search with them. Each control passes its change to choose, which merges it into the one
 * criteria signal; nothing is searched until the button is pressed. Then the choices become
 * filters, and the search opens as a page on phones and as a dialog elsewhere. Both ways end in
 * navigateToFdPages, which clears the choices and opens the profile of the symbol.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { InvestmentKind } from '@app/constants/investment-store';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SymbolSearch } from '@app/widget-framework/component-util/symbol-search.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { ProductActions } from '../actions/product-actions';
import { SearchCriteria, noCriteria, searchFilters, searchGroups } from './search-groups';

/**
 * Names the text for each kind that can come out of searchGroups. A kind without an entry here
 * would have no label in the list of kinds.
 */
const kindTexts = {
  [InvestmentKind.ETF]: 'ETFS_AND_STRATEGIES',
  [InvestmentKind.STRATEGY]: 'INVESTMENT_STRATEGIES',
  [InvestmentKind.FUNDS]: 'FUNDS',
  [InvestmentKind.FIXED_INCOME]: 'BONDS_SUKUK',
} as const;
/**
 * Kept as literal strings, since each one also completes the name of a translation: level '3'
 * reads texts.RISK_3 and is shown as "3 – " followed by that text.
 */
const riskLevels = ['1', '2', '3', '4', '5'] as const;

/** Looks for a product by its kind, risk and currency, and opens its profile. */
@Component({
  selector: 'app-store-search-filter',
  imports: [IconComponent, MatCheckbox, SelectFieldComponent],
  template: `
    <div class="filter-row">
      <app-select-field
        [label]="texts.KIND"
        [options]="investmentTypes()"
        [value]="criteria().kind"
        (valueChange)="choose({ kind: $event })"
      />
      <app-select-field
        [label]="texts.RISK"
        [options]="risks()"
        [value]="criteria().risk"
        (valueChange)="choose({ risk: $event })"
      />
      <app-select-field
        class="currency"
        [label]="texts.CURRENCY"
        [options]="currencies()"
        [value]="criteria().currency"
        (valueChange)="choose({ currency: $event })"
      />
      <mat-checkbox [checked]="criteria().isShariaOnly" (change)="choose({ isShariaOnly: $event.checked })">
        {{ texts.SUKUK }}
      </mat-checkbox>
      <button type="button" class="btn btn--primary" (click)="invokeFilteredSearch()">
        <app-icon name="search icon--small" />{{ texts.FIND_PRODUCTS }}
      </button>
    </div>
  `,
  styleUrl: './store-search-filter.component.scss',
})
export class StoreSearchFilterComponent extends BaseWidgetComponent {
  private readonly actions = inject(ProductActions);
  private readonly symbolSearch = inject(SymbolSearch);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly criteria = signal(noCriteria);
  private readonly groups = computed(() =>
    searchGroups(this.userState.exchangeList, this.userState.fixedIncomeExchangeList),
  );
  /**
   * Only kinds for which searchGroups finds a group among the customer's exchanges are offered,
   * after the entry for all of them. The same groups go into searchFilters later, so the list and
   * the search agree on what exists.
   */
  protected readonly investmentTypes = computed(() => [
    { value: '' as const, viewValue: this.texts.ALL },
    ...this.groups().map(({ kind }) => ({ value: kind, viewValue: this.texts[kindTexts[kind]] })),
  ]);
  protected readonly risks = computed(() => [
    { value: '', viewValue: this.texts.ALL },
    ...riskLevels.map(level => ({ value: level, viewValue: `${level} – ${this.texts[`RISK_${level}`]}` })),
  ]);
  protected readonly currencies = computed(() => [
    { value: '', viewValue: this.texts.ALL },
    ...this.userEntity.currencyList.map(code => ({ value: code, viewValue: code })),
  ]);

  /** The search page of a phone tells what was chosen there. */
  protected override onViewAppear(): void {
    this.listenForAppSearch();
  }

  handleSymbolNotification(symbol: SymbolReference): void {
    this.navigateToFdPages(symbol);
  }

  /**
   * Takes just the field that changed and keeps the others: with kind ETF already chosen, { risk:
   * '3' } leads to ETF with risk 3. A new object is made each time, because a signal given the
   * same object again would not tell its readers.
   */
  protected choose(criteria: Partial<SearchCriteria>): void {
    this.criteria.update(known => ({ ...known, ...criteria }));
  }

  /**
   * The filters are built at the moment of the click from the current choices. The dialog hands
   * its symbol to the callback, whereas the phone page is given uniqueId, and its answer comes in
   * through handleSymbolNotification.
   */
  protected invokeFilteredSearch(): void {
    const filters = searchFilters(this.groups(), this.criteria());
    if (this.isMobileDevice) void this.symbolSearch.openOnPhone(filters, this.uniqueId);
    else {
      void this.symbolSearch.openDialog(SymbolSearchMode.CommonAppSearch, filters, symbol => {
        this.navigateToFdPages(symbol);
      });
    }
  }

  /**
   * The choices are cleared only here, once a symbol has been picked. A search that ends without
   * one leaves them as they were, ready to be adjusted.
   */
  private navigateToFdPages(symbol: SymbolReference): void {
    this.criteria.set(noCriteria);
    this.actions.openProfile(symbol);
  }
}
