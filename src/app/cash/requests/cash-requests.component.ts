import { Component, computed, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { skip } from 'rxjs';
import { TradeRequestStatus } from '@protocol/codes/cash';
import { CashRequestRecord } from '@protocol/trade/history-records';
import { isCashRequestRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { CancelRequestDialogComponent } from './cancel-request-dialog.component';
import { CashRequestRow, phoneRequestColumns, requestColumns } from './request-columns';

const { LEVEL_1_APPROVED, PENDING, VALIDATED } = TradeRequestStatus;
const undecided: ReadonlySet<TradeRequestStatus | undefined> = new Set([PENDING, VALIDATED, LEVEL_1_APPROVED]);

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
          [state]="inquiry.state()"
          [emptyText]="texts.NO_CASH_REQUESTS"
          (retry)="load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class CashRequestsComponent extends BaseWidgetComponent {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  protected readonly inquiry = new LatestInquiry();

  /** The brokerage decides on requests without a word to the list, but money moves then, or becomes free. */
  private readonly moneyChanges = toObservable(
    computed(() => {
      const accounts = [...this.accountSummaryDataStore.cashAccountSummaryList.values()];
      return accounts.map(([summary]) => `${summary?.live().balance} ${summary?.live().blockAmount}`).join();
    }),
  ).pipe(skip(1));

  private readonly records = signal<readonly CashRequestRecord[]>([]);
  readonly requests = computed((): readonly CashRequestRow[] =>
    this.records().map(record => ({ ...record, label: this.labelOf(record) })),
  );
  protected readonly columns = this.isMobileDevice ? phoneRequestColumns : requestColumns;
  protected readonly gridOptions: OwnerOptions<CashRequestRow> = { context: { componentParent: this } };
  protected readonly requestId = ({ requestId }: CashRequestRow) => requestId;

  protected override onViewAppear(): void {
    void this.load();
    // Whatever has been answered, on any screen, the list may be another one now.
    this.untilHidden(this.responseHandler.requestStatusStream$.subscribe(() => void this.load()));
    this.untilHidden(this.moneyChanges.subscribe(() => void this.load()));
  }

  async load(): Promise<void> {
    const answer = await this.inquiry.ask(TradeRequests.RequestHistory);
    if (answer) this.records.set(recordsOf(answer['requestList'], isCashRequestRecord));
  }

  buttonClicked(request: CashRequestRow): void {
    if (!undecided.has(request.status)) this.showSnackBar(request.rejectReason ?? '', 'snack-info');
    else this.dialogRenderService.open(CancelRequestDialogComponent, { ...request, mainTitle: 'CANCEL_REQUEST' });
  }

  private labelOf({ rejectReason, status }: CashRequestRecord): string {
    if (undecided.has(status)) return this.texts.CANCEL_REQUEST;
    return this.isMobileDevice && rejectReason ? this.texts.REASON : ''; // elsewhere it has a column
  }
}
