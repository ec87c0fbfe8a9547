/*
 * Puts a heading over either the bond blocks or two named router outlets, depending on the asset
 * class of the current symbol. The class is read from the live stock in the store, so the page
 * changes over when reference data arrives later.
 */
import { Component, computed, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { LayoutBaseComponent } from '@app/widget-framework/widget/layout-base.component';
import { BondSummaryComponent } from './bond-summary.component';

/** Two widgets below the name of their symbol; a bond has blocks of its own. */
@Component({
  selector: 'app-summary-layout',
  imports: [BondSummaryComponent, RouterOutlet],
  template: `
    @let symbol = stock();
    <h2 class="widget-header widget-title">
      {{ isFixedIncome() ? symbol?.bondName : symbol?.dispCode }} {{ texts.SUMMARY }}
    </h2>
    @if (isFixedIncome()) {
      <app-bond-summary [exgStock]="exgStock" [widgetId]="widgetId" [outletId]="outletId" />
    } @else {
      <router-outlet name="outlet1" (activate)="onActivate($event)" />
      <router-outlet name="outlet2" (activate)="onActivate($event)" />
    }
  `,
})
export class SummaryLayoutComponent extends LayoutBaseComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  protected readonly isFixedIncome = computed(() => this.stock()?.assetClass === AssetClassTypes.FixedIncome);

  /**
   * Gives undefined while there is no symbol, which is why template and asset class check use
   * optional access; the heading then holds only its fixed text.
   */
  protected stock() {
    return this.exgStock && this.exchangeDataStore.getOrAddStock(this.exgStock).live();
  }
}
