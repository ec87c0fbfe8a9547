import { AccountCategory } from '@protocol/codes/accounts';
import { TradingInquiryRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import { answerOf, HandlerGroup, HandlerTable, TradeHandler, WRONG_PARAMETERS } from '../handlers';
import { ownAccounts } from '../own-accounts';

/** Lists of orders, single orders and what an order would cost. */
export const orderListHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts, orders } = environment;

  const list: TradeHandler = (session, data) => {
    const asked = ownAccounts(accounts, session.userId, data['securityAccountList']);
    if (!asked) return WRONG_PARAMETERS;
    return { type: 112, data: { orderList: ofCategories(orders.list(asked), data['categoryList']) } };
  };

  const investments: TradeHandler = (session, data) => {
    const categories: readonly unknown[] = [AccountCategory.INVESTMENT, AccountCategory.FIXED_INCOME];
    const investmentAccounts = accounts
      .portfolios(session.userId)
      .filter(portfolio => categories.includes(portfolio['accountCategory']))
      .map(portfolio => String(portfolio['securityAccountNumber']));
    const asked = ownAccounts(accounts, session.userId, data['securityAccountList'] ?? investmentAccounts);
    return asked ? { data: { orderList: orders.list(asked) } } : WRONG_PARAMETERS;
  };

  return {
    [Type.OrderList]: list,
    [Type.OrderListV3]: list,
    [Type.InvestmentOrderList]: investments,
    [Type.OrderSearch]: (session, data) => {
      if (!ownAccounts(accounts, session.userId, data['securityAccountList'])) return WRONG_PARAMETERS;
      const found = orders.search(session.userId, data);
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
      if (!orders.find(session.userId, clientOrderId)) return WRONG_PARAMETERS;
      return { data: { clientOrderId, executionList: orders.executions(session.userId, clientOrderId) } };
    },
    [Type.OrderCommision]: (session, data) => answerOf(orders.fees(session.userId, data)),
  };
};

function ofCategories(orders: readonly TradeRecord[], categoryList: unknown): readonly TradeRecord[] {
  const categories = typeof categoryList === 'string' && categoryList !== '' ? categoryList.split(',') : [];
  return categories.length === 0 ? orders : orders.filter(order => categories.includes(String(order['orderCategory'])));
}
