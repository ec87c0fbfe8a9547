import { Component } from '@angular/core';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { UsOverviewScoresComponent } from '../scores/us-overview-scores.component';
import { UsPeersComparisonChartComponent } from './us-peers-comparison-chart.component';
import { UsPeersListComponent } from './us-peers-list.component';
import { UsPeersTrendComponent } from './us-peers-trend.component';

/** The tab that sets a company beside others of its trade. */
@Component({
  selector: 'app-layout-peer-companies',
  imports: [UsOverviewScoresComponent, UsPeersComparisonChartComponent, UsPeersListComponent, UsPeersTrendComponent],
  template: `
    <app-layout-consolidated-score [exgStock]="exgStock" />
    <div class="cards">
      <app-us-peers-list />
      <app-us-peers-trend />
      <app-us-peers-comparison />
    </div>
  `,
  styles: `
    :host > * {
      flex: none;
    }
    .cards {
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
      padding: var(--sp-2);
    }
    .cards > * {
      display: flex;
      flex: 1 1 320px;
      flex-direction: column;
      min-width: 0;
    }
    .cards > app-us-peers-list {
      flex: 2 1 640px;
    }
    .cards > app-us-peers-comparison {
      flex-basis: 100%;
    }
  `,
})
export class LayoutPeerCompaniesComponent extends BaseWidgetComponent {}
