/*
 * Shows the dividends of a period as a bar chart and a grid, and exports them to a spreadsheet.
 * The period and the header's cash account make up the request; the answer is read from the
 * portfolio store, and `rows` converts, completes and sorts it. Chart, grid and export all draw on
 * `rows`, so they agree in content and order. A change of the header's currency recomputes `rows`
 * from what the store already holds.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TradeRequests } from '@protocol/trade/requests';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { DividendRow, dividendSymbol } from '@app/stores/trading/advanced-portfolio/dividend-rows';
import { ChartComponent } from '@app/widget-framework/charts/chart.component';
import { date, money, price, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { wireDay } from '@app/widget-framework/shared-controls/day-span';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followReport } from '../analysis/follow-report';
import { LeftOutComponent } from '../shares/left-out.component';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { dividendBars } from './dividend-bars';
import { PeriodFieldComponent } from './period-field.component';
import { chosenPeriod, dividendPeriods } from './periods';
import { ShownInstrument, shownInstruments } from './shown-instruments';

/** What one share has brought is as small as a price, and at least as exact as the amounts that it comes to. */
type ShownDividend = DividendRow & Pick<ShownInstrument, 'decimalPlaces' | 'isInPercent'>;

/** The dividends that the customer's cash accounts have received during a period. */
@Component({
  selector: 'app-adv-portfolio-collected-dividends',
  imports: [ChartComponent, GridComponent, LeftOutComponent, MatButton, PeriodFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header [largeHeader]="true">
        <app-period-field [period]="period" />
        <span class="grow"></span>
        <button matButton type="button" [disabled]="!rows().length" (click)="exportToExcel()">
          {{ texts.EXPORT_TO_EXCEL }}
        </button>
      </widget-header>
      <widget-body>
        @if (rows().length) {
          <app-chart [options]="chartOptions()" [label]="texts.DIVIDENDS" />
        }
        <app-grid
          [columnDefs]="columns()"
          [rowData]="rows()"
          [groupIncludeTotalFooter]="true"
          [state]="report.state()"
          (retry)="report.load()"
        />
        <app-left-out [currencies]="leftOut()" />
      </widget-body>
    </widget-holder>
  `,
  styles: `
    widget-body {
      display: flex;
      flex-direction: column;
    }
    app-chart {
      flex: 0 1 180px;
      min-height: 100px;
    }
    app-grid {
      flex: 1;
      min-height: 200px;
    }
    app-left-out {
      padding-inline: var(--sp-2);
    }
  `,
})
export class AdvPortfolioCollectedDividendsComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly excelExportService = inject(ExcelExportService);
  private readonly instrumentOf = shownInstruments(this.selectedCurrency);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  protected readonly period = chosenPeriod(dividendPeriods);
  /**
   * The currency isn't part of this request, since `rows` names it to the store when it reads the
   * dividends.
   */
  protected readonly report = followReport(TradeRequests.AdvancedPortfolioDividends, () => {
    const { fromDate, toDate } = this.period.span();
    return [{ startDate: wireDay(fromDate), endDate: wireDay(toDate), cashAccounts: this.selectedCashAcc() }];
  });
  /** Amounts in the currency of the header, the first dividend first. */
  protected readonly rows = computed((): readonly ShownDividend[] => {
    // Whatever the store holds while an answer is awaited or has failed isn't shown. An empty list
    // also hides the chart and disables the export button.
    if (this.report.state() !== 'there') return [];
    const currency = this.selectedCurrency();
    // A currency without known decimals counts as 0, which leaves the decimals of the instrument
    // in force below.
    const currencyDecimals = this.priceMasterDataStore.getCurrencyDecimals(currency) ?? 0;
    // `map` makes a new array, so the sorting at the end, which works in place, doesn't reorder
    // the array that the store returns.
    return this.portfolioDataStore
      .getDividendsData(currency)
      .map(row => {
        // The larger number of decimals wins: an instrument with 2 in a currency with 3 is shown
        // with 3. `currency` is overwritten with the header's, to match the converted amounts.
        const { decimalPlaces, isInPercent } = this.instrumentOf([row.exchangeCode, row.symbolCode]);
        return { ...row, currency, isInPercent, decimalPlaces: Math.max(decimalPlaces, currencyDecimals) };
      })
      .sort(({ exDividendDate: one = '' }, { exDividendDate: other = '' }) => one.localeCompare(other));
  });
  protected readonly leftOut = computed(() =>
    this.portfolioDataStore.currenciesLeftOutOfReport('dividends', this.selectedCurrency()),
  );
  /**
   * Bars follow the order of `rows`, which goes by the ex-dividend date; a dividend without one
   * counts as '' and comes first.
   */
  protected readonly chartOptions = computed(() => dividendBars(this.rows(), this.decimals()));
  protected readonly columns = computed((): readonly GridColumn<ShownDividend>[] => {
    // Gross and received values can be summed because `rows` has put them all into one currency.
    // The dividend per share has no sum, as adding it up over different shares would mean nothing.
    const decimals = this.decimals();
    const received = money<ShownDividend>('receivedValue', 'RECEIVED_VALUE', { width: 110, aggFunc: 'sum', decimals });
    const paid = date<ShownDividend>('paymentDate', 'PAYMENT_DATE', { width: 100 });
    // This column also carries the word for the total in the footer, so it belongs in both the
    // short and the full list of columns.
    const stock = text<ShownDividend>('stockName', 'STOCK', { width: 140, totalOf: () => this.texts.TOTAL });
    // Phones get three columns; the received value stays among them, so the total is still there.
    if (this.isMobileDevice) return [paid, stock, received];
    return [
      paid,
      stock,
      quantity('shares', 'QUANTITY', { width: 100 }),
      price('dividendValue', 'DIVIDEND', { width: 120 }),
      money('grossValue', 'GROSS_VALUE', { width: 120, aggFunc: 'sum', decimals }),
      received,
      text('currency', 'CURRENCY', { width: 80 }),
    ];
  });

  constructor() {
    super();
    // The symbols come from the store's own list rather than from `rows`, so they depend neither
    // on the state of the report nor on the currency of the header.
    followSymbols(() => this.portfolioDataStore.dividendsData.map(dividendSymbol), { feeds: () => [] });
  }

  /** The columns of the list and the name of each dividend, with whole amounts: who reckons on rounds by himself. */
  protected exportToExcel(): void {
    const { PAYMENT_DATE, STOCK, NAME, QUANTITY, DIVIDEND, GROSS_VALUE, RECEIVED_VALUE, CURRENCY } = this.texts;
    // The translated headings serve as keys of each row, so two headings with the same text would
    // collapse into one column. Missing texts become '' and missing numbers 0, which gives each
    // row the same keys.
    const rows = this.rows().map(row => ({
      [PAYMENT_DATE]: row.paymentDate ?? '',
      [STOCK]: row.stockName ?? '',
      [NAME]: row.name ?? '',
      [QUANTITY]: row.shares ?? 0,
      [DIVIDEND]: row.dividendValue ?? 0,
      [GROSS_VALUE]: row.grossValue ?? 0,
      [RECEIVED_VALUE]: row.receivedValue ?? 0,
      [CURRENCY]: row.currency ?? '',
    }));
    // The promise isn't awaited: the click handler returns at once, and nothing here reacts to its
    // outcome.
    void this.excelExportService.exportExcel(rows, 'dividends');
  }
}
