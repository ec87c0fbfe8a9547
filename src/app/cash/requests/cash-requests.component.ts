/*
 * Shows the customer's cash requests in a grid, with a button whose meaning depends on the
 * request. CashRequestList loads the records, and requests() adds the label of the button to each.
 * While the view is shown, whatever the list reports as a change loads it again. buttonClicked()
 * and labelOf() both go by isUndecided(), so that what a button says and what it does agree.
 */
import { Component, computed, inject } from '@angular/core';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { CancelRequestDialogComponent } from './cancel-request-dialog.component';
import { CashRequestList, isUndecided } from './cash-request-list';
import { CashRequestRow, phoneRequestColumns, requestColumns } from './request-columns';

/** Deposits, withdrawals and transfers that the customer has asked for. Those that nobody has decided can be cancelled. */
@Component({
  selector: 'app-cash-requests',
  imports: [GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <app-grid
          [columnDefs]="columns"
          [rowData]="requests()"
          [getRowNodeId]="requestId"
          [gridOptions]="gridOptions"
          [state]="list.state()"
          [emptyText]="texts.NO_CASH_REQUESTS"
          (retry)="list.load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class CashRequestsComponent extends BaseWidgetComponent {
  private readonly dialogRenderService = inject(DialogRenderService);
  protected readonly list = new CashRequestList();

  /**
   * The records stay as the list holds them; each row is a copy with its label.
   */
  readonly requests = computed((): readonly CashRequestRow[] =>
    this.list.records().map(record => ({ ...record, label: this.labelOf(record) })),
  );
  /**
   * Chosen once, when the component is created.
   */
  protected readonly columns = this.isMobileDevice ? phoneRequestColumns : requestColumns;
  protected readonly gridOptions: OwnerOptions<CashRequestRow> = { context: { componentParent: this } };
  protected readonly requestId = ({ requestId }: CashRequestRow) => requestId;

  protected override onViewAppear(): void {
    void this.list.load();
    // Subscribed anew at each appearance and given up when the view is hidden; otherwise a hidden
    // view would go on asking, and the subscriptions would pile up with every return to it.
    this.untilHidden(this.list.changes.subscribe(() => void this.list.load()));
  }

  buttonClicked(request: CashRequestRow): void {
    // A decided request has a button only where labelOf() gives it one, which is on phones and
    // with a reason, so there the reason is what is shown. For an undecided one the row itself,
    // with a title added, becomes the popupData of the dialog.
    if (!isUndecided(request)) this.showSnackBar(request.rejectReason ?? '', 'snack-info');
    else this.dialogRenderService.open(CancelRequestDialogComponent, { ...request, mainTitle: 'CANCEL_REQUEST' });
  }

  private labelOf(request: CashRequestRecord): string {
    // Comes first, so that a request that can still be cancelled says so even if it carries a
    // reason. An empty label means no button.
    if (isUndecided(request)) return this.texts.CANCEL_REQUEST;
    return this.isMobileDevice && request.rejectReason ? this.texts.REASON : ''; // elsewhere it has a column
  }
}
