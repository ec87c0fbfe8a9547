/*
 * Lists the customer's recurring payments in a grid and cancels one of them once he has confirmed
 * it. load() only asks for the list; the rows are computed from what RecurringPaymentDataStore
 * holds, so the answer reaches the grid through the store and not through a return value. The grid
 * gets this component as componentParent in its context, and buttonClicked() takes the row whose
 * button was pressed, asks, sends the cancellation and loads the list again. Once an answer is
 * there and holds no payments, a hint with a link to the products replaces the grid.
 */
import { Component, computed, inject } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { RecurringPaymentRecord } from '@protocol/trade/history-records';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { RecurringPaymentDataStore } from '@app/stores/trading/recurring-payments/recurring-payment-data-store';
import { Change } from '@app/stores/trading/submission/change';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { isolate } from '@app/core/formatting/isolate';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { shownState } from '@app/widget-framework/data-state/data-state';
import { date, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { SectionLinkComponent } from '@app/widget-framework/small-screens/section-link.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';

/**
 * A payment as the grid shows it: the record as it came, with the texts that rowOf() works out for
 * it.
 */
interface PaymentRow extends RecurringPaymentRecord {
  readonly name: string;
  /** The same on phones, where the button needs the room of its column. */
  readonly heading: string | undefined;
  readonly portfolioName: string;
  /** Amount and currency. */
  readonly sum: string;
  /** Of the button. */
  readonly label: string;
}

/** The plan has four lines, and on phones the name of the product above them. */
const ROW_HEIGHT = 92;
const ROW_HEIGHT_ON_PHONES = 112;

/** The customer's standing orders to invest, which he can cancel. */
@Component({
  selector: 'app-recurring-payments',
  imports: [GridComponent, IconComponent, SectionLinkComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-body>
        @if (isEmpty()) {
          <div class="state">
            <app-icon name="calendar-sync" />
            <p class="state__text">{{ texts.NO_RECURRING_PAYMENTS }}</p>
            <app-section-link [section]="StoreList" [text]="texts.SEE_PRODUCTS" />
          </div>
        } @else {
          <app-grid
            [columnDefs]="columns"
            [rowData]="rows()"
            [getRowNodeId]="rowId"
            [gridOptions]="gridOptions"
            [rowHeight]="rowHeight"
            [state]="inquiry.state()"
            (retry)="load()"
          />
        }
      </widget-body>
    </widget-holder>
  `,
})
export class RecurringPaymentsComponent extends BaseWidgetComponent {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly recurringPaymentDataStore = inject(RecurringPaymentDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly inquiry = new LatestInquiry();

  /** What the customer has just cancelled, for the messages about it. */
  private cancelled = '';
  /**
   * One Change serves all rows, so the name is a function and not a fixed text. buttonClicked()
   * has to set cancelled before it calls send(), or the message would name the payment cancelled
   * before.
   */
  private readonly change = new Change({
    name: () => this.cancelled,
    accepted: 'RECURRING_PAYMENT_CANCELLED',
    refused: 'RECURRING_PAYMENT_NOT_CANCELLED',
  });

  private readonly payments = computed(() => this.recurringPaymentDataStore.recurringPaymentList);
  /**
   * Built anew from the store's list each time it changes; a row is never altered in place.
   */
  protected readonly rows = computed(() => this.payments().map(payment => this.rowOf(payment)));
  /**
   * Both conditions are needed. Before the first answer there are no rows either, and the customer
   * would read that he has no payments; in that case the grid stays, which shows the state of the
   * inquiry and offers to retry.
   */
  protected readonly isEmpty = computed(() => shownState(this.inquiry.state()) === 'there' && !this.rows().length);
  protected readonly StoreList = WidgetTypes.StoreList;
  /**
   * Chosen once, when the component is created, as are the columns below. On phones the name moves
   * from its own column into the plan, which makes a row 112 high instead of 92.
   */
  protected readonly rowHeight = this.isMobileDevice ? ROW_HEIGHT_ON_PHONES : ROW_HEIGHT;
  /**
   * Rows are told apart by the id of the payment and not by product, so two payments for one share
   * from different portfolios remain two rows.
   */
  protected readonly rowId = ({ recurringPaymentId }: PaymentRow) => recurringPaymentId;
  protected readonly gridOptions: OwnerOptions<PaymentRow> = { context: { componentParent: this } };
  /**
   * On phones the product column is left out, and rowOf() fills heading with the same name
   * instead. A change to one of the two has to be made to the other, or the name is shown twice or
   * not at all.
   */
  protected readonly columns: readonly GridColumn<PaymentRow>[] = [
    ...(this.isMobileDevice
      ? []
      : [text<PaymentRow>('name', 'PRODUCT', { width: 160, minWidth: 84, cellClass: 'strong has-two-lines' })]),
    { colId: 'plan', lanKey: 'PAYMENT_PLAN', width: 220, minWidth: 196, cellRenderer: 'paymentPlan' },
    date('nextPayDate', 'NEXT_PAYMENT_DATE', { width: 100, fitsFrom: 700 }),
    text('portfolioName', 'PORTFOLIO', { width: 160, fitsFrom: 560 }),
    { field: 'label', headerName: '', width: 90, minWidth: 62, sortable: false, cellRenderer: 'button' },
  ];

  constructor() {
    super();
    // Reads payments() inside the function, so the symbols followed change with the list. A
    // missing exchange or symbol becomes an empty string here just as in rowOf(), so that both
    // speak of the same stock.
    followSymbols(() => this.payments().map(({ exchange = '', symbol = '' }): SymbolPair => [exchange, symbol]), {
      feeds: () => [], // their names alone
    });
  }

  protected override onViewAppear(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    await this.inquiry.ask(TradeRequests.GetRecurringPaymentExists); // the store takes what comes
  }

  async buttonClicked({ recurringPaymentId, name, portfolioName, sum }: PaymentRow): Promise<void> {
    // The sum and the name are put in by functions because replace() gives the dollar sign a
    // meaning in a plain replacement string: "$&", for instance, would insert the placeholder
    // again. What a function returns is taken literally.
    const isSure = await this.dialogRenderService.ask({
      title: this.texts.CANCEL_RECURRING_PAYMENT,
      content: this.texts.CANCEL_RECURRING_QUESTION.replace('|AMOUNT|', () => isolate(sum)).replace('|NAME|', () =>
        isolate(name),
      ),
      btnLabel1: this.texts.CANCEL_RECURRING_PAYMENT,
      btnLabel2: this.texts.KEEP_RECURRING_PAYMENT,
    });
    // Leaves before cancelled is touched, so a question answered with no changes nothing and sends
    // nothing.
    if (!isSure) return;
    // For a sum written as "50 USD", a name "ACME" and a portfolio "Savings" this gives "50 USD
    // ACME", then the separator for lists, then "Savings". The row's texts are used, so the
    // message agrees with what the customer has just read.
    this.cancelled = [`${isolate(sum)} ${isolate(name)}`, isolate(portfolioName)].join(this.texts.LIST_SEPARATOR);
    await this.change.send(TradeRequests.CancelRecurringPayment, recurringPaymentId);
    // Asked again whatever came of the cancellation: the row is not removed here, it goes when the
    // store's list no longer has it.
    void this.load();
  }

  private rowOf(payment: RecurringPaymentRecord): PaymentRow {
    // The defaults stand in for undefined only, while the amount, through ??, is written as 0 when
    // it is null as well.
    const { amount, currency = '', exchange = '', portfolio = '', symbol = '' } = payment;
    // The record carries only exchange and symbol; the name is read from the stock's live data,
    // with getOrAddStock() giving a stock to read from even for a share that no other widget has
    // used.
    const name = longSymbolName(this.exchangeDataStore.getOrAddStock([exchange, symbol]).live());
    return {
      ...payment,
      name,
      heading: this.isMobileDevice ? name : undefined,
      portfolioName: this.userEntity.portfolioText(portfolio),
      sum: this.priceHelperService.moneyText(amount ?? 0, currency),
      label: this.texts.BTN_CANCEL,
    };
  }
}
