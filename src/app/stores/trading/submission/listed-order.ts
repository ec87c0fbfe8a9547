import { OrderStatus, hasPrice, hasStopPrice } from '@protocol/codes/orders';
import { OrderRecord } from '@protocol/trade/records';
import { OrderSubmission, isSameInstrument } from '@app/core/trade/order-submission';
import { toNumber } from '../money/amounts';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderEntity } from '../orders/order-entity';
import { isSentByAmount } from '../rules/order-value';

export type SentOrder = OrderEntity & {
  readonly submission?: OrderSubmission;
  /** In an amendment: the order that it changes, as that stood when the amendment was sent. */
  readonly former?: OrderEntity | undefined;
};
/** Whether an order at the brokerage is known to come from another request. */
export type IsTaken = (clientOrderId: string) => boolean;

const cancelled: ReadonlySet<OrderStatus | undefined> = new Set([
  OrderStatus.PENDING_CANCEL,
  OrderStatus.PENDING_CANCEL_OFFMKT,
  OrderStatus.SEND_TO_BROKER_CANCEL,
  OrderStatus.CANCELLED,
  OrderStatus.INVALIDATED_BY_CANCEL,
]);

const AMENDABLE = [
  'orderQuantity',
  'investmentAmount',
  'orderPrice',
  'stopPrice',
  'trailValue',
  'orderType',
  'tifType',
] as const;

/**
 * Finds an order that nobody has answered in the list of orders. Lists don't name the request. So a new order is known
 * by its terms, among the orders that have come since it was sent and that belong to no other request.
 */
export function findListed(sent: SentOrder, orders: readonly OrderRecord[], isTaken: IsTaken): OrderRecord | undefined {
  const { changedOrderId, knownOrderIds } = sent.submission ?? {};
  const isNew = ({ clientOrderId }: OrderRecord) => !knownOrderIds?.has(clientOrderId) && !isTaken(clientOrderId);
  if (changedOrderId === undefined) {
    const own = orders.filter(order => isNew(order) && hasTermsOf(sent, order));
    // If the customer read "refused" of an order that stands, he would send it again and buy twice.
    return own.find(({ orderStatus }) => orderStatus !== OrderStatus.REJECTED) ?? own[0];
  }
  return orders.find(order =>
    order.clientOrderId === changedOrderId
      ? sent.isCancelOrder
        ? cancelled.has(order.orderStatus)
        : hasAmendedTerms(sent, order)
      : order.orgClientOrderId === changedOrderId && isNew(order),
  );
}

/**
 * Most brokerages replace an amended order by a new one, some change it under its own number. News of that order, such
 * as a trade, show the amendment only if they tell something that was changed, and nothing as it was before.
 */
function hasAmendedTerms(sent: SentOrder, order: OrderRecord): boolean {
  const { former, orderType } = sent;
  if (!former) return false;
  const told = AMENDABLE.filter(name => order[name] !== undefined && former[name] !== undefined)
    .filter(name => (name === 'orderPrice' ? hasPrice(orderType) : name !== 'stopPrice' || hasStopPrice(orderType)))
    .filter(name => toNumber(sent[name]) !== toNumber(former[name]));
  return told.length > 0 && told.every(name => toNumber(order[name]) === toNumber(sent[name]));
}

function hasTermsOf(sent: SentOrder, order: OrderRecord): boolean {
  const isOption = sent instanceof OptionOrderEntity;
  const side = isOption ? undefined : sent.side;
  // Strategies are listed under the symbol of a leg.
  const contracts = isOption ? sent.legsList.map(leg => leg.stockEntity) : [];
  const quantity = isSentByAmount(sent) ? 0 : toNumber(sent.orderQuantity);
  return (
    [sent, ...contracts].some(ordered => isSameInstrument(ordered, order)) &&
    isSame(sent.securityAccountNumber, order.securityAccountNumber) &&
    isSame(side, order.side) &&
    isSame(quantity, order.orderQuantity) &&
    isSame(toNumber(sent.investmentAmount), order.investmentAmount)
  );
}

/** A value that the order or the list doesn't tell makes no difference. */
function isSame<T>(sent: T | undefined, listed: T | undefined): boolean {
  return !sent || !listed || sent === listed;
}
