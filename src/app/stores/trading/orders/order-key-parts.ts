import { KeyPart } from '@app/core/formatting/keys';
import type { OrderEntity } from './order-entity';

/** What makes two orders of any kind the same order, apart from what is ordered and how much. */
export function orderKeyParts(order: OrderEntity): readonly KeyPart[] {
  const { conditionType, condOrderField, condOrderOpperator, condOrderValue, condOrderExpDate } = order;
  return [
    order.securityAccountNumber,
    order.exchangeCode,
    order.symbolCode,
    order.orderPrice,
    order.orderType,
    order.tifType,
    order.goodTillDateExpDate?.getTime(),
    order.stopPrice,
    order.trailValue,
    ...[conditionType, condOrderField, condOrderOpperator, condOrderValue, condOrderExpDate?.getTime()],
    order.takeProfitVal,
    order.stopLossVal,
    order.isAmendOrder || order.isCancelOrder ? order.clientOrderId : '',
  ];
}
