/*
 * Draws revenue and net income as columns and the profit margin as a line across the same periods.
 * The followed record supplies the currency for the title, the labels that decide the state, and
 * the figures that periodColumns turns into chart options. The parts are computed signals, so they
 * change together with the record.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { figuresTitle } from './figures-title';
import { periodColumns } from './period-columns';

/** What the company has taken in, and what was left of it. */
@Component({
  selector: 'app-fd-income-statement',
  imports: [AnalysisCardComponent, ChartComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="state()" (retry)="company.retry()">
      <ng-template><app-chart [options]="chart()" [label]="texts.INCOME_STATEMENT" /></ng-template>
    </app-analysis-card>
  `,
})
export class IncomeStatementComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  protected readonly title = computed(() =>
    figuresTitle(this.texts.INCOME_STATEMENT, this.texts.IN_BILLIONS, this.company.item()?.currency),
  );
  private readonly series = computed(() => this.company.item()?.incomeStatementData);
  /**
   * Retry asks for the whole record again, while this state looks at the income statement alone.
   */
  protected readonly state = stateOfPart(this.company, () => !!this.series()?.labels.length);
  protected readonly chart = computed(() => {
    // While there is no record the empty defaults give a chart without periods.
    const { labels = [], revenue = [], netIncome = [], profitMargin = [] } = this.series() ?? {};
    // The three lists are matched to the labels by position. Passing a line makes periodColumns
    // widen the right margin from 8 to 40 for the labels of a second axis: a margin of 12 per cent
    // would hardly show on the axis of the amounts.
    return periodColumns({
      periods: labels,
      columns: [
        { name: this.texts.REVENUE, figures: revenue },
        { name: this.texts.NET_INCOME, figures: netIncome },
      ],
      line: { name: this.texts.PROFIT_MARGIN, figures: profitMargin },
    });
  });
}
