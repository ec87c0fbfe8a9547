import { TestBed } from '@angular/core/testing';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { leaveOnceSent } from './leave-once-sent';

describe('leaveOnceSent', () => {
  const area = { outletId: 'area1', isInDialog: false, isMobileDevice: false, isBeside: false, isLate: true };

  it.each<[string, Partial<typeof area>, readonly string[]]>([
    ['closes a window', { isInDialog: true }, ['closed']],
    ['begins the next order in an area', {}, ['begun']],
    ['begins it in a form whose last step has a window beside it', { isInDialog: true, isBeside: true }, ['begun']],
    ['leads a phone back when the order was found late', { isMobileDevice: true }, ['begun', 'back']],
    ['leaves it to the last step else', { isMobileDevice: true, isLate: false }, ['begun']],
    ['does nothing for the order of another ticket', { outletId: 'area2', isInDialog: true }, []],
  ])('%s', (_, place, expected) => {
    const done: string[] = [];
    const backToParent = () => done.push('back');
    TestBed.configureTestingModule({ providers: [{ provide: NavigationService, useValue: { backToParent } }] });
    const { isBeside, isLate, ...ticket } = { ...area, ...place, closeDialog: () => done.push('closed') };
    TestBed.runInInjectionContext(() =>
      leaveOnceSent(ticket, { isBeside: () => isBeside, begin: () => done.push('begun') }),
    );
    const message = { type: OrderTicketCommunicationType.OrderSubmit, invokedOutletId: 'area1', isLate };
    TestBed.inject(NotificationService).notify(NotificationTypes.OrderTicketCommunication, message);
    expect(done).toEqual(expected);
  });
});
