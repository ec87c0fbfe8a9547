/*
 * Puts the trade server together: each request group gets its handlers, then the events of the
 * books are connected to it and the REST routes are registered. The authentication group is not
 * among the tables added here.
 */
import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import type { Environment } from '../server/environment';
import type { Log } from '../server/log';
import { administrationHandlers } from './administration/administration';
import { customInquiryHandlers } from './custom-inquiry/custom-inquiry';
import { forwardEvents } from './events';
import { financeHandlers } from './finance/finance';
import { inquiryHandlers } from './inquiry/inquiry';
import { registerTradeRest } from './rest';
import { subscriptionHandlers } from './subscription/subscription';
import { TradeServer } from './trade-server';
import { orderListHandlers } from './trading/order-lists';
import { tradingReportHandlers } from './trading/reports';
import { tradingHandlers } from './trading/trading';

/**
 * Meant to run once for an environment: each call subscribes to its events again and starts
 * another minute timer, so a second server would add a second set of pushes.
 */
export function createTradeServer(environment: Environment, log: Log): TradeServer {
  const server = new TradeServer(environment, log);
  server.add(Group.Trading, tradingHandlers);
  // Two modules share this group, so their message types must not overlap.
  server.add(Group.TradingInquiry, orderListHandlers);
  server.add(Group.TradingInquiry, tradingReportHandlers);
  server.add(Group.Inquiry, inquiryHandlers);
  server.add(Group.Finance, financeHandlers);
  server.add(Group.CustomInquiry, customInquiryHandlers);
  server.add(Group.Subscription, subscriptionHandlers);
  server.add(Group.AdminService, administrationHandlers);
  // Needs the finished server, as the events are pushed through it.
  forwardEvents(environment, server);
  registerTradeRest(environment);
  return server;
}
