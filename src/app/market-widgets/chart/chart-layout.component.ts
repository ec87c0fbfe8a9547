import { Component, Input } from '@angular/core';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { TradeingViewAdvanceChart } from './tradeing-view-advance-chart.component';

/** The chart of a symbol, wherever one is placed. */
@Component({
  selector: 'app-chart-layout',
  imports: [TradeingViewAdvanceChart],
  template: `
    <app-tradeing-view-advance-chart
      [exgStock]="exgStock"
      [isWidgetMode]="hasSymbolInput"
      [showCorporateActions]="showCorporateActions"
    />
  `,
})
export class ChartLayoutComponent extends WidgetModeComponent {
  @Input() showCorporateActions = true;
}
