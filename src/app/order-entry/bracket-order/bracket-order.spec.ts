import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { TradeRequestPopulater } from '@app/core/trade/request-populater/trade-request-populater';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradingDesk } from '@app/stores/trading/submission/testing';
import { ProtectedSource } from '@app/stores/trading/tickets/protective-sale';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { UserState } from '@auth/user-state';
import { BracketOrderComponent } from './bracket-order.component';

describe('BracketOrderComponent', () => {
  let desk: TradingDesk;

  beforeEach(() => {
    desk = new TradingDesk();
    desk.list('1010');
    const limits = { agreedToStopLossTakeProfit: 1, takeProfitLimit: 10, stopLossLimit: 5 };
    Object.assign(TestBed.inject(TradeUserDataStore).userEntity, limits);
  });

  function holding(values: object = {}): HoldingEntity {
    const entity = new HoldingEntity();
    const place = { exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1' };
    entity.setValues({ ...place, qty: 60, availableQtyForSell: 40, ...values });
    return entity;
  }

  function purchase(values: object): OrderTicketEntity {
    const place = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1' };
    return new OrderTicketEntity({ ...place, orderType: OrderTypes.Limit, orderPrice: 200, ...values });
  }

  async function open(data: ProtectedSource) {
    const invokeFromOrderList = !(data instanceof HoldingEntity);
    const config = { data: { data, invokeFromOrderList }, hasBackdrop: false };
    const { componentInstance } = TestBed.inject(MatDialog).open(BracketOrderComponent, config);
    await settle();
    return componentInstance;
  }

  const settle = () => new Promise(resolve => setTimeout(resolve));
  const page = () => document.querySelector('app-bracket-order');
  const button = (text: string) =>
    [...(page()?.querySelectorAll('button') ?? [])].find(entry => entry.textContent.includes(text));
  const quantity = () => page()?.querySelector<HTMLInputElement>('input[appInput]');

  it('sells a holding by one conditional order, and takes no other order for the answer', async () => {
    desk.quote('1010', { lastTradePrice: 200 });
    const { orderEntity } = await open(holding());
    button('PLACE_TP_SL')?.click();
    await settle();
    button('PLACE_TP_SL')?.click();
    await vi.waitFor(() => {
      expect(desk.requests(TradeRequests.OrderSubmit)).toHaveLength(1);
    });
    const [request] = desk.requests(TradeRequests.OrderSubmit);
    const frame = TestBed.inject(TradeRequestPopulater).populateOrder({}, request?.value ?? {});
    expect(frame).toMatchObject({
      messageType: TradingRequestTypes.ConditionalOrder,
      symbolCode: '1010',
      securityAccountNumber: 'S1',
      side: '2',
      orderType: '4',
      tifType: 6,
      orderCategory: 3,
      orderQuantity: 40,
      orderPrice: 200,
      bracketTakeProfit: 220,
      bracketStopLoss: 190,
      stopPrice: 190,
      conditionType: 3,
      condOrderField: 3,
      condOrderOpperatorType: 0,
      condOrderValue: 0,
      expireTime: null,
    });
    desk.reportOrder({ exchange: 'GLF', symbol: '1010', clientOrderId: '17', orderStatus: OrderStatus.FILLED });
    await settle();
    expect(orderEntity.step).toBe('sending');
    desk.reportOrder(
      { exchange: 'GLF', symbol: '1010', clientOrderId: '18', orderStatus: OrderStatus.QUEUED },
      'order-1',
    );
    await vi.waitFor(() => {
      expect(page()).toBeNull();
    });
  });

  it('closes, rather than stay empty, when the brokerage has the order after all', async () => {
    desk.quote('1010', { lastTradePrice: 200 });
    const { outletId } = await open(holding());
    const message = { type: OrderTicketCommunicationType.OrderSubmit, invokedOutletId: outletId, isLate: true };
    TestBed.inject(NotificationService).notify(NotificationTypes.OrderTicketCommunication, message);
    await vi.waitFor(() => {
      expect(page()).toBeNull();
    });
  });

  it('leads to how far its levels lie from the price, and back to the ticket as it was', async () => {
    desk.quote('1010', { lastTradePrice: 200 });
    const { orderEntity } = await open(holding());
    const settings = () => page()?.querySelector<HTMLElement>('[aria-label=BRACKET_SETTINGS]');
    settings()?.click();
    await settle();
    expect(button('PLACE_TP_SL')).toBeUndefined();
    button('BTN_CANCEL')?.click();
    await settle();
    expect([!!settings(), orderEntity.takeProfitVal]).toEqual([true, 220]);
  });

  it('waits for the first price, without which there would be neither limit', async () => {
    const { orderEntity } = await open(holding());
    expect([page()?.textContent, button('PLACE_TP_SL')]).toEqual([
      expect.stringContaining('AWAITING_PRICE'),
      undefined,
    ]);
    desk.quote('1010', { lastTradePrice: 100 });
    await vi.waitFor(() => {
      expect(orderEntity).toMatchObject({ takeProfitVal: 110, stopLossVal: 95, orderQuantity: 40 });
    });
  });

  it('sells what an order has bought, and nothing before', async () => {
    desk.quote('1010');
    await open(purchase({ orderQuantity: 50, filledQty: 0 }));
    expect([page()?.textContent, button('PLACE_TP_SL')]).toEqual([
      expect.stringContaining('BRACKET_NOT_FILLED'),
      undefined,
    ]);
    TestBed.inject(MatDialog).closeAll();
    await vi.waitFor(() => {
      expect(page()).toBeNull();
    });
    const component = await open(purchase({ orderQuantity: 50, filledQty: 20 }));
    const { orderEntity } = component;
    expect([quantity()?.value, quantity()?.readOnly, orderEntity.takeProfitVal]).toEqual(['20', true, 220]);
    vi.spyOn(TestBed.inject(PortfolioDataStore), 'getHoldingEntity').mockImplementation((account, key) =>
      account === 'S2' && key === 'GLF~1010~1' ? holding() : undefined,
    );
    const quantities = ['S2', 'S1'].map(account => {
      component.onSelectPortfolioChange(account);
      return component.orderEntity.orderQuantity;
    });
    expect(quantities).toEqual([40, 20]);
  });

  it('says what waiting orders sell already, whoever protects a purchase a second time', async () => {
    desk.quote('1010');
    const place = { clientOrderId: '17', exchange: 'GLF', symbol: '1010', securityAccountNumber: 'S1' };
    const terms = { orderCategory: OrderCategory.CONDITIONAL, conditionType: OrderConditionType.BRACKET };
    const list = (orderStatus: OrderStatus) => {
      const orderList = [{ ...place, ...terms, orderQuantity: 50, orderStatus }];
      TestBed.inject(OrderListDataStore).updateOrderList({ orderList });
    };
    const held = holding({ sellPending: 50 });
    vi.spyOn(TestBed.inject(PortfolioDataStore), 'getHoldingEntity').mockReturnValue(held);
    await open(purchase({ orderQuantity: 50, filledQty: 50 }));
    expect(page()?.textContent).toContain('SHARES_ON_SALE');
    held.setValues({ sellPending: 0 }); // the first protection was cancelled
    TestBed.inject(FrameBatch).add(held);
    await expect.poll(() => page()?.textContent).not.toContain('SHARES_ON_SALE');
    list(OrderStatus.QUEUED); // for which this brokerage holds nothing back
    await expect.poll(() => page()?.textContent).toContain('SHARES_ON_SALE');
    list(OrderStatus.CANCELLED);
    await expect.poll(() => page()?.textContent).not.toContain('SHARES_ON_SALE');
  });

  it.each([
    ['has risen to its take profit', { orderPrice: 180 }, { takeProfitVal: 198, step: 'form' }],
    ['has fallen to its stop loss', { orderPrice: 212 }, { stopLossVal: 201.4, step: 'form' }],
    [
      'lies between both levels of an order that was filled at its price',
      { orderType: OrderTypes.Market, orderPrice: 180, averagePrice: 199 },
      { takeProfitVal: 218.9, step: 'confirmation' },
    ],
    [
      'lies between both levels of an order that was filled far below its limit',
      { orderPrice: 230, averagePrice: 199 },
      { takeProfitVal: 218.9, step: 'confirmation' },
    ],
  ])('sells nothing at once: the market %s', async (_, values, result) => {
    desk.quote('1010', { lastTradePrice: 200 });
    const { orderEntity } = await open(purchase({ orderQuantity: 50, filledQty: 50, ...values }));
    button('PLACE_TP_SL')?.click();
    expect(orderEntity).toMatchObject(result);
  });

  it('sells nothing at once either when the market moves while the order is confirmed', async () => {
    desk.quote('1010', { lastTradePrice: 200 });
    await open(holding());
    button('PLACE_TP_SL')?.click(); // leads to the confirmation
    const press = async (lastTradePrice: number, isReached: boolean) => {
      desk.quote('1010', { lastTradePrice });
      await expect.poll(() => page()?.textContent.includes('BRACKET_REACHED')).toBe(isReached);
      button('PLACE_TP_SL')?.click();
      await settle();
      return desk.requests(TradeRequests.OrderSubmit).length;
    };
    expect([await press(220, true), await press(190, true), await press(210, false)]).toEqual([0, 0, 1]);
  });

  it('goes by the last close before the first trade of the day', async () => {
    desk.quote('1010', { lastTradePrice: 0, previousClosePrice: 100 });
    const { orderEntity } = await open(holding());
    expect(orderEntity).toMatchObject({ takeProfitVal: 110, stopLossVal: 95 });
  });

  it('knows what an investment portfolio holds, also when a phone loads its page anew', async () => {
    desk.quote('1010', { lastTradePrice: 200 });
    vi.spyOn(TestBed.inject(TradeHelperService), 'isStorePortfolio').mockImplementation(account => account === 'S1');
    vi.spyOn(TestBed.inject(WealthPortfolioDataStore), 'getWealthPortfolioETFHoldings').mockReturnValue(holding());
    const queryParams = { exchangeCode: 'GLF', symbolCode: '1010', securityAccountNumber: 'S1' };
    UserState.getInstance().exchangeList = ['GLF'];
    await TestBed.inject(Router).navigate([], { queryParams });
    const { componentInstance: ticket } = await desk.open(BracketOrderComponent);
    await vi.waitFor(() => {
      expect(ticket.orderEntity).toMatchObject({ orderQuantity: 40, takeProfitVal: 220 });
    });
    const quantities = ['S2', 'S1'].map(account => {
      ticket.onSelectPortfolioChange(account);
      return ticket.orderEntity.orderQuantity;
    });
    expect(quantities).toEqual([0, 40]);
  });

  it('offers what another portfolio has of it', async () => {
    desk.quote('1010');
    const own = holding();
    vi.spyOn(TestBed.inject(PortfolioDataStore), 'getHoldingEntity').mockImplementation(account =>
      account === 'S1' ? own : undefined,
    );
    const component = await open(own);
    component.onSelectPortfolioChange('S2');
    expect(component.orderEntity.orderQuantity).toBe(0);
    component.onSelectPortfolioChange('S1');
    expect(component.orderEntity.orderQuantity).toBe(40);
  });
});
