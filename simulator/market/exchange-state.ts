import { MarketStatus } from '@protocol/codes/market-data';
import { Exchange } from './exchange';
import { Session, TradingCalendar } from './trading-calendar';
import { Units } from './units';

/** An exchange as it stands now: its date and state follow the calendar unless a test holds the state. */
export class ExchangeState {
  readonly units: Units;
  /** For indices, which know no ticks. */
  readonly levelUnits: Units;
  readonly calendar: TradingCalendar;
  date: number;
  status: MarketStatus;
  session: Session;
  private heldStatus: MarketStatus | undefined;

  constructor(
    readonly exchange: Exchange,
    isAlwaysOpen: boolean,
    now: number,
  ) {
    this.units = new Units(exchange);
    this.levelUnits = new Units(exchange, true);
    this.calendar = new TradingCalendar(exchange, isAlwaysOpen);
    this.date = this.calendar.date(now);
    this.status = this.calendar.status(now);
    this.session = this.calendar.currentSession(this.date);
  }

  get isTrading(): boolean {
    return this.calendar.isTrading(this.status);
  }

  /** Keeps that state until it is released with `undefined`. */
  hold(status: MarketStatus | undefined): void {
    this.heldStatus = status;
  }

  /** Follows the clock and tells what is new. */
  follow(now: number): { readonly isNewDay: boolean; readonly isNewStatus: boolean } {
    const date = this.calendar.date(now);
    const status = this.heldStatus ?? this.calendar.status(now);
    const change = { isNewDay: date > this.date, isNewStatus: status !== this.status };
    this.status = status;
    if (change.isNewDay) {
      this.date = date;
      this.session = this.calendar.currentSession(date);
    }
    return change;
  }

  /** Share of today's session that is over. */
  elapsed(now: number): number {
    const { start, end } = this.session;
    return Math.min(1, Math.max(0, (now - start) / (end - start)));
  }
}
