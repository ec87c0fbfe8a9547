/*
 * Passes on changes in orders and accounts to the customers they concern, and exchange rates to
 * everyone once a minute. Orders, holdings and balances go out as data messages, while notices are
 * first worded as announcements. The listeners stay for the life of the environment, and the
 * minute timer renews itself.
 */
import { TradeRequestStatus } from '@protocol/codes/cash';
import { TradeMetaGroups as Group } from '@protocol/trade/groups';
import { FinanceResponseTypes, InquiryResponseTypes } from '@protocol/trade/response-types';
import type { AccountEvents, TradeRecord } from '../accounts/accounts';
import type { Clock } from '../clock/clock';
import type { Environment } from '../server/environment';
import { announce, Announcement } from './announce';
import { exchangeRates } from './finance/exchange-rates';
import type { TradeServer } from './trade-server';

const MINUTE_MS = 60_000;

/** Turns what happens in the books into unasked messages. */
export function forwardEvents(environment: Environment, server: TradeServer): void {
  const { accounts, clock, market, orders } = environment;
  // The requestId goes along so that the client can match the message with its own request.
  orders.on('change', ({ userId, type, requestId, order }) => {
    server.push(userId, Group.Trading, type, {}, { orderDetail: order }, requestId);
  });
  accounts.on('holdings', ({ userId, holdings, accounts: securityAccountList }) => {
    // Marked as a partial list, so that a client updates these holdings and does not drop the
    // others.
    const data = { isFullList: 0, securityAccountList, holdingList: holdings };
    server.push(userId, Group.Inquiry, InquiryResponseTypes.Portfolio, {}, data);
  });
  accounts.on('summary', ({ userId, accounts: changed }) => {
    // The event only names the accounts; their summaries are worked out here, at the moment of
    // sending.
    const data = { buyingPowerList: accounts.summaries(changed) };
    server.push(userId, Group.Inquiry, InquiryResponseTypes.BuyingPower, {}, data);
  });
  // push is handed over without its server, so it has to work as a plain function that does not
  // rely on how it is called.
  accounts.on('notice', notice => {
    announce(environment, server.push, notice.userId, announcementOf(notice));
  });
  // The rates are given as a function, which leaves it to the broadcast when to work them out.
  eachMinute(clock, () => {
    server.broadcast(Group.Finance, FinanceResponseTypes.ExchangeRate, () => exchangeRates(market));
  });
}

/** As it begins: rates change then, and reports go by the new ones at once. */
function eachMinute(clock: Clock, action: () => void): void {
  // Waits for the next full minute: 20 seconds into one, that is 40,000 ms. Exactly on the minute
  // the remainder is 0 and the wait a whole minute, so the timer never fires twice for one.
  // Measuring anew each time keeps delays from adding up.
  clock.after(MINUTE_MS - (clock.now() % MINUTE_MS), () => {
    action();
    eachMinute(clock, action);
  });
}

function announcementOf({ kind, data }: AccountEvents['notice']): Announcement {
  // Each kind returns its own text, so a new kind of notice needs a case here.
  switch (kind) {
    case 'marginCall': {
      const text = `Please pay in ${money(data, 'marginCallAmount')} or sell, or your positions will be closed.`;
      return { subject: 'Margin call', text, isUrgent: true };
    }
    case 'positionsClosed':
      return { subject: 'Positions closed', text: 'Your margin was used up.', isUrgent: true };
    case 'cashRequest': {
      // Any status other than approved is told to the customer as rejected, so this notice must
      // come only with a final decision.
      const isApproved = data['status'] === Number(TradeRequestStatus.APPROVED);
      const text = `Your request for ${money(data, 'amount')} was ${isApproved ? 'approved' : 'rejected'}.`;
      return { subject: 'Cash request', text, isUrgent: false };
    }
  }
}

/**
 * An amount of 100 in KWD reads "100 KWD". A missing field would appear as "undefined" in the
 * text.
 */
function money(data: TradeRecord, name: string): string {
  return `${String(data[name])} ${String(data['currency'])}`;
}
