import { OrderStatus } from '@protocol/codes/orders';
import { OrderRow } from './order-columns';

export const orderId = ({ clientOrderId }: OrderRow): string => clientOrderId ?? '';

/** Who stood on an order stands on the one that amends it. A refused amendment leaves the order as it was. */
export const formerOrderId = ({ orgClientOrderId, orderStatus }: OrderRow): string | undefined =>
  orderStatus === OrderStatus.REJECTED ? undefined : orgClientOrderId;
