import { ComponentFixture, TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Entitlements } from '@protocol/codes/accounts';
import { ConditionalOrderFields } from '@protocol/codes/order-conditions';
import { OrderSides, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { Preferences } from '@app/core/preferences/preferences';
import { OrderListReload } from '@app/stores/trading/submission/order-list-reload.service';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { OrderEntityRegistry } from '@app/stores/trading/tickets/order-entity-registry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { dateProviders } from '@app/widget-framework/shared-controls/page-date-adapter';
import { OrderTicketComponent } from './order-ticket.component';

const PLACE = { exchange: 'GLF', symbol: '1010' };

describe('OrderTicketComponent', () => {
  let desk: TradingDesk;
  let fixture: ComponentFixture<OrderTicketComponent>;

  beforeEach(async () => {
    OrderEntityRegistry.clear();
    TestBed.configureTestingModule({ providers: dateProviders });
    const useValue = { [WidgetTypes.OrderTicket]: () => Promise.resolve(OrderTicketComponent) };
    TestBed.overrideProvider(VIEW_LOADERS, { useValue });
    desk = new TradingDesk();
    desk.list('1010');
    desk.quote('1010');
    TestBed.inject(TradeUserDataStore).userEntity.entitlementArray = [Entitlements.CONDITIONAL_ORDERS];
    fixture = await desk.open(OrderTicketComponent, { outletId: 'area1', isOneStopTrading: true });
  });

  const ticket = () => fixture.componentInstance;
  const press = (selector: string, place: ParentNode = fixture.nativeElement as HTMLElement) => {
    const button = place.querySelector<HTMLButtonElement>(selector);
    if (!button) throw new Error(`There is no ${selector}`);
    button.click();
  };

  /** The window for conditions, which the ticket beside a quote has no room for. */
  async function openWindow(): Promise<OrderTicketComponent> {
    press('[id^=AdvancedOrder]');
    press('[id^=AdvancedOrder]');
    return vi.waitFor(() => {
      const { openDialogs } = TestBed.inject(MatDialog);
      expect(openDialogs).toHaveLength(1);
      const window = openDialogs[0]?.componentInstance as OrderTicketComponent;
      expect(window.isSymbolAvailable()).toBe(true);
      return window;
    });
  }

  it('hands its order over to the window for conditions, and gets it back as it was typed', async () => {
    ticket().entry.onOrderSideChange(OrderSides.Sell);
    ticket().entry.onOrderQuantityChange('17');
    ticket().entry.onOrderPriceChange('240');
    await fixture.whenStable();
    const window = await openWindow();
    const typed = { side: OrderSides.Sell, orderQuantity: 17, orderPrice: 240 };
    expect(window.orderEntity).toMatchObject(typed);
    window.entry.onOrderQuantityChange('18');
    void ticket().onClickSubmit();
    expect(ticket().orderEntity.isConfirmationMode).toBe(false);
    void TestBed.inject(OrderListReload).load(); // for another order
    window.closeDialog();
    await vi.waitFor(() => {
      expect(ticket().orderEntity.isOrderSubmitted).toBe(false);
    });
    expect(ticket().orderEntity).toMatchObject(typed);
  });

  it('begins its order with the first symbol that is found, and leads into the quantity', async () => {
    const order = { orderOperationModes: OrderTicketMode.invokeWithoutSymbol, side: OrderSides.Sell };
    const { componentInstance } = TestBed.inject(MatDialog).open(OrderTicketComponent, { data: { order } });
    componentInstance.changeSymbol(['GLF', '1010']);
    await expect.poll(() => document.activeElement?.id).toMatch(/^AdvOrderTicketQuantity_orderTicket~popup/);
    expect(componentInstance.orderEntity).toMatchObject({ symbolCode: '1010', side: OrderSides.Sell });
  });

  const typeQuantity = () => {
    ticket().entry.onOrderQuantityChange('17');
  };
  async function sendFromWindow(type = typeQuantity): Promise<OrderTicketComponent> {
    type();
    await fixture.whenStable();
    const window = await openWindow();
    window.entry.change(() => {
      window.entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
      window.entry.conditions.onConditionValueChange('240');
    });
    void window.onClickSubmit();
    window.orderEntity.commission = 1;
    await vi.waitFor(() => {
      press('app-order-confirmation .actions button:last-child', document);
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    const sent = { orderQuantity: 17, condOrderValue: 240, orderType: OrderTypes.Limit };
    expect(desk.requests(TradeRequests.OrderSubmit)[0]?.value).toMatchObject(sent);
    return window;
  }

  it('begins anew when its order was sent from the window', async () => {
    await sendFromWindow();
    desk.reportOrder({ ...PLACE, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await vi.waitFor(() => {
      expect(TestBed.inject(MatDialog).openDialogs).toHaveLength(0);
    });
    expect(ticket().orderEntity).toMatchObject({ symbolCode: '1010', orderQuantity: 700, isOrderSubmitted: false });
  });

  it('begins the next order like the one that was sent from the window', async () => {
    desk.setPreference(Preferences.OrderTicketShowQtyEmpty, 'true');
    await sendFromWindow(() => {
      ticket().entry.onSwitchToValue();
      ticket().entry.onOrderAmountChange('4.08');
    });
    desk.reportOrder({ ...PLACE, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
    await vi.waitFor(() => {
      expect(ticket().orderEntity).toMatchObject({ byOrderQuantity: false, orderQuantity: null });
    });
  });

  it('proposes price and quantity of now in the window, too', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    const window = await openWindow();
    desk.quote('1010', { bestAskPrice: 262, bestAskQty: 90 });
    await vi.advanceTimersByTimeAsync(1600);
    vi.useRealTimers();
    expect(window.orderEntity).toMatchObject({ orderPrice: 262, orderQuantity: 90 });
    window.closeDialog();
    await vi.waitFor(() => {
      expect(ticket().orderEntity.isOrderSubmitted).toBe(false);
    });
  });

  it('gives the price of an order that was lost to no other one in the window either', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    void ticket().onClickSubmit();
    ticket().orderEntity.commission = 1;
    await vi.waitFor(() => {
      press('app-order-confirmation .actions button:last-child', document);
    });
    await vi.advanceTimersByTimeAsync(10_010);
    desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList: [] });
    const window = await openWindow();
    vi.useRealTimers();
    window.entry.change(() => {
      window.entry.conditions.onConditionFieldChange(ConditionalOrderFields.Last);
      window.entry.conditions.onConditionValueChange('240');
    });
    expect(window.orderEntity.orderPrice).toBe(240);
    window.closeDialog();
    await vi.waitFor(() => {
      expect(ticket().orderEntity.isOrderSubmitted).toBe(false);
    });
  });

  describe('when nobody has answered what was sent from the window', () => {
    beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }));
    afterEach(() => vi.useRealTimers());

    async function leaveWindow(): Promise<void> {
      const window = await sendFromWindow();
      await vi.advanceTimersByTimeAsync(10_010);
      window.closeDialog();
      await vi.waitFor(() => {
        expect(ticket().orderEntity.isOrderSubmitted).toBe(false);
      });
      expect(ticket().orderEntity).toMatchObject({ orderQuantity: 17, condOrderValue: 240 });
    }

    async function list(orderList: readonly object[]): Promise<void> {
      desk.answer(desk.requests(TradeRequests.OrderListV3)[0], { orderList });
      await vi.advanceTimersByTimeAsync(100);
    }

    it('begins anew once the list holds it', async () => {
      await leaveWindow();
      const condition = { conditionType: 1, condOrderField: 1, condOrderValue: 240 };
      const listed = { ...PLACE, side: '1', orderQuantity: 17, orderStatus: '0', clientOrderId: '18', ...condition };
      await list([listed]);
      expect(ticket().orderEntity).toMatchObject({ orderQuantity: 700, condOrderValue: null });
    });

    it('leaves the next order on its way, though the window closes in which he has gone on', async () => {
      const window = await sendFromWindow();
      await vi.advanceTimersByTimeAsync(10_010);
      window.entry.onOrderQuantityChange('18');
      const condition = { conditionType: 1, condOrderField: 1, condOrderValue: 240 };
      await list([{ ...PLACE, side: '1', orderQuantity: 17, orderStatus: '0', clientOrderId: '18', ...condition }]);
      expect(ticket().orderEntity).toMatchObject({ orderQuantity: 700, step: 'form' });
      ticket().orderEntity.step = 'sending';
      window.closeDialog();
      await vi.advanceTimersByTimeAsync(1000);
      expect(ticket().orderEntity.step).toBe('sending');
    });

    it('sends no second one unasked when it arrives late', async () => {
      await leaveWindow();
      await list([]);
      desk.quote('1010', { bestAskPrice: 252 });
      await vi.advanceTimersByTimeAsync(1600);
      desk.reportOrder({ ...PLACE, orderStatus: OrderStatus.PENDING_NEW }, 'order-1');
      void ticket().onClickSubmit();
      ticket().orderEntity.commission = 1;
      await vi.waitFor(() => {
        press('app-order-confirmation .actions button:last-child', document);
      });
      await vi.waitFor(() => {
        expect(desk.messages.at(-1)).toContain('ORDER_ARRIVED_LATE');
      });
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
  });
});
