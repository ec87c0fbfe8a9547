import { OrderCategory } from '@protocol/codes/orders';
import { OptionOrderSubmissionType, OrderSubmissionType } from '@app/constants/order-submission-types';
import { setFields } from '@app/core/live/set-fields';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';

/** What leaves to cancel an order. The message follows from the category alone: no reference data is needed for it. */
export function cancellationOf(order: ReportedOrderEntity): ReportedOrderEntity {
  const cancellation = order.copy();
  const { optionStrategy: selectedStrategy, orderCategory } = order;
  const shared = { isCancelOrder: true, isAmendOrder: false, step: 'confirmation' } as const;
  if (cancellation instanceof OptionOrderEntity) {
    const orderSubmissionType = OptionOrderSubmissionType.cancelOrder;
    return setFields(cancellation, shared, { selectedStrategy, orderSubmissionType });
  }
  const isBill = orderCategory === OrderCategory.US_Treasury;
  return setFields(cancellation, shared, {
    orderSubmissionType: isBill ? OrderSubmissionType.CancelTreasuryBillOrder : OrderSubmissionType.CancelOrder,
  });
}
