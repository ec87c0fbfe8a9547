/*
 * Shows two lines in one card, the returns of a portfolio and those of an index, which its owner
 * has compared beforehand; no report is requested here. The state of the card is made from the
 * returns together with the states of the answers behind them. The title names the day from which
 * the portfolio counts, or the chosen period as long as its line has no points.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserSettings } from '@app/config/user-settings';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { isolateDay } from '@app/core/formatting/isolate';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { DayLine, returnsForm } from '@app/widget-framework/charts/day-lines';
import { DayLinesComponent } from '@app/widget-framework/charts/day-lines.component';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { analysisChoice } from './analysis-choice';
import { periodLabel } from './analysis-periods';
import { ComparedReturns, stateOfReturns } from './compared-returns';
import { SettingsButtonComponent } from './settings-button.component';

/** What a portfolio has gained or lost since the beginning of a period, beside an index. */
@Component({
  selector: 'app-returns-card',
  imports: [AnalysisCardComponent, DayLinesComponent, SettingsButtonComponent],
  template: `
    <app-analysis-card
      [title]="title() + ' (' + period() + ')'"
      [explanation]="explanation()"
      [state]="state()"
      (retry)="retry.emit()"
    >
      <app-settings-button cardTool />
      <ng-template>
        <app-day-lines [lines]="lines()" [label]="title()" [form]="form" />
      </ng-template>
    </app-analysis-card>
  `,
  styles: ':host { display: flex; flex: 1; flex-direction: column; min-height: 0; }',
})
export class ReturnsCardComponent {
  readonly title = input.required<string>();
  readonly explanation = input<string>();
  readonly returns = input.required<ComparedReturns>();
  /** What the line of the portfolio is called. */
  readonly portfolio = input.required<string>();
  readonly benchmark = input.required<SymbolPair>();
  /** Of the answers from which the returns are made. */
  readonly answers = input.required<readonly DataState[]>();
  /**
   * The card can't load the returns itself, so its owner has to ask again for what stands behind
   * the answers.
   */
  readonly retry = output();

  private readonly dateTexts = inject(DateTexts);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  /** Its first day: the portfolio may be younger than the period. The lines begin at the end of the day before. */
  protected readonly period = computed(() => {
    // The first point is taken as the earliest, so the points have to come in the order of time.
    const [start] = this.returns().portfolio;
    // An empty line has no day to name, so the title falls back to the period that was chosen.
    if (!start) return this.texts[periodLabel(this.choice.period())];
    // A first point on 31 December gives 1 January: that point is only the level from which the
    // first day is measured.
    const first = start[0] + TimeIntervals.MilliSecondPerDay;
    const day = this.dateTexts.convertMillisecondsToDate(first, UserSettings.dateTime.defaultDateFormat);
    return this.texts.SINCE_DAY.replace('|DATE|', isolateDay(day));
  });
  protected readonly state = computed(() => stateOfReturns(this.returns(), this.answers()));
  protected readonly form = returnsForm;
  protected readonly lines = computed((): readonly DayLine[] => {
    const { portfolio, index } = this.returns();
    // The index is named by its symbol, and as this is read inside the computed, another benchmark
    // renames the line.
    const benchmark = this.priceHelperService.getDisplaySymbolExchangeCode(...this.benchmark());
    return [
      { name: this.portfolio(), points: portfolio, colour: 'var(--ch-portfolio)' },
      { name: benchmark, points: index, colour: 'var(--ch-benchmark)' },
    ];
  });
}
