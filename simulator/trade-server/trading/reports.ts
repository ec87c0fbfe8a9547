import { OrderStatus } from '@protocol/codes/orders';
import { TradingInquiryRequestTypes as Type } from '@protocol/trade/message-types';
import type { HandlerGroup, HandlerTable } from '../handlers';
import { reportHandlers } from '../report-handlers';

const LISTED_ORDERS = 1000;
const { CANCELLED, EXPIRED, FILLED, ORDER_COMPLED, PARTIALLY_FILLED } = OrderStatus;
/** Orders for built portfolios end as completed. What was amended goes on in another order. */
const perhapsTraded = [FILLED, PARTIALLY_FILLED, CANCELLED, EXPIRED, ORDER_COMPLED];

/** Closed positions, old orders, executions and transactions. */
export const tradingReportHandlers: HandlerGroup = ({ accounts, orders }): HandlerTable => ({
  ...reportHandlers(accounts.reports.tradingInquiry),
  [Type.OldFilledOrder]: ({ userId }, data) => {
    const found = orders.search(userId, { ...data, orderStatus: perhapsTraded, pageSize: LISTED_ORDERS });
    return { data: { filledOrderList: found.orders.filter(({ filledQty }) => Number(filledQty) > 0) } };
  },
});
