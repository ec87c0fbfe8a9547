import { TestBed } from '@angular/core/testing';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { PurchaseCheckNotice } from './purchase-check-notice.service';

it('says nothing of a quick check, and takes back what it has said of a slow one', () => {
  vi.useFakeTimers();
  const language = { PURCHASE_IS_CHECKED: 'One moment' };
  TestBed.configureTestingModule({ providers: [{ provide: LocalizationService, useValue: { language } }] });
  const messages: unknown[] = [];
  const notifications = TestBed.inject(NotificationService);
  notifications.listen(NotificationTypes.SnackBar, message => messages.push(message?.data), true);
  const notice = TestBed.inject(PurchaseCheckNotice);
  notice.begin();
  vi.advanceTimersByTime(300);
  notice.end();
  vi.advanceTimersByTime(1000);
  expect(messages).toEqual([]);
  notice.begin();
  vi.advanceTimersByTime(1000);
  expect(messages).toEqual([['One moment']]);
  notice.end();
  vi.useRealTimers();
  expect(messages).toEqual([['One moment'], []]);
});
