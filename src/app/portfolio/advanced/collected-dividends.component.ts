import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SymbolPair } from '@protocol/price/symbol-key';
import { TradeRequests } from '@protocol/trade/requests';
import { roundNumber } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { DividendRow, dividendSymbol } from '@app/stores/trading/advanced-portfolio/dividend-rows';
import { date, money, quantity, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { followReport } from '../analysis/follow-report';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { PeriodFieldComponent } from './period-field.component';
import { chosenPeriod, dividendPeriods } from './periods';

/** The columns of the file, with their titles. */
const exported: readonly (readonly [field: keyof DividendRow, title: TranslationKey])[] = [
  ['paymentDate', 'PAYMENT_DATE'],
  ['stockName', 'STOCK'],
  ['shares', 'SHARES'],
  ['dividendValue', 'DIVIDEND'],
  ['grossValue', 'GROSS_VALUE'],
  ['receivedValue', 'RECEIVED_VALUE'],
  ['currency', 'CURRENCY'],
];

/** The dividends that the customer's cash accounts have received during a period. */
@Component({
  selector: 'app-adv-portfolio-collected-dividends',
  imports: [GridComponent, MatButton, PeriodFieldComponent, WIDGET_FRAME],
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
        <app-grid
          height="100%"
          [columnDefs]="columns()"
          [rowData]="rows()"
          [groupIncludeTotalFooter]="true"
          [autoWidth]="true"
          [state]="report.state()"
          (retry)="report.load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class AdvPortfolioCollectedDividendsComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly excelExportService = inject(ExcelExportService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  protected readonly period = chosenPeriod(dividendPeriods);
  protected readonly report = followReport(TradeRequests.AdvancedPortfolioDividends, () => [
    ...this.period.days(),
    this.selectedCashAcc(),
  ]);
  private readonly symbols = computed(() => this.portfolioDataStore.dividendsData.map(dividendSymbol));
  /** Amounts in the currency of the header, the first dividend first. */
  protected readonly rows = computed((): readonly DividendRow[] => {
    if (this.report.state() !== 'there') return [];
    for (const symbol of this.symbols()) this.exchangeDataStore.getOrAddStock(symbol).live();
    const currency = this.selectedCurrency();
    return this.portfolioDataStore
      .getDividendsData(currency)
      .map(row => ({ ...row, currency }))
      .sort(({ exDividendDate: one = '' }, { exDividendDate: other = '' }) => one.localeCompare(other));
  });
  protected readonly columns = computed((): readonly GridColumn<DividendRow>[] => {
    const decimals = this.decimals();
    const received = money<DividendRow>('receivedValue', 'RECEIVED_VALUE', { width: 110, aggFunc: 'sum', decimals });
    const paid = date<DividendRow>('paymentDate', 'PAYMENT_DATE', { width: 100 });
    const stock = text<DividendRow>('stockName', 'STOCK', { width: 140, totalOf: () => this.texts.TOTAL });
    if (this.isMobileDevice) return [paid, stock, received];
    return [
      paid,
      stock,
      quantity('shares', 'QUANTITY', { width: 100 }),
      money('dividendValue', 'DIVIDEND', { width: 120, decimals }),
      money('grossValue', 'GROSS_VALUE', { width: 120, aggFunc: 'sum', decimals }),
      received,
      text('currency', 'CURRENCY', { width: 80 }),
    ];
  });

  constructor() {
    super();
    followSymbols((): readonly SymbolPair[] => this.symbols(), { feeds: () => [] });
  }

  /** The columns of the list, with amounts as they are shown. */
  protected exportToExcel(): void {
    const valueOf = (value: DividendRow[keyof DividendRow]) =>
      typeof value === 'number' ? Number(roundNumber(value, this.decimals())) : (value ?? '');
    const rows = this.rows().map(row =>
      Object.fromEntries(exported.map(([field, title]) => [this.texts[title], valueOf(row[field])])),
    );
    void this.excelExportService.exportExcel(rows, 'dividends');
  }
}
