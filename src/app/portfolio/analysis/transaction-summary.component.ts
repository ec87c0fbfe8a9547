/*
 * Turns a summary of single figures into rows with two sides, the effect on the cash and the
 * effect on the holdings. A fixed list says which figure fills which side of which row. The report
 * is asked for by currency and period, while its figures are read from the portfolio store. Rows
 * in which nothing happened are dropped, and the totals are summed over the rows that remain.
 */
import { Component, computed, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TranslationKey } from '@app/core/localization/translations';
import { transactionFigures } from '@app/stores/trading/advanced-portfolio/transaction-summary-entity';
import { sumOf } from '@app/stores/trading/money/amounts';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { shownAmounts } from '../shares/shown-amounts';
import { analysisChoice } from './analysis-choice';
import { periodLabel } from './analysis-periods';
import { followReport } from './follow-report';
import { SettingsButtonComponent } from './settings-button.component';

/**
 * It ties the list below to the figures that exist: a name that isn't among them doesn't compile.
 */
type Figure = keyof ReturnType<typeof transactionFigures>;

/** What changed the cash, and what the value of the holdings. */
const movements: readonly { readonly label: TranslationKey; readonly cash?: Figure; readonly holdings?: Figure }[] = [
  { label: 'BUYING', cash: 'buyingCashReduction', holdings: 'buyingHoldingVal' },
  { label: 'SELLING', cash: 'sellingCashAddition', holdings: 'sellingHoldingVal' },
  { label: 'DIVIDENDS', cash: 'cashDividends', holdings: 'holdingDividends' },
  { label: 'DEPOSITS', cash: 'deposits' },
  { label: 'WITHDRAWALS', cash: 'withdrawals' },
  { label: 'REFUNDS', cash: 'refundsVal' },
  { label: 'CHARGES', cash: 'charges' },
  { label: 'HOLD_ADJSMNT', holdings: 'holdingAdjustments' },
  { label: 'HOLD_SPLITS', holdings: 'holdingSplits' },
];

/** What moved the portfolio during a period: trades, payments and charges, each by its effect. */
@Component({
  selector: 'app-transaction-summary',
  imports: [AnalysisCardComponent, SettingsButtonComponent],
  templateUrl: './transaction-summary.component.html',
})
export class TransactionSummaryComponent {
  private readonly amounts = shownAmounts();
  private readonly choice = analysisChoice();
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  protected readonly texts = injectTexts();

  protected readonly report = followReport(TradeRequests.TransactionSummary, () => [
    { currency: this.amounts.currency(), period: this.choice.period() },
  ]);
  protected readonly title = computed(() => `${this.texts.TRANSACTION_SUMMARY} (${this.amounts.currency()})`);
  /** Whatever portfolio is chosen above the holdings: the report is one of all. */
  protected readonly period = computed(
    () => `${this.texts[periodLabel(this.choice.period())]} · ${this.texts.ALL_ACCOUNTS}`,
  );
  /** Without those that did not happen. */
  protected readonly rows = computed(() => {
    const summary = this.portfolioDataStore.transactionSummary.live();
    // A side that a movement doesn't have stays undefined, which is shown as an empty text, while
    // a figure of 0 is formatted like other amounts.
    const valueOf = (figure: Figure | undefined) => (figure ? summary[figure] : undefined);
    // The order is that of the list, not of size. A row needs one side that is neither missing nor
    // 0: cash 0 with holdings 25 stays, cash 0 without holdings goes.
    return movements
      .map(({ label, cash, holdings }) => ({ label, cash: valueOf(cash), holdings: valueOf(holdings) }))
      .filter(({ cash, holdings }) => !!cash || !!holdings);
  });
  /**
   * A missing side counts as 0: a deposit of 100 and a split worth 5 come to 100 in cash and 5 in
   * holdings.
   */
  protected readonly total = computed(() => ({
    cash: sumOf(this.rows().map(({ cash = 0 }) => cash)),
    holdings: sumOf(this.rows().map(({ holdings = 0 }) => holdings)),
  }));

  protected textOf(amount: number | undefined): string {
    return amount === undefined ? '' : formatPriceValue(amount, this.amounts.decimals());
  }

  protected colourOf(amount: number | undefined): string {
    // The text is judged and not the number, so that the colour goes with what is shown after
    // formatting.
    return conditionalClasses(this.textOf(amount), 'green-text', 'red-text');
  }
}
