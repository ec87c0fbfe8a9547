/*
 * Hands the symbol of the widget to two view slots, one for the light chart and one for the time
 * and sales, which grow to equal shares of the room.
 */
import { Component, computed } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ViewSlotComponent } from '@app/widget-framework/view-slot/view-slot.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';

/** How the price has moved, and the trades that moved it last. */
@Component({
  selector: 'app-chart-and-trades',
  imports: [ViewSlotComponent],
  template: `
    <app-view-slot view="lightChart" [inputs]="chart()" />
    <app-view-slot [view]="trades" [inputs]="{ exgStock }" />
  `,
  styles: `
    :host {
      gap: var(--sp-2);
    }
    app-view-slot {
      flex: 1 1 0;
    }
  `,
})
export class ChartAndTradesComponent extends BaseWidgetComponent {
  protected readonly trades = WidgetTypes.TimeAndSales;
  /**
   * The chartID is another one than that of the chart in the overview tab, so the two do not share
   * an id.
   */
  protected readonly chart = computed(() => ({
    exgStock: this.exgStock,
    chartID: 'profile-quote-chart',
    canMaximise: true,
  }));
}
