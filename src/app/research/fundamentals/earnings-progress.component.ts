/*
 * Draws earnings with the quarters along the axis and a column per year in each of them, so that
 * the same quarter can be compared across years. The record holds a list per quarter with a figure
 * per year, whereas periodColumns wants a list per year; the computed chart turns the one into the
 * other. Title and state come from the same followed record.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { figuresTitle } from './figures-title';
import { periodColumns } from './period-columns';

/** What the company has earned in each quarter, year beside year. */
@Component({
  selector: 'app-fd-earnings-progress',
  imports: [AnalysisCardComponent, ChartComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="state()" (retry)="company.retry()">
      <ng-template><app-chart [options]="chart()" [label]="texts.EARNINGS" /></ng-template>
    </app-analysis-card>
  `,
})
export class EarningsProgressComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  protected readonly title = computed(() =>
    figuresTitle(this.texts.EARNINGS, this.texts.IN_MILLIONS, this.company.item()?.currency),
  );
  private readonly earnings = computed(() => this.company.item()?.earningsData);
  /**
   * The years decide whether there is something to show, since they become the columns.
   */
  protected readonly state = stateOfPart(this.company, () => !!this.earnings()?.years.length);
  protected readonly chart = computed(() => {
    const { years = [], qData = [] } = this.earnings() ?? {};
    // With years [2023, 2024] and qData [[5, 7], [6, 0]] the year 2023 gets [5, 6] and 2024 gets
    // [7, null], over the labels of quarters 1 and 2. A quarter with fewer figures than there are
    // years gives null too, which marks a figure as not published.
    return periodColumns({
      periods: qData.map((_, index) => this.texts.QUARTER_NUMBER.replace('|NUMBER|', String(index + 1))),
      columns: years.map((year, index) => ({
        name: String(year),
        figures: qData.map(quarter => (quarter[index] === 0 ? null : (quarter[index] ?? null))), // a quarter that is still to come reads 0
      })),
    });
  });
}
