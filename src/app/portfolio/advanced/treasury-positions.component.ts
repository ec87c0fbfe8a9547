/*
 * Lists the treasury bills that belong to the selected cash account in a grid. The account is
 * translated into portfolio numbers, the bills of the store are filtered by them, and what remains
 * is turned into rows with ready-made texts. Loading state and retry go straight to the savings
 * service, while the bills themselves are read from the portfolio store.
 */
import { Component, computed, inject } from '@angular/core';
import { withUnit } from '@app/core/formatting/number-text';
import { TreasurySavings } from '@app/stores/trading/accounts/treasury-savings.service';
import { TreasuryPositionRow } from '@app/stores/trading/advanced-portfolio/treasury-positions';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { monthsText } from '@app/stores/trading/user/treasury-bills';
import { date, percent, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

interface BillRow extends TreasuryPositionRow {
  /** Such as "2 months". */
  readonly term: string;
}

/**
 * The amounts reach the grid as texts with their currency, so they are aligned like numbers here.
 */
const atEnd = { cellClass: 'num', type: 'rightAligned' } as const;

/** What the customer has lent to the treasury, until when and for how much. */
@Component({
  selector: 'app-treasury-positions',
  imports: [GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <app-grid
          [columnDefs]="columns"
          [rowData]="rows()"
          [state]="savings.state()"
          [emptyText]="texts.NO_TREASURY_BILLS"
          (retry)="savings.load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class TreasuryPositionsComponent extends AdvancedPortfolioWidgetBaseDirective {
  protected readonly savings = inject(TreasurySavings);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Bills carry a portfolio number and not a cash account, hence the detour over the accounts.
   * Without a matching account the set is empty and no bill is shown.
   */
  protected readonly rows = computed(() => {
    const accounts = this.userEntity.live().getPortfolioCategoryByCashAccount(this.selectedCashAcc());
    const numbers = new Set<string | undefined>(accounts.map(({ secAccNumber }) => secAccNumber));
    return this.portfolioDataStore.treasuryPositionsList
      .filter(({ portfolio }) => numbers.has(portfolio))
      .map(bill => this.rowOf(bill));
  });
  /**
   * The first column is the header of its row for screen readers. Column names must match fields
   * of BillRow, since rowOf fills them.
   */
  protected readonly columns: readonly GridColumn<BillRow>[] = [
    text('term', 'US_TREASURY_SAVINGS', { width: 90, cellAriaRole: 'rowheader', cellClass: 'strong' }),
    percent('annualRate', 'ANNUAL_RATE', { width: 80 }),
    date('fromDate', 'FROM', { width: 100, fitsFrom: 500 }),
    date('toDate', 'MATURITY', { width: 95 }),
    text('initialValue', 'INVESTED_AMOUNT', { width: 120, ...atEnd, fitsFrom: 500 }),
    text('maturityValue', 'VALUE_AT_MATURITY', { width: 110, ...atEnd }),
  ];

  /**
   * The copy of the bill comes first, so that the texts below replace its plain amounts; the bill
   * in the store stays as it is. Where monthsText gives nothing for the months, the term falls
   * back to the saving.
   */
  private rowOf(bill: TreasuryPositionRow): BillRow {
    return {
      ...bill,
      term: monthsText(bill.months, this.texts) ?? bill.saving,
      initialValue: withUnit(bill.initialValue, bill.currency),
      maturityValue: withUnit(bill.maturityValue, bill.currency),
    };
  }
}
