import { OrderStatus } from '@protocol/codes/orders';
import { PAGE_SIZES } from '@app/widget-framework/shared-controls/pagination';
import { FIRST_SELECTION } from '../order-list/order-selection';
import { lastDays } from '@app/widget-framework/shared-controls/day-span';
import { OrderSearchTerms } from './order-search';

/** All orders of the last seven days. */
export function firstTerms(now: number): OrderSearchTerms {
  return {
    ...FIRST_SELECTION,
    ...lastDays(7, now),
    orderNumber: '',
    selectedPageSize: PAGE_SIZES[0],
  };
}

/** The states by which orders are searched; the first stands for all. */
export const searchedStatuses: readonly (OrderStatus | '')[] = [
  '',
  OrderStatus.QUEUED,
  OrderStatus.PARTIALLY_FILLED,
  OrderStatus.FILLED,
  OrderStatus.CANCELLED,
  OrderStatus.REJECTED,
  OrderStatus.EXPIRED,
  OrderStatus.PENDING_NEW,
  OrderStatus.PENDING_TRIGGER,
  OrderStatus.PENDING_CANCEL,
];
