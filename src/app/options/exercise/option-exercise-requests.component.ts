/*
 * Lists the requests to exercise one contract in one portfolio, each with its quantity and status.
 * The popup data or the address says which contract is meant, and load() asks for the list and
 * replaces the rows. It runs whenever the view appears, on each exercise message that arrives
 * until the view is hidden, and when the grid asks for a retry. The inquiry also holds the state
 * that the grid shows.
 */
import { Component, inject, signal } from '@angular/core';
import { filter } from 'rxjs';
import { ExerciseRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeStreamingResponseHandler } from '@app/stores/trading/response-handler/trade-streaming-response-handler';
import { requestsIn } from '@app/stores/trading/submission/exercise-requests.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { count } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { HeldOption } from '@app/widget-framework/order-tickets/order-tickets.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { readHeldOption } from './held-option';

/**
 * The status keeps the type it has in the record, while the quantity is a number in every row,
 * even where the record has none.
 */
interface ExerciseRow extends Pick<ExerciseRecord, 'status'> {
  readonly quantity: number;
}

const optionExerciseRequest: readonly GridColumn<ExerciseRow>[] = [
  count('quantity', 'CONTRACTS', { width: 100 }),
  { field: 'status', lanKey: 'STATUS', width: 160, cellRenderer: 'exerciseStatus' },
];

/** What became of the customer's requests to exercise a contract of one portfolio. */
@Component({
  selector: 'app-option-exercise-requests',
  imports: [GridComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        <app-grid
          [columnDefs]="columns"
          [rowData]="requests()"
          [gridOptions]="gridOptions"
          [state]="inquiry.state()"
          [emptyText]="texts.NO_EXERCISE_REQUESTS"
          (retry)="load()"
        />
      </widget-body>
    </widget-holder>
  `,
})
export class OptionExerciseRequestsComponent extends BaseWidgetComponent {
  /**
   * Only narrows the type of the inherited property. A real field here would be set up after the
   * base class and could overwrite the value with undefined.
   */
  declare readonly popupData: HeldOption | undefined;

  private readonly responseHandler = inject(TradeStreamingResponseHandler);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly inquiry = new LatestInquiry();

  readonly requests = signal<readonly ExerciseRow[]>([]);
  protected readonly columns = optionExerciseRequest;
  protected readonly gridOptions: OwnerOptions<ExerciseRow> = { context: { componentParent: this } };

  protected override onViewAppear(): void {
    // News is not heard while the view is hidden, so the rows may be out of date at each return.
    void this.load();
    // Each answer tells of a new request, or of one that has been carried out.
    const news = this.responseHandler
      .getOrderStatusStream()
      .pipe(filter(({ header }) => header.messageType === Number(OrderResponseTypes.OptionExercise)));
    // The subscription is handed over to end with the view's hiding. Otherwise every return would
    // add one more listener, and a single message would start several loads.
    this.untilHidden(news.subscribe(() => void this.load()));
  }

  /**
   * The popup data goes before the address. The question names user, portfolio and symbol, but not
   * the exchange.
   */
  async load(): Promise<void> {
    const { securityAccountNumber, symbolCode } = readHeldOption(this.popupData ?? this.queryParams);
    const { userId } = this.userEntity;
    const subject = { userId, securityAccountNumber, symbolCode };
    const answer = await this.inquiry.ask(TradeRequests.OptionExerciseRequestlist, subject);
    // Without an answer the former rows stay. A record with a qty of 3 becomes a row with a
    // quantity of 3, and one without qty a row with 0.
    if (answer) this.requests.set(requestsIn(answer).map(({ qty = 0, status }) => ({ quantity: qty, status })));
  }
}
