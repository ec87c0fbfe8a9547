import { Component } from '@angular/core';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { returnsForm } from '@app/widget-framework/charts/day-lines';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { allocation, consensus, payoff, prices, returns, volumes } from '../sample-charts';
import { SayPipe } from '../say.pipe';

@Component({
  selector: 'app-charts-section',
  imports: [ChartComponent, DayLinesComponent, SayPipe],
  template: `
    <h2>{{ 'Charts' | say: 'الرسوم البيانية' }}</h2>
    <div class="charts">
      <app-day-lines [lines]="returns" [label]="'Returns in January' | say: 'العوائد في يناير'" [form]="returnsForm" />
      <app-chart [options]="allocation" [label]="'Allocation: banks 41 %' | say: 'التوزيع: البنوك 41 %'" />
      <app-chart [options]="consensus" [label]="'Analysts: 3.8 of 5' | say: 'المحللون: 3.8 من 5'" />
      <app-chart [options]="prices" [label]="'Prices in January' | say: 'الأسعار في يناير'" />
      <app-chart [options]="payoff" [label]="'Breaks even at 462' | say: 'نقطة التعادل عند 462'" />
      <app-chart [options]="volumes" [label]="'Volumes in January' | say: 'الكميات في يناير'" />
    </div>
  `,
  styles: `
    .charts {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      grid-auto-rows: 200px;
      gap: var(--sp-3);
    }
  `,
})
export class ChartsSectionComponent {
  protected readonly returns = returns;
  protected readonly returnsForm = returnsForm;
  protected readonly allocation = allocation;
  protected readonly consensus = consensus;
  protected readonly prices = prices;
  protected readonly payoff = payoff;
  protected readonly volumes = volumes;
}
