import { Component, computed, inject, input, output } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { percentText, signedPercentText } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { dayAxis } from '@app/widget-framework/charts/day-axis';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { analysisChoice } from './analysis-choice';
import { periodLabel } from './analysis-periods';
import { ComparedReturns, stateOfReturns } from './compared-returns';
import { SettingsButtonComponent } from './settings-button.component';

/** What a portfolio has gained or lost since the beginning of a period, beside an index. */
@Component({
  selector: 'app-returns-card',
  imports: [AnalysisCardComponent, ChartComponent, SettingsButtonComponent],
  template: `
    <app-analysis-card
      [title]="title() + ' (' + period() + ')'"
      [explanation]="explanation()"
      [state]="state()"
      (retry)="retry.emit()"
    >
      <app-settings-button cardTool />
      <ng-template>
        <app-chart [options]="chartOptions()" [label]="title()" />
        <dl class="legend">
          @for (line of legend(); track line.name) {
            <div>
              <dt><i [style.background]="line.colour"></i>{{ line.name }}</dt>
              <dd class="num" [class]="line.sign">{{ line.value }}</dd>
            </div>
          }
        </dl>
      </ng-template>
    </app-analysis-card>
  `,
  styleUrl: './returns-card.component.scss',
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
  readonly retry = output();

  private readonly priceHelperService = inject(PriceHelperService);
  private readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  protected readonly period = computed(() => this.texts[periodLabel(this.choice.period())]);
  protected readonly state = computed(() => stateOfReturns(this.returns(), this.answers()));
  private readonly names = computed(() => ({
    portfolio: this.portfolio(),
    index: this.priceHelperService.getDisplaySymbolExchangeCode(...this.benchmark()),
  }));
  protected readonly chartOptions = computed(() => returnLines(this.returns(), this.names()));
  protected readonly legend = computed(() => {
    const { portfolio, index } = this.returns();
    const line = (name: string, colour: string, last = 0) => ({
      name,
      colour,
      value: signedPercentText(last),
      sign: conditionalClasses(last, 'green-text', 'red-text', 'blue-text'),
    });
    return [
      line(this.names().portfolio, 'var(--ch-portfolio)', portfolio.at(-1)?.[1]),
      line(this.names().index, 'var(--ch-benchmark)', index.at(-1)?.[1]),
    ];
  });
}

/** Two lines that begin at 0. */
function returnLines(returns: ComparedReturns, names: Readonly<Record<keyof ComparedReturns, string>>): ChartOptions {
  return ({ portfolio, benchmark }) => {
    const line = (name: keyof ComparedReturns, color: string) => ({
      type: 'line' as const,
      name: names[name],
      data: returns[name].map(([time, value]) => [time, value]),
      color,
      smooth: true,
      showSymbol: false,
      lineStyle: { width: 1.5 },
    });
    return {
      grid: { left: 36, right: 12, top: 8, bottom: 20 },
      tooltip: { trigger: 'axis', valueFormatter: value => percentText(Number(value)) },
      xAxis: dayAxis,
      yAxis: {
        type: 'value',
        scale: true,
        axisLabel: { formatter: (value: number) => percentText(value, -2) },
        splitNumber: 4,
      },
      series: [line('portfolio', portfolio), line('index', benchmark)],
    };
  };
}
