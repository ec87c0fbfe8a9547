import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { UsNewsSentimentChartComponent } from './us-news-sentiment-chart.component';
import { UsNewsSentimentSummaryComponent } from './us-news-sentiment-summary.component';

/** The tab with the tone of the news on a company. */
@Component({
  selector: 'app-layout-news-sentiment',
  imports: [UsNewsSentimentChartComponent, UsNewsSentimentSummaryComponent],
  template: `
    <app-us-news-sentiment-summary />
    <app-us-news-sentiment-chart />
  `,
  styleUrl: '../layouts/side-by-side.scss',
  styles: `
    :host > app-us-news-sentiment-chart {
      flex: 3 1 600px;
    }
  `,
})
export class LayoutNewsSentimentComponent extends BaseWidgetComponent {}
