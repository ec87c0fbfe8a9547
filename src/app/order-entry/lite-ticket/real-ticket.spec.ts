import 'fake-indexeddb/auto';
import { TestBed } from '@angular/core/testing';
import { MatDialog } from '@angular/material/dialog';
import { OrderCategory, OrderStatus, OrderTypes } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { useHeadlessClient } from '../../../testing/headless-client';
import { LiteOrderTicketComponent } from './lite-order-ticket.component';

const { Limit, Market, Stop } = OrderTypes;
const openStatuses: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.QUEUED,
  OrderStatus.PARTIALLY_FILLED,
  OrderStatus.PENDING_TRIGGER,
]);

describe('An order that is amended', () => {
  const { brokerage, client } = useHeadlessClient();
  let messages: string[];

  beforeEach(async () => {
    await brokerage.control('reset', {});
    await brokerage.control('market', { rate: 0 });
    await client.logIn('sara');
    messages = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => {
      if (message) messages.push([message.data].flat().join(' | '));
    });
  });

  const inDialog = <T extends HTMLElement>(selector: string): T => {
    const found = document.querySelector<T>(`.cdk-overlay-container ${selector}`);
    if (!found) throw new Error(`The dialog has no ${selector}`);
    return found;
  };

  /** The first open order of the kind, in the ticket that the list of orders opens. */
  async function open(orderType: OrderTypes, filledQty = 0): Promise<LiteOrderTicketComponent> {
    const store = TestBed.inject(OrderListDataStore);
    const find = () =>
      (store.orderList as readonly OrderTicketEntity[]).find(
        entry =>
          entry.orderCategory === OrderCategory.NORMAL &&
          openStatuses.has(entry.orderStatus) &&
          entry.orderType === orderType &&
          (entry.filledQty ?? 0) === filledQty,
      );
    const order = await vi.waitUntil(find); // the list comes after the login
    const tickets = TestBed.inject(OrderTickets);
    vi.spyOn(tickets, 'findTicket').mockResolvedValue(WidgetTypes.LiteOrderTicket);
    await tickets.openAmendment(order);
    const { openDialogs } = TestBed.inject(MatDialog);
    const isOpen = () => {
      expect(openDialogs).toHaveLength(1);
    };
    await vi.waitFor(isOpen); // the first one has to be loaded
    const ticket = openDialogs.at(-1)?.componentInstance as LiteOrderTicketComponent;
    await vi.waitFor(() => {
      expect(ticket.isSymbolAvailable()).toBe(true);
    });
    return ticket;
  }

  async function confirm(ticket: LiteOrderTicketComponent): Promise<void> {
    void ticket.onClickSubmit();
    await vi.waitFor(() => inDialog('app-order-summary'));
    const password = inDialog<HTMLInputElement>('input[type=password]');
    password.value = 'Trade1234';
    password.dispatchEvent(new Event('input'));
    // It waits for the charges
    const send = () => inDialog('.actions button:last-child:not([aria-disabled=true])');
    (await vi.waitFor(send)).click();
  }

  async function successorOf(clientOrderId = ''): Promise<OrderRecord | undefined> {
    const { orders } = await brokerage.control<{ orders: OrderRecord[] }>('read', { user: 'sara' });
    return orders.find(({ orgClientOrderId }) => orgClientOrderId === clientOrderId);
  }

  it.each([
    ['a limit order that is filled in part', Limit, 800, 'orderPrice', 'liteOrderTicketPrice'],
    ['a stop order', Stop, 0, 'stopPrice', 'OrderStopPrice'],
  ] as const)('keeps what was not changed: %s', async (_, orderType, filledQty, price, field) => {
    const ticket = await open(orderType, filledQty);
    const { clientOrderId, tifType, securityAccountNumber, [price]: kept } = ticket.orderEntity;
    expect(inDialog<HTMLInputElement>(`input[id^=${field}]`).value).toBe(Number(kept).toFixed(1));
    ticket.entry.onOrderQuantityChange('2500');
    await confirm(ticket);
    await vi.waitFor(async () => {
      const expected = { orderType, tifType, securityAccountNumber, filledQty, [price]: kept, orderQuantity: 2500 };
      expect(await successorOf(clientOrderId)).toMatchObject(expected);
    });
    await vi.waitFor(() => {
      expect(document.querySelector('.cdk-overlay-container mat-dialog-container')).toBeNull();
    });
  });

  it('waits for another price once its stop was moved', async () => {
    const ticket = await open(Stop);
    const { clientOrderId, stopPrice } = ticket.orderEntity;
    const field = inDialog<HTMLInputElement>('input[id^=OrderStopPrice]:enabled');
    field.value = String(stopPrice + 1);
    field.dispatchEvent(new Event('input'));
    await confirm(ticket);
    await vi.waitFor(async () => {
      expect(await successorOf(clientOrderId)).toMatchObject({ orderType: Stop, stopPrice: stopPrice + 1 });
    });
  });

  it('goes to the market when the customer wants it', async () => {
    const ticket = await open(Limit);
    const { clientOrderId } = ticket.orderEntity;
    await vi.waitFor(() => {
      expect(ticket.draft.stock?.lastTradePrice).toBeGreaterThan(0); // what it costs depends on it
    });
    ticket.entry.onOrderTypeChange(Market);
    await confirm(ticket);
    await vi.waitFor(async () => {
      expect(await successorOf(clientOrderId)).toMatchObject({ orderType: Market, orderStatus: OrderStatus.FILLED });
    });
  });

  it('stays in the ticket as it was typed when the brokerage refuses the change', async () => {
    const ticket = await open(Limit, 800);
    ticket.entry.onOrderQuantityChange('9000000');
    await confirm(ticket);
    await vi.waitFor(() => {
      expect(messages.at(-1)?.replace(/[\u2068\u2069]/g, '')).toContain(
        '(Amend order: Buy 9,000,000 Sample Bank (1010)): Not enough buying power',
      );
      expect(ticket.orderEntity).toMatchObject({
        orderQuantity: 9_000_000,
        isAmendOrder: true,
        isOrderSubmitted: false,
      });
    });
  });
});
