/*
 * Compares the valuation of the holdings with that of an exchange in a table of three ratios. The
 * symbols held and the chosen exchange together form the key with which the component asks for the
 * ratios, looks up their state and reads them. Once the answer is there it flows through ratios
 * into the rows, and from these it is decided whether the card needs its explanation. An empty
 * portfolio is never asked about.
 */
import { Component, computed, inject, untracked } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { HoldingRatiosSection } from '@protocol/price/research-records';
import { percentText } from '@app/core/formatting/number-text';
import { AllOption } from '@app/constants/filters';
import { formatNumberFilter } from '@app/core/formatting/number-display';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { Benchmarks } from '@app/stores/market-data/benchmarks/benchmarks.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { analysisChoice } from './analysis-choice';
import { BenchmarkExchanges } from './benchmark-exchanges.service';
import { PortfolioTableComponent, TableColumn, TableRow } from './portfolio-table.component';
import { SettingsButtonComponent } from './settings-button.component';

/**
 * Applies to price to earnings and price to book; the dividend yield is written by percentText.
 */
const DECIMALS = 2;
const NUMBER = 'n num';

/** How dear the holdings are, beside the shares of an exchange. */
@Component({
  selector: 'app-holdings-ratio',
  imports: [AnalysisCardComponent, PortfolioTableComponent, SettingsButtonComponent],
  template: `
    <app-analysis-card
      [title]="texts.HOLDINGS_RATIO"
      [explanation]="hasMissingRatio() ? texts.NM_DETAILS_TOOLTIP : undefined"
      [state]="state()"
      (retry)="load()"
    >
      <app-settings-button cardTool />
      <ng-template>
        <app-table [dataStream]="rows$" [columns]="columns()" [displayColumns]="['name', 'portfolio', 'benchmark']" />
      </ng-template>
    </app-analysis-card>
  `,
})
export class HoldingsRatioComponent {
  private readonly benchmarkExchanges = inject(BenchmarkExchanges);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly valuations = inject(Benchmarks).valuations;
  private readonly choice = analysisChoice();
  protected readonly texts = injectTexts();

  /**
   * Builds a new object at each run, which would count as a change every time. Comparing the JSON
   * keeps the old one while its contents are equal, so the same holdings do not set off another
   * request. The order of the symbols matters in this comparison.
   */
  private readonly compared = computed(
    () => ({
      symbols: this.portfolioDataStore.getPortfolioSymbolList(AllOption.All),
      exchange: this.choice.exchange(),
    }),
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );
  /**
   * The state is checked first because get is also what load uses to ask; before the answer is
   * there this stays undefined.
   */
  private readonly ratios = computed(() =>
    this.valuations.stateOf(this.compared()) === 'there'
      ? this.valuations.get(this.compared()).live().ratios
      : undefined,
  );
  protected readonly state = computed((): AnswerState => {
    // Without symbols the state is 'none' straight away, since no request is made that could ever
    // change it.
    const state = this.compared().symbols.length ? this.valuations.stateOf(this.compared()) : 'none';
    // An answer that came but holds no figures is shown like a missing one, not as a table of
    // empty ratios.
    return state === 'there' && !hasFigures(this.ratios()) ? 'none' : state;
  });

  protected readonly columns = computed((): readonly TableColumn[] => [
    { property: 'name' },
    { property: 'portfolio', header: this.texts.PORTFOLIO, align: NUMBER },
    {
      property: 'benchmark',
      header: `${this.benchmarkExchanges.nameOf(this.choice.exchange())} ${this.texts.MEDIAN}`,
      align: NUMBER,
    },
  ]);
  /**
   * Empty until ratios exist. The texts are finished here, so the table gets nothing but strings.
   */
  private readonly rows = computed((): readonly TableRow[] => {
    const ratios = this.ratios();
    if (!ratios) return [];
    const { PRICE_TO_EARNINGS, PRICE_TO_BOOK, DIVIDEND_YIELD } = this.texts;
    const row = (name: string, portfolio: string, benchmark: string) => ({ name, portfolio, benchmark });
    return [
      row(PRICE_TO_EARNINGS, this.ratio(ratios.portfolioPER), this.ratio(ratios.exchangePER)),
      row(PRICE_TO_BOOK, this.ratio(ratios.portfolioPBR), this.ratio(ratios.exchangePBR)),
      row(DIVIDEND_YIELD, yieldText(ratios.portfolioDY), yieldText(ratios.exchangeDY)),
    ];
  });
  /**
   * The table takes a stream, not a signal. toObservable needs an injection context, which a field
   * initialiser has.
   */
  protected readonly rows$ = toObservable(this.rows);
  /**
   * Looks for a cell that equals the NM text exactly, as ratio() writes it, so the explanation
   * appears only when the table contains one.
   */
  protected readonly hasMissingRatio = computed(() =>
    this.rows().some(row => Object.values(row).includes(this.texts.NM)),
  );

  constructor() {
    whileInView(() => {
      // Reading compared here makes new symbols or another exchange lead to a new request, while
      // an empty portfolio leads to none.
      if (this.compared().symbols.length) this.load();
    });
  }

  protected load(): void {
    // Untracked, so that asking adds no dependency of its own; the retry button of the card calls
    // this as well.
    this.valuations.get(untracked(this.compared));
  }

  /** Without earnings or a book value above 0 there is none. */
  private ratio(value: number): string {
    // With 15.237 the figure is written with two decimals; 0, -4 and NaN all fail the comparison
    // and give the NM text.
    return value > 0 ? formatNumberFilter(value, DECIMALS) : this.texts.NM;
  }
}

/**
 * The yield arrives as a fraction: 0.034 is passed on as 3.4 per cent.
 */
function yieldText(fraction: number): string {
  return percentText(fraction * 100);
}

/** Of the holdings or of the exchange. */
function hasFigures(ratios: HoldingRatiosSection | undefined): boolean {
  if (!ratios) return false;
  const { portfolioPER, portfolioPBR, portfolioDY, exchangePER, exchangePBR, exchangeDY } = ratios;
  // One side with a sum above 0 is enough. If all six are 0, there is nothing to compare.
  return portfolioPER + portfolioPBR + portfolioDY > 0 || exchangePER + exchangePBR + exchangeDY > 0;
}
