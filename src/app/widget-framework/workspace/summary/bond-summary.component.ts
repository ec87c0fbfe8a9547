import { Component, inject, input } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ViewSlotComponent } from '../../view-slot/view-slot.component';

/** A bond on one page: its price history, its prices now, its details. */
@Component({
  selector: 'app-bond-summary',
  imports: [ViewSlotComponent],
  template: `
    @if ('fixedIncomeChart' in views) {
      <app-view-slot
        view="fixedIncomeChart"
        [inputs]="{
          isMidPriceChart: true,
          chartMarginLeft: profileChartMargin(),
          widgetId: widgetId(),
          outletId: outletId(),
        }"
      />
    }
    @if ('fixedIncomePricing' in views) {
      <app-view-slot view="fixedIncomePricing" [inputs]="{ widgetId: widgetId(), outletId: outletId() }" />
    }
    <app-view-slot
      [view]="detailQuote"
      [inputs]="{ isOneStopTrade: true, widgetId: widgetId() ?? detailQuote, outletId: outletId() }"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-2);
      overflow: hidden auto;
    }
  `,
})
export class BondSummaryComponent {
  /** Of the workspace area around; a page of its own has none. */
  readonly widgetId = input<string>();
  readonly outletId = input<string>();
  /** Pixels left for the price axis. */
  readonly profileChartMargin = input(0);

  protected readonly views = inject(VIEW_LOADERS);
  protected readonly detailQuote = WidgetTypes.DetailQuote;
}
