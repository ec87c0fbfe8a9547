import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import type { Environment } from '../server/environment';
import { exchangeRates } from './finance/exchange-rates';
import type { TradeServer } from './trade-server';

const RATES_EVERY_MS = 60_000;
const PORTFOLIO = 152;
const ACCOUNT_SUMMARY = 153;
const EXCHANGE_RATES = 105;
const ADMINISTRATOR_MESSAGE = 150;

/** Turns what happens in the books into unasked messages. */
export function forwardEvents({ accounts, clock, market, orders }: Environment, server: TradeServer): void {
  orders.on('change', ({ userId, type, requestId, order }) => {
    server.push(userId, Group.Trading, type, { clientRequestId: requestId }, { orderDetail: order });
  });
  accounts.on('holdings', ({ userId, holdings, accounts: securityAccountList }) => {
    server.push(userId, Group.Inquiry, PORTFOLIO, {}, { isFullList: 0, securityAccountList, holdingList: holdings });
  });
  accounts.on('summary', ({ userId, accounts: changed }) => {
    server.push(userId, Group.Inquiry, ACCOUNT_SUMMARY, {}, { buyingPowerList: accounts.summaries(changed) });
  });
  accounts.on('notice', ({ userId, data }) => {
    server.push(userId, Group.AdminService, ADMINISTRATOR_MESSAGE, {}, { shouldPopup: 1, ...data });
  });
  clock.every(RATES_EVERY_MS, () => server.broadcast(Group.Finance, EXCHANGE_RATES, exchangeRates(market)));
}
