import { OrderStatus } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { OrderSubmission } from '@app/core/trade/order-submission';
import { likenessOf, showsAmendment } from '@app/core/trade/order-terms';
import { OrderEntity } from '../orders/order-entity';

export type SentOrder = OrderEntity & {
  readonly submission?: OrderSubmission;
  /** In an amendment: the order that it changes, as that stood when the amendment was sent. */
  readonly former?: OrderEntity | undefined;
  /** Orders that were there before it, and before those like it that were sent shortly before. */
  knownBefore?: ReadonlySet<string> | undefined;
};
/** Whether an order at the brokerage comes from another request. */
export type IsTaken = (order: OrderRecord) => boolean;

const cancelled: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.PENDING_CANCEL,
  OrderStatus.PENDING_CANCEL_OFFMKT,
  OrderStatus.SEND_TO_BROKER_CANCEL,
  OrderStatus.CANCELLED,
  OrderStatus.INVALIDATED_BY_CANCEL,
]);

/**
 * Finds an order that nobody has answered in the list of orders. Lists don't name the request. So a new order is known
 * by its terms, among the orders that have come since it was sent and that belong to no other request.
 */
export function findListed(sent: SentOrder, orders: readonly OrderRecord[], isTaken: IsTaken): OrderRecord | undefined {
  const { changedOrderId, knownOrderIds } = sent.submission ?? {};
  const known = sent.knownBefore ?? knownOrderIds;
  const isNew = (order: OrderRecord) => !known?.has(order.clientOrderId) && !isTaken(order);
  if (changedOrderId === undefined) {
    const likeness = (order: OrderRecord) => likenessOf(sent.toMessage() ?? {}, order);
    // If the customer read "refused" of an order that stands, he would send it again and buy twice.
    const isRefused = ({ orderStatus }: OrderRecord) => Number(orderStatus === OrderStatus.REJECTED);
    const [own] = orders
      .filter(order => likeness(order) > 0 && isNew(order))
      .sort((one, other) => likeness(other) - likeness(one) || isRefused(one) - isRefused(other));
    return own;
  }
  return orders.find(order =>
    order.clientOrderId === changedOrderId
      ? sent.isCancelOrder
        ? cancelled.has(order.orderStatus)
        : isAmended(sent, order)
      : order.orgClientOrderId === changedOrderId && isNew(order),
  );
}

/** Most brokerages replace an amended order by a new one, some change it under its own number. */
function isAmended(sent: SentOrder, order: OrderRecord): boolean {
  const { former, orderSubmissionType } = sent;
  const unchanged = former && Object.assign(sent.copy(), former, { orderSubmissionType }).toMessage();
  return !!unchanged && showsAmendment(sent.toMessage() ?? {}, unchanged, order);
}
