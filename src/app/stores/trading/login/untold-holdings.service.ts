import { Injectable, inject } from '@angular/core';
import { Subject, exhaustMap, filter, merge, takeUntil, timer } from 'rxjs';
import { OrderStatus } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { TimeIntervals } from '@app/config/time-intervals';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AccountInquiries } from '../accounts/account-inquiries.service';
import { OrderListDataStore } from '../orders/order-list-data-store';
import { HoldingAnswers } from '../portfolio/holding-answers';

const filled: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.PARTIALLY_FILLED,
  OrderStatus.FILLED,
  OrderStatus.ORDER_COMPLED,
]);

/** Some back ends send no news of holdings: after a fill they are asked for, or sold shares would stay on offer. */
@Injectable({ providedIn: 'root' })
export class UntoldHoldings {
  constructor() {
    const news = new Subject<void>();
    // An answer may have been asked for before the fill, or be about other products
    inject(HoldingAnswers).register((_data, _type, isAsked) => {
      if (!isAsked) news.next();
    });
    const accountInquiries = inject(AccountInquiries);
    const over = merge(news, inject(SessionEndService).ended);
    inject(OrderListDataStore)
      .$orderUpdatedObserver.pipe(
        filter(hasFills),
        exhaustMap(() => timer(TimeIntervals.FiveSeconds).pipe(takeUntil(over))),
      )
      .subscribe(() => {
        accountInquiries.load();
      });
  }
}

function hasFills({ filledQty = 0, orderStatus }: OrderRecord): boolean {
  return filledQty > 0 || filled.has(orderStatus);
}
