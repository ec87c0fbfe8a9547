/*
 * Shows the past of one portfolio, which the id in the address names: its lines, what each holding
 * has gained or lost, and its shares by holding, sector and country. Two answers feed the page,
 * one with the performance and one with the list in which the name and the kind of the portfolio
 * are found, and the page counts as ready when both are there. What is shown is computed from
 * them, so it follows a new answer, a new id or another chart type. From here a portfolio can also
 * serve as the model of a new draft.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate, isolateDay } from '@app/core/formatting/isolate';
import { formatPriceValue, percentText } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { sumOf } from '@app/stores/trading/money/amounts';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { waterfallChart } from '@app/widget-framework/charts/waterfall';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { AdvisoryNames, followNames } from '../advisory-names';
import { BuilderSteps } from '../builder-steps.service';
import { builderForm, drawnLines, timeOfDay } from '../chart-lines';
import { DraftCreation } from '../draft-creation';
import { LIQUID_CASH, breakdownShares, sharesOf } from '../invest/breakdown-shares';
import { isSample } from '../landing/landing-lines';
import { PortfolioRingsComponent } from '../portfolio-rings.component';
import { ChartType, analysisLines, pnlColumns } from './analysis-charts';
import { StepEndComponent } from './step-end.component';

/** How a ready portfolio, or one of the customer's own, has done and what it consists of. */
@Component({
  selector: 'app-portfolio-builder-portfolio-analysis',
  imports: [
    AnalysisCardComponent,
    ChartComponent,
    ChoiceFieldComponent,
    DataStateComponent,
    DayLinesComponent,
    PortfolioRingsComponent,
    StepEndComponent,
  ],
  templateUrl: './portfolio-analysis.component.html',
  styleUrls: ['./compose.scss', './portfolio-analysis.component.scss'],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioBuilderPortfolioAnalysisComponent extends BaseWidgetComponent {
  private readonly advisoryNames = inject(AdvisoryNames);
  private readonly builderSteps = inject(BuilderSteps);
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly creation = new DraftCreation();

  /**
   * requireSync throws if there is no value at once; the route replays its current parameters on
   * subscription, so the signal starts without an undefined state.
   */
  private readonly parameters = toSignal(this.route.queryParamMap, { requireSync: true });
  private readonly portfolioId = computed(() => this.parameters().get('id') ?? '');
  protected readonly performance = advisoryAnswer(RovoRequestTypes.PortfolioPerformance, customerNumber => ({
    customerNumber,
    modelPortfolioId: this.portfolioId(),
  }));
  /** Tells what it is called, and whose it is. */
  protected readonly portfolios = advisoryAnswer(RovoRequestTypes.LandingPageData, customerNumber => ({
    customerNumber,
    getSamplePortfolios: 1,
  }));
  protected readonly portfolio = computed(() =>
    this.portfolios.data()?.dataList?.find(({ id }) => id === this.portfolioId()),
  );
  /**
   * Also false while the portfolio isn't found, so until then the texts are those for one of the
   * customer's own.
   */
  protected readonly isModel = computed(() => {
    const portfolio = this.portfolio();
    return !!portfolio && isSample(portfolio);
  });
  /**
   * The first state other than "there" speaks for both answers, and that of the performance goes
   * before that of the list.
   */
  protected readonly state = computed(() => {
    const states = [this.performance.state(), this.portfolios.state()];
    return emptyState(states.find(state => state !== 'there') ?? 'there');
  });

  protected readonly chartType = signal<ChartType>('value');
  protected readonly chartTypes = computed(() => [
    { value: 'value' as const, viewValue: this.texts.VALUE },
    { value: 'weight' as const, viewValue: this.texts.WEIGHT },
  ]);
  /**
   * The decisions are counted in days like the rows of the chart, so both go through timeOfDay to
   * meet on the same axis. They are marked on the portfolio's own line and not on a benchmark.
   */
  protected readonly chartDataArray = computed(() => {
    const { decisionData = [], performanceData } = this.performance.data() ?? {};
    const marks = decisionData.map(({ date, text }) => ({ time: timeOfDay(date), text }));
    const lines = analysisLines(performanceData, this.chartType(), {
      portfolio: this.portfolio()?.name ?? '',
      benchmark: key => this.advisoryNames.symbol(key),
    });
    return drawnLines(lines.map(line => (line.isBenchmark ? line : { ...line, marks })));
  });
  /**
   * A weight is a share in percent, so its form also sets 100 as the most; values have no such
   * limit.
   */
  protected readonly form = computed(() =>
    this.chartType() === 'value'
      ? builderForm(value => formatPriceValue(value, 2))
      : { ...builderForm(value => percentText(value)), most: 100 },
  );

  private readonly pnlData = computed(() => this.performance.data()?.pnlData);
  protected readonly currency = computed(() => this.pnlData()?.currency ?? '');
  protected readonly pnlChart = computed(() => {
    const { PORTFOLIO: label, TOTAL_PORTFOLIO: name, OTHERS } = this.texts;
    // OTHERS gathers several holdings and is no symbol, so its name comes from the texts.
    const nameOf = (code: string) => (code === 'OTHERS' ? OTHERS : this.advisoryNames.symbol(code));
    const columns = pnlColumns(this.pnlData()?.list ?? [], nameOf, { label, name });
    return waterfallChart(columns, amount => this.priceHelperService.moneyText(amount, this.currency()));
  });
  /**
   * No answer and an empty list both lead to "none".
   */
  protected readonly pnlState = computed(() => (this.pnlData()?.list.length ? 'there' : 'none'));

  /** The line goes back to before he has bought it, and reads like his own gain. */
  protected readonly ownGain = computed(() => {
    const gain = this.priceHelperService.moneyText(this.pnlData()?.total ?? 0, this.currency());
    // The replacement is a function because in a plain string a dollar sign can begin a pattern
    // such as $&, and the text of an amount might contain one.
    return this.texts.PAST_OF_OWN_PORTFOLIO.replace('|AMOUNT|', () => isolate(gain));
  });

  private readonly holdings = computed(() => this.performance.data()?.holdingData ?? []);
  /** On which amount the gain is reckoned: what all is worth without it. */
  protected readonly putIn = computed(() => {
    // Adds up the worth of the holdings, cash included if it is listed, and takes off the total
    // gain: holdings worth 1,100 with a gain of 100 give 1,000. A loss is negative and so raises
    // the amount.
    const amount = sumOf([...this.holdings().map(({ VAL }) => VAL), -(this.pnlData()?.total ?? 0)]);
    // The day named in the text is that of the first row, which relies on the rows beginning with
    // the oldest.
    const [first] = this.performance.data()?.performanceData?.data ?? [];
    const day = writeDate(timeOfDay(first?.['date'] ?? 0), dateTimeFormats.defaultDateFormat);
    const text = this.isModel() ? this.texts.GAIN_OF_MODEL : this.texts.GAIN_OF_OWN;
    return text
      .replace('|AMOUNT|', () => isolate(this.priceHelperService.moneyText(amount, this.currency())))
      .replace('|DAY|', () => isolateDay(day));
  });
  /**
   * Cash is given 0 shares, so noteOf writes its worth without a line for the number.
   */
  protected readonly tickerShares = computed(() =>
    sharesOf(
      this.holdings().map(({ ID: code, PER: weight, VAL: worth, SHARES: shares }) => ({
        code,
        label: this.advisoryNames.symbol(code),
        weight,
        note: this.noteOf(worth, code === LIQUID_CASH ? 0 : shares),
      })),
    ),
  );
  protected readonly sectorShares = computed(() =>
    this.breakdown(this.performance.data()?.sectorData, code => this.advisoryNames.sector(code)),
  );
  protected readonly countryShares = computed(() =>
    this.breakdown(this.performance.data()?.countryData, code => this.advisoryNames.country(code)),
  );

  constructor() {
    super();
    // The holdings and the columns of the chart are both shown by name, and the columns include
    // the keys of benchmarks that need not be among the holdings.
    followNames(() => [
      ...this.holdings().map(({ ID }) => ID),
      ...(this.performance.data()?.performanceData?.head ?? []),
    ]);
  }

  protected onBackClick(): void {
    this.builderSteps.open('');
  }

  protected onPortfolioDetailsClick(): void {
    this.builderSteps.showPortfolios();
  }

  /**
   * Starts a draft with this portfolio as its model. Nothing happens while the portfolio, and so
   * its name, is unknown.
   */
  protected onInvestClick(): void {
    const { id: modelPortfolioId, name: modelPortfolioName } = this.portfolio() ?? {};
    if (modelPortfolioName) void this.creation.create('conventional', { modelPortfolioId, modelPortfolioName });
  }

  /**
   * The worth and, on a second line, the number of shares; a number of 0 leaves that line out.
   */
  private noteOf(worth: number, shares: number): string {
    const amount = this.priceHelperService.moneyText(worth, this.currency());
    return shares ? `${amount}\n${this.priceHelperService.sizeText(shares)}` : amount;
  }

  private breakdown(
    parts: readonly { readonly ID: string; readonly PER: number }[] = [],
    nameOf: (code: string) => string,
  ) {
    // Turns the list into weights by code, so that [{ ID: 'US', PER: 60 }] becomes { US: 60 }. A
    // code that came twice would keep its last weight, and codes that are whole numbers lose the
    // order of the list, since an object lists such keys in ascending order.
    const weights = Object.fromEntries(parts.map(({ ID, PER }) => [ID, PER]));
    return breakdownShares(weights, { nameOf, others: this.texts.OTHERS });
  }
}
