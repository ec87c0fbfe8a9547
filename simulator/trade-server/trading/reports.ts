import { OrderStatus } from '@protocol/codes/orders';
import { TradingInquiryRequestTypes as Type } from '@protocol/trade/message-types';
import type { HandlerGroup, HandlerTable } from '../handlers';
import { reportHandlers } from '../report-handlers';

const LISTED_ORDERS = 1000;
/** Orders for built portfolios end as completed. */
const boughtOrSold = [OrderStatus.FILLED, OrderStatus.ORDER_COMPLED];

/** Closed positions, old orders, executions and transactions. */
export const tradingReportHandlers: HandlerGroup = ({ accounts, orders }): HandlerTable => ({
  ...reportHandlers(accounts.reports.tradingInquiry),
  [Type.OldFilledOrder]: ({ userId }, data) => {
    const filter = { ...data, orderStatus: boughtOrSold, pageSize: LISTED_ORDERS };
    return { data: { filledOrderList: orders.search(userId, filter).orders } };
  },
});
