import { TestBed } from '@angular/core/testing';
import { OrderSides } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { CONSOLE } from '@app/core/platform/browser';
import { fakeConsole } from '@app/core/platform/testing';
import { OrderTickets } from './order-tickets.service';

describe('OrderTickets', () => {
  it('tells the user when the ticket can not be loaded', async () => {
    const viewLoaders = { [WidgetTypes.OrderTicket]: () => Promise.reject(new Error('offline')) };
    TestBed.configureTestingModule({
      providers: [
        { provide: CONSOLE, useValue: fakeConsole() },
        { provide: LocalizationService, useValue: { language: { WIDGET_NOT_LOADED: 'Not loaded' } } },
        { provide: VIEW_LOADERS, useValue: viewLoaders },
      ],
    });
    const tickets = TestBed.inject(OrderTickets);
    vi.spyOn(tickets, 'findTicket').mockResolvedValue(WidgetTypes.OrderTicket);
    const messages: unknown[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.SnackBar, message => messages.push(message), true);
    await tickets.openOrderTicket({ exchangeCode: 'TDWL', symbolCode: '1010', orderSide: OrderSides.Buy });
    expect(messages).toEqual([{ data: 'Not loaded', panelClass: 'snack-fail' }]);
  });
});
