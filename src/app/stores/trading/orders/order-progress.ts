import { OrderStatus } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';

type Progress = Partial<Pick<OrderRecord, 'orderStatus' | 'filledQty' | 'lastUpdatedTime'>>;

/** Another order continues it. */
export const amended: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.INVALIDATED_BY_AMEND,
  OrderStatus.INVALIDATED_BY_REPLACE,
]);

/** An order that was amended or cancelled lives on under another id, or not at all. */
export const invalidated: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.INVALIDATED_BY_CANCEL,
  ...amended,
]);

export const finished: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.FILLED,
  OrderStatus.ORDER_COMPLED,
  OrderStatus.CANCELLED,
  OrderStatus.REJECTED,
  OrderStatus.EXPIRED,
]);

const unbegun: ReadonlySet<OrderStatus | undefined> = new Set([undefined, OrderStatus.NONE, OrderStatus.PENDING_NEW]);

type Origin = Partial<Pick<OrderRecord, 'clientOrderId' | 'orgClientOrderId' | 'orderStatus'>>;

/** An order names the one that it amends. A refused amendment leaves that as it was. */
export function continues({ orgClientOrderId, orderStatus }: Origin, former: Origin): boolean {
  return !!orgClientOrderId && orgClientOrderId === former.clientOrderId && orderStatus !== OrderStatus.REJECTED;
}

/**
 * Whether a record tells of an earlier moment than what is known of its order: news may overtake answers and lists.
 * Times have seconds only, so within one the way of an order decides, which is never gone back.
 */
export function isOlder(record: Progress, known: Progress): boolean {
  const [time, knownTime] = [record.lastUpdatedTime, known.lastUpdatedTime];
  if (time && knownTime && time !== knownTime) return time < knownTime;
  return stageOf(record) < stageOf(known) || (record.filledQty ?? Infinity) < (known.filledQty ?? 0);
}

/** An order at work doesn't end so: what was refused is its amendment or its cancellation, or only a list can tell. */
export function isRefusedChange({ orderStatus }: Progress, known: Progress): boolean {
  return orderStatus === OrderStatus.REJECTED && stageOf(known) === 1;
}

/** Accepted, at work, over. */
function stageOf({ orderStatus }: Progress): number {
  if (unbegun.has(orderStatus)) return 0;
  return finished.has(orderStatus) || invalidated.has(orderStatus) ? 2 : 1;
}
