import { Component, computed, inject, signal } from '@angular/core';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { PortfolioSummaryRecord } from '@protocol/services/advisory-records';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { advisoryAnswer } from '../advisory-answer';
import { BuilderSteps } from '../builder-steps.service';
import { PerformanceLinesComponent } from '../performance-lines.component';
import { BuiltPortfoliosComponent } from './built-portfolios.component';
import { HowItWorksComponent } from './how-it-works.component';
import { isSample, landingLines } from './landing-lines';
import { LandingRow, PerformanceGridComponent } from './performance-grid.component';

const LIQUID_CASH = '1001';

/** Where built portfolios begin: the customer's own beside samples, and the ways to a new one. */
@Component({
  selector: 'app-portfolio-builder-landing',
  imports: [
    AnalysisCardComponent,
    BuiltPortfoliosComponent,
    HowItWorksComponent,
    PerformanceGridComponent,
    PerformanceLinesComponent,
  ],
  template: `
    @if (landing.data()) {
      <app-port-builder-how-it-work [newUser]="!hasCustomerPortfolios()" />
    }
    <app-analysis-card [title]="texts.PERFORMANCE" [state]="state()" (retry)="landing.ask()">
      <ng-template>
        <app-performance-lines [lines]="chartData()" [name]="texts.PERFORMANCE" [textOf]="valueText" />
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
  private readonly builderSteps = inject(BuilderSteps);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly masterDataStore = inject(PriceMasterDataStore);
  protected readonly landing = advisoryAnswer(RovoRequestTypes.LandingPageData, customerNumber => ({
    customerNumber,
    getSamplePortfolios: 1,
  }));

  protected readonly withSamples = signal(false);
  private readonly portfolios = computed(() => this.landing.data()?.dataList ?? []);
  protected readonly state = computed(() => (this.portfolios().length ? 'there' : emptyState(this.landing.state())));
  protected readonly hasCustomerPortfolios = computed(() => this.portfolios().some(one => !isSample(one)));
  protected readonly tableData = computed(() => {
    const all = this.withSamples() || !this.hasCustomerPortfolios();
    return this.portfolios()
      .filter(portfolio => all || !isSample(portfolio))
      .map(portfolio => this.row(portfolio));
  });
  protected readonly chartData = computed(() =>
    landingLines(this.landing.data() ?? {}, this.withSamples(), { benchmark: key => this.nameOf(key) }),
  );
  /** Everything begins at 100. */
  protected readonly valueText = (value: number) => formatPriceValue(value, 1);

  constructor() {
    super();
    const keys = computed(() => [...new Set(this.portfolios().map(({ benchmark }) => benchmark))]);
    const benchmarks = () =>
      keys().flatMap(key => {
        const pair = readSymbolKey(key);
        return pair ? [pair] : [];
      });
    followSymbols(benchmarks, { feeds: () => [] });
  }

  private row({ id, name, country, sector, benchmark }: PortfolioSummaryRecord): LandingRow {
    const { ALL, EXPLORE, LIQUID_CASH: cash } = this.texts;
    const sectorName = this.masterDataStore.getGicsL1Data(sector)?.shortDesc ?? sector;
    return {
      id,
      name,
      country: country === 'ALL' ? ALL : (this.masterDataStore.getCountryMeta()?.[country] ?? country),
      sector: sector === LIQUID_CASH ? cash : sector === '0' ? ALL : sectorName,
      benchmark: benchmark && this.nameOf(benchmark),
      label: this.builderSteps.canOpen('analysis') ? EXPLORE : '',
    };
  }

  /** The code of a symbol until its name is there. */
  private nameOf(key: string): string {
    const pair = readSymbolKey(key);
    const { shortDesc } = pair ? this.exchangeDataStore.getOrAddStock(pair).live() : {};
    return isKnownText(shortDesc) ? shortDesc : (pair?.[1] ?? key);
  }
}
