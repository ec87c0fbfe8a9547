import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Channels } from '@protocol/codes/connections';
import { OrderCategory, OrderSides, OrderStatus } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderResponseTypes } from '@protocol/trade/response-types';
import { PriceService } from '@app/core/price/price.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderDetailComponent } from './order-detail.component';

describe('OrderDetailComponent', () => {
  it('has the market report its state, for the question before an order is changed', async () => {
    const dialogData: { order?: ReportedOrderEntity } = {};
    TestBed.configureTestingModule({
      providers: [
        { provide: MatDialogRef, useValue: { close: () => undefined } },
        { provide: MAT_DIALOG_DATA, useValue: dialogData },
      ],
    });
    const desk = new TradingDesk();
    const orders = TestBed.inject(OrderListDataStore);
    const place = { clientOrderId: '17', exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1' };
    const kind = { side: OrderSides.Buy, orderStatus: OrderStatus.QUEUED, orderCategory: OrderCategory.NORMAL };
    const { answers } = desk.surroundings;
    answers.receive(TradeMetaGroups.Trading, OrderResponseTypes.NormalOrder, { orderDetail: { ...place, ...kind } });
    dialogData.order = orders.getOrderDetail('17');
    const asked = vi.spyOn(TestBed.inject(PriceService), 'sendToPrice');

    await desk.open(OrderDetailComponent);
    expect(asked).toHaveBeenCalledWith(true, Channels.Price, { exgs: ['GLF'] }, PriceMessageTypes.Exchange);
  });
});
