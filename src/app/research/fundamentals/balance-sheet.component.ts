/*
 * Draws the total assets and total liabilities of a company as pairs of columns, period by period.
 * One followed record feeds the whole card: its currency goes into the title, its labels decide
 * whether there is something to show, and its figures go through periodColumns into the chart
 * options. As these are computed signals, a new record renews them together.
 */
import { Component, computed } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { stateOfPart } from '@app/widget-framework/widget/follow-answer';
import { followFundamentals } from '../profile/follow-profile';
import { figuresTitle } from './figures-title';
import { periodColumns } from './period-columns';

/** What the company owns and owes. */
@Component({
  selector: 'app-fd-balance-sheet',
  imports: [AnalysisCardComponent, ChartComponent],
  template: `
    <app-analysis-card [title]="title()" [state]="state()" (retry)="company.retry()">
      <ng-template><app-chart [options]="chart()" [label]="texts.BALANCE_SHEET" /></ng-template>
    </app-analysis-card>
  `,
})
export class BalanceSheetComponent {
  protected readonly texts = injectTexts();
  protected readonly company = followFundamentals();
  /**
   * Until a record is there the currency is undefined, and the brackets hold the scale alone.
   */
  protected readonly title = computed(() =>
    figuresTitle(this.texts.BALANCE_SHEET, this.texts.IN_BILLIONS, this.company.item()?.currency),
  );
  private readonly series = computed(() => this.company.item()?.balanceSheetData);
  /**
   * The labels decide: without periods the part counts as empty, whatever the figures are.
   */
  protected readonly state = stateOfPart(this.company, () => !!this.series()?.labels.length);
  protected readonly chart = computed(() => {
    // The defaults keep this working while there is no record; the chart then has no periods and
    // no figures.
    const { labels = [], totalAssets = [], totalLiabilities = [] } = this.series() ?? {};
    // Figures and periods belong together by position: the third of totalAssets stands over the
    // third label, so the lists have to keep the same order.
    return periodColumns({
      periods: labels,
      columns: [
        { name: this.texts.ASSETS, figures: totalAssets },
        { name: this.texts.LIABILITIES, figures: totalLiabilities },
      ],
    });
  });
}
