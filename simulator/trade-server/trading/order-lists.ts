/*
 * Answers inquiries about orders: lists, a search, single orders with their executions, and
 * estimates of fees and margin. The handlers hold no state; they turn request fields into calls on
 * the orders of the environment, always with the user of the session, and wrap the result for the
 * client.
 */
import { TradingInquiryRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import { Fields } from '../../orders/fields';
import { answerOf, HandlerGroup, HandlerTable, TradeHandler, WRONG_PARAMETERS } from '../handlers';
import { askedAccounts } from '../own-accounts';

/** Lists of orders, single orders and what an order would need. */
export const orderListHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts, orders } = environment;

  const list: TradeHandler = ({ userId }, data) => {
    const found = orders.list(askedAccounts(accounts, userId, data['securityAccountList']));
    return { data: { orderList: ofCategories(found, data['categoryList']) } };
  };

  return {
    [Type.OrderList]: list,
    [Type.OrderListV3]: list,
    [Type.InvestmentOrderList]: ({ userId }, data) => ({
      data: { orderList: orders.investments(askedAccounts(accounts, userId, data['securityAccountList'])) },
    }),
    [Type.OrderSearch]: (session, data) => {
      const found = orders.search(session.userId, data);
      // `startSequence` counts from 1. Starting at 21 with 20 orders found gives an end of 40:
      // with a total of 45 there is a next page, with 40 there is none. An empty page never
      // promises another, so a client that pages on will stop.
      const end = Number(data['startSequence'] ?? 1) - 1 + found.orders.length;
      const isNextPageAvailable = found.orders.length > 0 && end < found.total;
      return { data: { orderList: found.orders, totalRecords: found.total, isNextPageAvailable } };
    },
    [Type.OrderDetail]: (session, data) => {
      const order = orders.find(session.userId, String(data['clientOrderId']));
      return order ? { data: { orderList: [order] } } : WRONG_PARAMETERS;
    },
    [Type.ExecutionHistory]: (session, data) => {
      const clientOrderId = String(data['clientOrderId']);
      // The order is looked up first, so an unknown id is refused instead of answered with an
      // empty history.
      if (!orders.find(session.userId, clientOrderId)) return WRONG_PARAMETERS;
      return { data: { clientOrderId, executionList: orders.executions(session.userId, clientOrderId) } };
    },
    [Type.OrderCommision]: ({ userId }, data) => answerOf(orders.fees(userId, data)),
    [Type.MarginableBuyingPower]: ({ userId }, data) => answerOf(orders.marginableBuyingPower(userId, data)),
    [Type.InitialMargin]: ({ userId }, data) => answerOf(orders.initialMargin(userId, data)),
    [Type.OptionExerciseRequest]: ({ userId }, data) => {
      const fields = new Fields(data);
      const account = fields.text('securityAccountNumber');
      return { data: { orderList: orders.exerciseRequests(userId, account, fields.text('symbolCode')) } };
    },
  };
};

/**
 * A missing, empty or non-text filter means all categories, and so does "*" anywhere in the list.
 * Otherwise "1,3" keeps the orders of category 1 or 3; the category is turned into text, because
 * the pieces of the filter are text.
 */
function ofCategories(orders: readonly TradeRecord[], categoryList: unknown): readonly TradeRecord[] {
  const categories = typeof categoryList === 'string' && categoryList !== '' ? categoryList.split(',') : ['*'];
  return categories.includes('*')
    ? orders
    : orders.filter(order => categories.includes(String(order['orderCategory'])));
}
