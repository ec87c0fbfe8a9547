/*
 * Decides which product a profile page is about and supplies its data to the cards around it. The
 * product is settled first, from the popup, the address or the remembered symbol; the stock, the
 * profile entity and the loading state all derive from it. Without a product there is no entity
 * and the state is 'none', so the cards need no choice of their own. Recurring payments are loaded
 * once at the start.
 */
import { Component, computed, inject, untracked } from '@angular/core';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { isAddressSymbol } from '@app/core/navigation/address-symbol';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { AllocationType } from '@app/stores/market-data/profiles/store-profile-entity';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { ProductOrdersComponent } from './product-orders.component';
import { StoreProfileChartWidgetComponent } from './store-profile-chart-widget.component';
import { StoreProfileDetailsComponent } from './store-profile-details.component';
import { StoreProfileExpectedGrowthComponent } from './store-profile-expected-growth.component';
import { StoreProfileFactSheetComponent } from './store-profile-fact-sheet.component';
import { StoreProfileHeaderComponent } from './store-profile-header.component';
import { StoreProfileHoldingsComponent } from './store-profile-holdings.component';
import { StoreProfilePerformanceChartComponent } from './store-profile-performance-chart.component';
import { StoreProfileRiskMeterComponent } from './store-profile-risk-meter.component';

/** Everything about one product of the investment store, from what it is to what it may become. */
@Component({
  selector: 'app-layout-store-profile',
  imports: [
    DataStateComponent,
    IconButtonComponent,
    ProductOrdersComponent,
    StoreProfileChartWidgetComponent,
    StoreProfileDetailsComponent,
    StoreProfileExpectedGrowthComponent,
    StoreProfileFactSheetComponent,
    StoreProfileHeaderComponent,
    StoreProfileHoldingsComponent,
    StoreProfilePerformanceChartComponent,
    StoreProfileRiskMeterComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './layout-store-profile.component.html',
  styleUrls: ['../../widget-framework/layouts/profile-page.scss', './layout-store-profile.component.scss'],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class LayoutStoreProfileComponent extends BaseWidgetComponent {
  private readonly storeProfileDataStore = inject(StoreProfileDataStore);
  private readonly recurringPaymentDataStore = inject(RecurringPaymentDataStore);

  /** The one with which it was opened; whatever else is chosen beside it doesn't change it. */
  private readonly product = computed((): SymbolPair | undefined => {
    // A symbol handed over with the popup wins over everything else, and neither the address nor
    // the remembered product is looked at.
    const named = symbolOf(this.popupData);
    if (named) return named;
    // With no symbol in the address, the remembered product is used. If both name the same one, it
    // is used too, without the check below, so a product from a market the customer lacks still
    // opens after being chosen in the store.
    const [inAddress, remembered] = [symbolOf(this.queryParams), this.rememberedProduct()];
    // The store offers what the customer has no market for; a link may name only what he has.
    if (!inAddress || isSameSymbol(inAddress, remembered)) return remembered;
    // Reached only when the address names something other than the remembered product. If the
    // check refuses it, the page stays without a product instead of falling back to the remembered
    // one, which would show something the link did not ask for.
    return isAddressSymbol(inAddress) ? inAddress : undefined;
  });
  protected readonly stock = followSymbol({ symbol: this.product });
  protected readonly storeObj = computed(() => {
    const product = this.product();
    return product && this.storeProfileDataStore.getOrAddItem(product);
  });
  /**
   * Follows the same product as storeObj, so the state belongs to the entity on display.
   */
  protected readonly state = computed(() => {
    const product = this.product();
    return product ? this.storeProfileDataStore.products.stateOf(product) : 'none';
  });

  /**
   * Each name is a key of allocationData and of the titles in StoreProfileChartWidgetComponent, so
   * a new one has to be known there as well.
   */
  protected readonly allocationTypes: readonly AllocationType[] = ['byClass', 'byIndustry', 'byCountry', 'byRegion'];

  protected override onInit(): void {
    this.recurringPaymentDataStore.ensureLoaded();
  }

  /**
   * Makes the same request to the data store as storeObj does, but on demand. It does nothing
   * while there is no product.
   */
  protected ask(): void {
    const product = this.product();
    if (product) this.storeProfileDataStore.getOrAddItem(product);
  }

  /** Whoever opens a profile has it remembered first. */
  private rememberedProduct(): SymbolPair | undefined {
    // Read without tracking, so that remembering another product later does not by itself switch a
    // page that is already open. The value is read anew only when something else makes product
    // compute again.
    return untracked(() => symbolOf(this.userState.defaultStoreSymbol));
  }

  protected maximiseProfile(): void {
    this.maximiseWidget();
  }
}
