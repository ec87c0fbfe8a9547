import { TestBed } from '@angular/core/testing';
import { OrderTicketType } from '@app/constants/order-tickets';
import { SessionEndService } from '@app/core/events/session-end.service';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderEntityRegistry, RegistryLifetime } from './order-entity-registry';

const { oneStopTradeOrderTicket, popUpOrderTicket } = OrderTicketType;

describe('OrderEntityRegistry', () => {
  beforeEach(() => {
    OrderEntityRegistry.clear();
  });

  it('keeps one order for each ticket, and knows which has asked last', () => {
    const first = OrderEntityRegistry.getInstance('liteOrderTicket~popup-1');
    const second = OrderEntityRegistry.getInstance('liteOrderTicket~popup-2');
    expect(second).not.toBe(first);
    expect(OrderEntityRegistry.activeOrderTicketType).toBe('liteOrderTicket~popup-2');
    expect(OrderEntityRegistry.getInstance('liteOrderTicket~popup-1')).toBe(first);
    expect(first.orderTicketType).toBe('liteOrderTicket~popup-1');
  });

  it('gives the order of the dialog once to who names no ticket, then that of the trading page', () => {
    const types = () => OrderEntityRegistry.getInstance().orderTicketType;
    expect([types(), types(), types()]).toEqual([popUpOrderTicket, oneStopTradeOrderTicket, oneStopTradeOrderTicket]);
    const order = new OrderTicketEntity();
    OrderEntityRegistry.updateInstance(popUpOrderTicket, order);
    expect(OrderEntityRegistry.getInstance()).toBe(order);
  });

  it('leaves nothing to the next user', async () => {
    TestBed.inject(RegistryLifetime);
    const order = OrderEntityRegistry.getInstance('liteOrderTicket~area1');
    order.orderQuantity = 500;
    await TestBed.inject(SessionEndService).endSession();
    expect(OrderEntityRegistry.getInstance('liteOrderTicket~area1').orderQuantity).toBeUndefined();
  });
});
