/*
 * Puts the landing page of the builder together from a single answer that holds the customer's
 * portfolios and the samples. The table and the chart are computed from that answer and from one
 * switch for the samples, so they change together. Codes are replaced by names on the way to the
 * rows and lines. The list of built portfolios below loads its own data and only reports changes,
 * upon which the answer here is asked for again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { PortfolioSummaryRecord } from '@protocol/services/advisory-records';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { AdvisoryNames, followNames } from '../advisory-names';
import { BuilderSteps } from '../builder-steps.service';
import { builderForm, drawnLines } from '../chart-lines';
import { BuiltPortfoliosComponent } from './built-portfolios.component';
import { HowItWorksComponent } from './how-it-works.component';
import { isSample, landingLines } from './landing-lines';
import { LandingRow, PerformanceGridComponent } from './performance-grid.component';

/** Where built portfolios begin: the customer's own beside samples, and the ways to a new one. */
@Component({
  selector: 'app-portfolio-builder-landing',
  imports: [
    AnalysisCardComponent,
    BuiltPortfoliosComponent,
    DayLinesComponent,
    HowItWorksComponent,
    PerformanceGridComponent,
  ],
  template: `
    @if (landing.data()) {
      <app-port-builder-how-it-work [newUser]="!hasCustomerPortfolios()" />
    }
    <app-analysis-card [title]="texts.EXPECTED_PERFORMANCE" [state]="state()" (retry)="landing.ask()">
      <ng-template>
        @if (hasCustomerPortfolios()) {
          <p class="hint">{{ texts.PAST_OF_OWN_PORTFOLIOS }}</p>
        }
        <app-day-lines [lines]="chartData()" [label]="texts.EXPECTED_PERFORMANCE" [form]="form" />
        <app-land-page-performence-grid
          [data]="tableData()"
          [showCheckBox]="hasCustomerPortfolios()"
          (showSamples)="withSamples.set($event)"
        />
      </ng-template>
    </app-analysis-card>
    <app-built-portfolios [onlyWithRows]="true" (changed)="landing.ask()" />
  `,
  styleUrl: './portfolio-builder-landing.component.scss',
})
export class PortfolioBuilderLandingComponent extends BaseWidgetComponent {
  private readonly advisoryNames = inject(AdvisoryNames);
  private readonly builderSteps = inject(BuilderSteps);
  /**
   * Samples are asked for in every case, so the checkbox needs no new request, and a customer
   * without portfolios has something to look at.
   */
  protected readonly landing = advisoryAnswer(RovoRequestTypes.LandingPageData, customerNumber => ({
    customerNumber,
    getSamplePortfolios: 1,
  }));

  /**
   * Set by the checkbox in the grid and read by both the table and the chart.
   */
  protected readonly withSamples = signal(false);
  private readonly portfolios = computed(() => this.landing.data()?.dataList ?? []);
  /**
   * One portfolio is enough to count as there, whatever the request's own state is, so asking
   * again doesn't take a filled card away. Only without any does that state decide.
   */
  protected readonly state = computed(() => (this.portfolios().length ? 'there' : emptyState(this.landing.state())));
  protected readonly hasCustomerPortfolios = computed(() => this.portfolios().some(one => !isSample(one)));
  protected readonly tableData = computed(() => {
    // With two portfolios of his own and three samples, a customer sees two rows, or five once the
    // box is ticked. Without any of his own he sees the three samples, box or not.
    const all = this.withSamples() || !this.hasCustomerPortfolios();
    return this.portfolios()
      .filter(portfolio => all || !isSample(portfolio))
      .map(portfolio => this.row(portfolio));
  });
  /**
   * Before the first answer an empty object goes in, which gives no lines.
   */
  protected readonly chartData = computed(() =>
    drawnLines(
      landingLines(this.landing.data() ?? {}, this.withSamples(), { benchmark: key => this.advisoryNames.symbol(key) }),
    ),
  );
  /** Everything begins at 100. */
  protected readonly form = builderForm(value => formatPriceValue(value, 1));

  constructor() {
    super();
    // Passed as a function and not as a list, since there are no portfolios yet when the
    // constructor runs.
    followNames(() => this.portfolios().map(({ benchmark }) => benchmark));
  }

  private row(portfolio: PortfolioSummaryRecord): LandingRow {
    const { id, name, country, sector, benchmark } = portfolio;
    // The same page is checked for the label and opened by the button, so the two can't disagree.
    const page = isSample(portfolio) ? 'analysis' : 'own';
    // A portfolio without a benchmark keeps its empty value instead of having a name looked up.
    // The label is empty when the page can't be opened.
    return {
      page,
      id,
      name,
      country: this.advisoryNames.country(country),
      sector: this.advisoryNames.sector(sector),
      benchmark: benchmark && this.advisoryNames.symbol(benchmark),
      label: this.builderSteps.canOpen(page) ? this.texts.EXPLORE : '',
    };
  }
}
