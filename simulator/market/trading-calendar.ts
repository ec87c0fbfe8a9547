import { MarketStatus } from '@protocol/codes/market-data';
import { zoneOffset } from '../clock/time-zone';
import { Exchange } from './exchange';

const MINUTE_MS = 60_000;
export const DAY_MS = 86_400_000;

/** From when until when orders met on a trading date. */
export interface Session {
  readonly start: number;
  readonly end: number;
}

/** Trading dates and states of one exchange. A trading date is written as midnight UTC of the day it is called after. */
export class TradingCalendar {
  private readonly firstStartMs: number;
  /** Dates that were asked for last: every symbol of the exchange asks for the same ones. */
  private known: { readonly date: number; readonly dates: readonly number[] } = { date: 0, dates: [] };

  constructor(
    private readonly exchange: Exchange,
    private readonly isAlwaysOpen: boolean,
  ) {
    this.firstStartMs = (exchange.calendar.states[0]?.startMin ?? 0) * MINUTE_MS;
  }

  /** The date whose session began last. */
  date(time: number): number {
    const local = time + zoneOffset(this.exchange.timeZone, time) * MINUTE_MS;
    const today = Math.floor(local / DAY_MS) * DAY_MS;
    if (this.isAlwaysOpen) return today;
    let date = local - today >= this.firstStartMs ? today : today - DAY_MS;
    while (!this.isTradingDate(date)) date -= DAY_MS;
    return date;
  }

  status(time: number): MarketStatus {
    const { states, tradingStates } = this.exchange.calendar;
    if (this.isAlwaysOpen) {
      return tradingStates.find(status => status === MarketStatus.Open) ?? tradingStates[0] ?? MarketStatus.Open;
    }
    const minute = (time - this.moment(this.date(time), 0)) / MINUTE_MS;
    return states.findLast(state => state.startMin <= minute)?.status ?? MarketStatus.Close;
  }

  isTrading(status: MarketStatus): boolean {
    return this.exchange.calendar.tradingStates.includes(status);
  }

  /** Session of the date on which the exchange is now: the whole day where it never closes. */
  currentSession(date: number): Session {
    return this.isAlwaysOpen ? { start: this.moment(date, 0), end: this.moment(date, 1440) } : this.session(date);
  }

  /** Regular hours of a date. */
  session(date: number): Session {
    const { states, tradingStates } = this.exchange.calendar;
    const first = states.findIndex(state => tradingStates.includes(state.status));
    const end = states.slice(first + 1).find(state => !tradingStates.includes(state.status));
    return {
      start: this.moment(date, states[first]?.startMin ?? 0),
      end: this.moment(date, end?.startMin ?? 1440),
    };
  }

  /** The trading dates before that one, oldest first. */
  datesBefore(date: number, count: number): readonly number[] {
    if (this.known.date !== date || this.known.dates.length < count) {
      const dates: number[] = [];
      for (let day = date - DAY_MS; dates.length < count; day -= DAY_MS) if (this.isTradingDate(day)) dates.push(day);
      this.known = { date, dates: dates.reverse() };
    }
    return this.known.dates.slice(-count);
  }

  /** State number to "HHmm" UTC, in the order of the day. */
  states(date: number): Record<string, string> {
    return Object.fromEntries(
      this.exchange.calendar.states.map(({ status, startMin }) => [
        String(status),
        new Date(this.moment(date, startMin)).toISOString().slice(11, 16).replace(':', ''),
      ]),
    );
  }

  private isTradingDate(date: number): boolean {
    const { weekdays, holidays } = this.exchange.calendar;
    const day = new Date(date);
    return weekdays.includes(day.getUTCDay()) && !holidays.includes(day.toISOString().slice(5, 10).replace('-', ''));
  }

  private moment(date: number, minute: number): number {
    const local = date + minute * MINUTE_MS;
    const winter = local - this.exchange.timeZone.offsetMin * MINUTE_MS;
    return local - zoneOffset(this.exchange.timeZone, winter) * MINUTE_MS;
  }
}
