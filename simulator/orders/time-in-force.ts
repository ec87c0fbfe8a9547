import { ALL_TRADING_SESSIONS, OrderTypes, TifTypes, TradingSession } from '@protocol/codes/orders';
import { MarketStatus } from '@protocol/codes/market-data';
import type { Quote } from '../market/market';
import { exchangeByCode } from '../market/exchanges';
import { exchangeCodeOf, venueOf, type Order, type Ticket } from './order';
import { hasLimit } from './pricing';
import { sessionStatus } from './rules';
import { isExit } from './triggers';

/** Trading date and state of the market that a symbol belongs to. */
export type SessionState = Pick<Quote, 'marketDate' | 'marketStatus'>;

const UNLIMITED: readonly number[] = [TifTypes.GOOD_TILL_CANCEL, TifTypes.GOOD_TILL_DATE, TifTypes.MONTH];

/** Whether anything trades in this state of the order's exchange. */
export function isOpenForSome(ticket: Pick<Ticket, 'key' | 'session'>, status: number): boolean {
  return exchangeByCode.get(exchangeCodeOf(venueOf(ticket)))?.calendar.tradingStates.includes(status) ?? false;
}

/** Whether orders with these instructions meet in this state of the exchange. */
export function isTrading(ticket: Pick<Ticket, 'key' | 'session'>, status: number): boolean {
  if (!isOpenForSome(ticket, status)) return false;
  const isOvernight = exchangeByCode.get(exchangeCodeOf(venueOf(ticket)))?.kind === 'overnight';
  if (ticket.session === ALL_TRADING_SESSIONS || isOvernight) return true;
  return sessionStatus[ticket.session || TradingSession.MARKET_HOURS] === (status as MarketStatus);
}

export type Auction = 'opening' | 'closing';

/** Orders for the first or the last prices of a session stay out of the book until then. */
export function auctionOf({ orderType, tif }: Ticket): Auction | undefined {
  if (orderType === (OrderTypes.MarketOnOpen as string) || tif === Number(TifTypes.AT_THE_OPENING)) return 'opening';
  const atClose: readonly string[] = [OrderTypes.MarketOnClose, OrderTypes.LimitOnClose];
  return atClose.includes(orderType) || tif === Number(TifTypes.AT_THE_CLOSING) ? 'closing' : undefined;
}

/** What does not trade at once is cancelled. */
export function isImmediate({ tif }: Ticket): boolean {
  return tif === Number(TifTypes.IMMEDIATE_OR_CANCEL) || tif === Number(TifTypes.FILL_OR_KILL);
}

/** Whether the order's period has ended. */
export function isExpired(order: Order, session: SessionState): boolean {
  const { tif, expireTime } = order.ticket;
  const { marketDate, marketStatus } = session;
  const hasClosed = marketStatus === Number(MarketStatus.Close);
  if (expireTime) {
    const lastDay = expireTime.slice(0, 8);
    return marketDate > lastDay || (marketDate === lastDay && hasClosed);
  }
  if (order.sessionDate === undefined) return false;
  if (tif === Number(TifTypes.MONTH)) return marketDate.slice(0, 6) > order.sessionDate.slice(0, 6);
  if (UNLIMITED.includes(tif)) return false;
  return marketDate > order.sessionDate || hasClosed;
}

/** Whether what is left after the first meeting with the book is cancelled. */
export function isOneShot(order: Order): boolean {
  const { ticket } = order;
  const isStopOrder =
    ticket.orderType === (OrderTypes.Stop as string) || ticket.orderType === (OrderTypes.TrailingStop as string);
  const isAtMarket = !hasLimit(ticket) && (isStopOrder || !isExit(ticket));
  return isAtMarket || isImmediate(ticket) || ticket.tif === Number(TifTypes.AT_THE_OPENING);
}
