/*
 * Shows how a draft would have done: its figures as a table, and its value beside what it is
 * compared with as lines over a chosen period. The draft and its charts are read once from the
 * investment data store while the component is built, so the draft has to be there before; without
 * one, the figures and periods stay empty. The number of holdings comes from a separate answer and
 * joins the table when that is there. Choosing another period only picks another chart of the same
 * draft.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { formatPriceValue, rewriteNumber } from '@app/core/formatting/number-text';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { AdvisoryNames, followNames } from '../advisory-names';
import { BuilderSteps } from '../builder-steps.service';
import { builderForm, drawnLines } from '../chart-lines';
import { LIQUID_CASH } from '../invest/breakdown-shares';
import { InvestmentDataService } from '../investment-data.service';
import { analysisLines } from './analysis-charts';
import { backTestPeriods } from './back-test-periods';
import { StepEndComponent } from './step-end.component';

const USUAL_PERIOD = '1YR';
/** In the table, after the figures that say the most. */
const PLACE_OF_HOLDINGS = 3;

/** How a draft would have done until today. */
@Component({
  selector: 'app-portfolio-builder-expected-performance',
  imports: [AnalysisCardComponent, DayLinesComponent, ExplainedNameComponent, SelectFieldComponent, StepEndComponent],
  templateUrl: './expected-performance.component.html',
  styleUrls: ['./compose.scss', './expected-performance.component.scss'],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioBuilderExpectedPerformanceComponent extends BaseWidgetComponent {
  private readonly advisoryNames = inject(AdvisoryNames);
  private readonly builderSteps = inject(BuilderSteps);
  private readonly investmentDataStore = inject(InvestmentDataService);

  /** It stays on the page while that closes. */
  private readonly draft = this.investmentDataStore.hpCreateResponseData;
  protected readonly name = this.investmentDataStore.origin?.name ?? '';
  /**
   * Without a draft the function gives undefined instead of the fields of a request.
   */
  private readonly details = advisoryAnswer(
    RovoRequestTypes.PortfolioDetails,
    () => this.draft && { draftId: this.draft.draftPortfolioId, amount: this.draft.minPortfolioSize },
  );
  /**
   * Cash stands among the breakdowns but is no holding, so it isn't counted. Undefined means that
   * there is no answer to count yet, which differs from a count of 0.
   */
  private readonly numberOfHoldings = computed(
    () => this.details.data()?.tickerBreakdowns?.filter(({ key }) => key !== LIQUID_CASH).length,
  );
  protected readonly dataSourceList = computed(() => {
    const figures = (this.draft?.summary ?? []).map(figure => ({
      ...figure,
      label: this.texts[figure.label] ?? figure.label,
      value: rewriteNumber(figure.value),
    }));
    const holdings = this.numberOfHoldings();
    if (holdings === undefined) return figures;
    // The row becomes the fourth; if there are fewer than three figures, toSpliced puts it at the
    // end.
    return figures.toSpliced(PLACE_OF_HOLDINGS, 0, {
      label: this.texts.NUM_OF_HOLDINGS,
      value: String(holdings),
      tooltip: '',
    });
  });

  private readonly charts = this.draft?.backTest ?? {};
  /**
   * Keeps the order of backTestPeriods, from the shortest to the longest, on which the choice of
   * the first period below relies.
   */
  private readonly offered = backTestPeriods.filter(({ key }) => this.charts[key]);
  protected readonly periods = computed(() =>
    this.offered.map(({ key, label }) => ({ value: key, viewValue: this.texts[label] })),
  );
  /**
   * One year if the draft has a chart for it, otherwise the longest period offered: with charts
   * for 1MO and 6MO it begins with 6MO. If none is offered the key is empty and no lines are
   * drawn.
   */
  protected readonly period = signal(this.charts[USUAL_PERIOD] ? USUAL_PERIOD : (this.offered.at(-1)?.key ?? ''));
  protected readonly lines = computed(() =>
    drawnLines(
      analysisLines(this.charts[this.period()], 'value', {
        portfolio: this.name,
        benchmark: key => this.advisoryNames.symbol(key),
      }),
    ),
  );
  protected readonly chartState = this.offered.length > 0 ? 'there' : 'none';
  /** Everything begins at 100. */
  protected readonly form = builderForm(value => formatPriceValue(value, 2));

  constructor() {
    super();
    // Given as a function because the columns, and with them the keys that need a name, change
    // with the chosen period.
    followNames(() => this.charts[this.period()]?.head ?? []);
  }

  protected goOn(): void {
    this.builderSteps.open('details');
  }
}
