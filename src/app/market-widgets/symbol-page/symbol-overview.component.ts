/*
 * Stacks the chart of a symbol, a button for recurring payments where these can be set up, its
 * figures and, for shares of the United States, its scores. `stock` follows the symbol and
 * `isUsShare` is derived from its live data. That one signal both switches the quote to its
 * profile form and lets the scores appear, while the child components get the symbol itself
 * through `exgStock`.
 */
import { Component, computed, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ChartContainerId } from '@app/constants/charts';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { LightChartComponent } from '@app/widget-framework/charts/light-chart.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { RecurringPaymentActions } from '@app/widget-framework/order-tickets/recurring-payment-actions.service';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { DetailQuoteComponent } from '../quote/detail-quote.component';

/** The first tab of a symbol on phones: how its price has moved, and below that its figures and what speaks for it. */
@Component({
  selector: 'app-symbol-overview',
  imports: [DetailQuoteComponent, IconComponent, LightChartComponent, ViewSlotComponent],
  template: `
    <app-light-chart [exgStock]="exgStock" [chartID]="chartID" />
    @if (stock(); as share) {
      @if (recurringPayments.canSetUp(share.live())) {
        <button type="button" class="btn" (click)="recurringPayments.setUp(share)">
          <app-icon name="calendar-sync" />{{ texts.RECURRING_PAYMENT }}
        </button>
      }
    }
    <app-detail-quote [exgStock]="exgStock" [isUSStockProfile]="isUsShare()" />
    @if (isUsShare() && hasScores) {
      <app-view-slot view="companyScores" [inputs]="{ exgStock }" />
    }
  `,
  styles: `
    :host {
      overflow: hidden auto;
    }
    app-detail-quote,
    app-view-slot {
      flex: none;
    }
    .btn {
      flex: none;
      align-self: start;
      margin: var(--sp-2) var(--sp-3);
    }
    app-light-chart {
      flex: 1 0 280px;
    }
  `,
})
export class SymbolOverviewComponent extends BaseWidgetComponent {
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly recurringPayments = inject(RecurringPaymentActions);
  /**
   * Asks for no feeds of its own. The quote embedded below follows the same symbol with the
   * default ones.
   */
  protected readonly stock = followSymbol({ feeds: () => [] });

  protected readonly chartID = ChartContainerId.LightOVChart;
  /**
   * Looks only whether a loader is registered under this name and does not run it. It is read
   * once, when the component is created.
   */
  protected readonly hasScores = 'companyScores' in inject(VIEW_LOADERS);
  /**
   * Starts as false and can turn true when the asset class arrives. The quote copes with that, as
   * it takes the flag as an input after its constructor has run.
   */
  protected readonly isUsShare = computed(() => {
    // Without a stock the empty object leaves `assetClass` undefined, so the comparison fails and
    // isUSStock is not called.
    const { assetClass, exchangeCode = '' } = this.stock()?.live() ?? {};
    return assetClass === Number(AssetClassTypes.Equity) && this.priceHelperService.isUSStock(exchangeCode);
  });
}
