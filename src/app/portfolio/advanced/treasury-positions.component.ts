import { Component, computed, inject, untracked } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { TreasuryPositionRow } from '@app/stores/trading/advanced-portfolio/treasury-positions';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { date, percent, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';

const atEnd = { cellClass: 'num', type: 'rightAligned' } as const;

/** What the customer has lent to the treasury, until when and for how much. */
@Component({
  selector: 'app-treasury-positions',
  imports: [GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <app-grid
          height="100%"
          [columnDefs]="columns"
          [rowData]="rows()"
          [autoWidth]="true"
          [state]="inquiry.state()"
          (retry)="load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class TreasuryPositionsComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly inquiry = new LatestInquiry();

  private readonly accounts = computed(
    () =>
      this.userEntity
        .live()
        .getPortfolioCategoryByCashAccount(this.selectedCashAcc())
        .map(({ secAccNumber }) => secAccNumber),
    { equal: (one, other) => one.join() === other.join() },
  );
  protected readonly rows = computed(() => this.portfolioDataStore.treasuryPositionsList);
  protected readonly columns: readonly GridColumn<TreasuryPositionRow>[] = [
    text('saving', 'US_TREASURY_SAVINGS', { width: 90, cellClass: 'strong' }),
    percent('annualRate', 'ANNUAL_RATE', { width: 80 }),
    date('fromDate', 'FROM', { width: 100, fitsFrom: 500 }),
    date('toDate', 'MATURITY', { width: 95 }),
    text('initialValue', 'INVESTED_AMOUNT', { width: 120, ...atEnd, fitsFrom: 500 }),
    text('maturityValue', 'VALUE_AT_MATURITY', { width: 110, ...atEnd }),
  ];

  constructor() {
    super();
    whileInView(() => {
      this.accounts();
      untracked(() => {
        this.load();
      });
    });
  }

  protected load(): void {
    void this.inquiry.ask(TradeRequests.TreasuryBillPositions, this.accounts());
  }
}
