import { Component } from '@angular/core';
import { ChartContainerId } from '@app/constants/charts';
import { LightChartComponent } from '@app/widget-framework/charts/light-chart.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { DetailQuoteComponent } from '../quote/detail-quote.component';

/** The first tab of a symbol: its figures, and below them how its price has moved. */
@Component({
  selector: 'app-symbol-overview',
  imports: [DetailQuoteComponent, LightChartComponent],
  template: `
    <app-detail-quote [exgStock]="exgStock" />
    <app-light-chart [exgStock]="exgStock" [chartID]="chartID" />
  `,
  styles: `
    :host {
      overflow: hidden auto;
    }
    app-detail-quote {
      flex: none;
    }
    app-light-chart {
      flex: 1 0 280px;
    }
  `,
})
export class SymbolOverviewComponent extends BaseWidgetComponent {
  protected readonly chartID = ChartContainerId.LightOVChart;
}
