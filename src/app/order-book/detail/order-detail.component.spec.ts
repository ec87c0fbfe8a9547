/*
 * Checks which order the detail window shows when orders are amended, replaced or found by a
 * search. Messages go in through the faked answers of the trading desk and reach the store from
 * there, and the tests then read the text of the opened component. Before each test, order 17 is
 * received and handed to the dialog as the order to open.
 */
import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Channels } from '@protocol/codes/connections';
import { OrderCategory, OrderSides, OrderStatus } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderRecord } from '@protocol/trade/records';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { PriceService } from '@app/core/price/price.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderDetailComponent } from './order-detail.component';

describe('OrderDetailComponent', () => {
  let desk: TradingDesk;
  let dialogData: { order?: ReportedOrderEntity | undefined };

  beforeEach(() => {
    // A new object for each test, given to the provider by reference: the order can still be set,
    // or exchanged, after the module has been configured.
    dialogData = {};
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close: () => undefined } },
        { provide: MAT_DIALOG_DATA, useValue: dialogData },
      ],
    });
    // Comes after configureTestingModule, which refuses changes once something has been injected.
    desk = new TradingDesk();
    const orders = TestBed.inject(OrderListDataStore);
    receive({ clientOrderId: '17' });
    dialogData.order = orders.getOrderDetail('17');
  });

  // Sends an order message with defaults for a queued buy order. The changes are spread last and
  // win over them, so a test names just what matters to it.
  function receive(changes: Partial<OrderRecord>): void {
    const place = { exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1' };
    const kind = { side: OrderSides.Buy, orderStatus: OrderStatus.QUEUED, orderCategory: OrderCategory.NORMAL };
    const { answers } = desk.surroundings;
    answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, {
      orderDetail: { ...place, ...kind, ...changes },
    });
  }

  it('has the market report its state, for the question before an order is changed', async () => {
    // The spy has to be in place before the component opens, since the request goes out on
    // opening.
    const asked = vi.spyOn(TestBed.inject(PriceService), 'sendToPrice');
    await desk.open(OrderDetailComponent);
    expect(asked).toHaveBeenCalledWith(true, Channels.Price, { exgs: ['GLF'] }, PriceMessageTypes.Exchange);
  });

  it('shows the order that lives, however often it is amended', async () => {
    const fixture = await desk.open(OrderDetailComponent);
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    // Two amendments in a row, 17 to 18 and 18 to 19. In each step the new order arrives first and
    // the former one is reported as replaced after it.
    for (const [former, clientOrderId] of [
      ['17', '18'],
      ['18', '19'],
    ] as const) {
      receive({ clientOrderId, orgClientOrderId: former });
      receive({ clientOrderId: former, orderStatus: OrderStatus.INVALIDATED_BY_REPLACE });
      // Polled, because the text changes with a later change detection and not within receive.
      await expect.poll(text).toContain(clientOrderId);
    }
    fixture.destroy();
    // The dialog data still holds order 17, so the new window has to go two steps to reach 19.
    const reopened = await desk.open(OrderDetailComponent);
    expect((reopened.nativeElement as HTMLElement).textContent).toContain('19');
  });

  it('shows an order that a search has found as replaced as it was, and stays with it', async () => {
    const orders = TestBed.inject(OrderListDataStore);
    const [former, next] = [{ clientOrderId: 'A1' }, { clientOrderId: 'A2', orgClientOrderId: 'A1' }];
    // The successor is known before the search finds A1, so the window would have somewhere to go
    // if it followed.
    receive(next);
    const found = [{ ...former, orderStatus: OrderStatus.INVALIDATED_BY_REPLACE }, next] as readonly OrderRecord[];
    orders.setSearchResult(found, { TOTAL_RECORDS: 2, isNextPageAvailable: false });
    dialogData.order = orders.getOrderDetail('A1');
    const fixture = await desk.open(OrderDetailComponent);
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    expect(text()).toContain('A1');
    // Both the emptied search result and the news of A2 could move the window on; it has to keep
    // A1 through the two of them.
    orders.setSearchResult([], { TOTAL_RECORDS: 0, isNextPageAvailable: false });
    receive({ ...next, orderStatus: OrderStatus.FILLED });
    await fixture.whenStable();
    expect(text()).toContain('A1');
  });

  it('shows the order that lives where a search had found the former one, and only the list tells of both', async () => {
    const orders = TestBed.inject(OrderListDataStore);
    // Here the search saw 17 while it was still queued, unlike A1 above, which was found as
    // replaced already.
    const former = { clientOrderId: '17', orderStatus: OrderStatus.QUEUED } as OrderRecord;
    orders.setSearchResult([former], { TOTAL_RECORDS: 1, isNextPageAvailable: false });
    const next = { clientOrderId: '18', orgClientOrderId: '17', orderStatus: OrderStatus.QUEUED };
    // Successor and replaced order come in one list, with no single message for either. The window
    // has to find 18 from that alone.
    orders.updateOrderList({ orderList: [next, { ...former, orderStatus: OrderStatus.INVALIDATED_BY_REPLACE }] });
    const reopened = await desk.open(OrderDetailComponent);
    expect((reopened.nativeElement as HTMLElement).textContent).toContain('18');
  });
});
