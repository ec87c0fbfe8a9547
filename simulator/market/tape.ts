import { BarSeries, Columns, UnitBar } from './columns';
import { History } from './history';
import { PathTrade } from './session-path';

const MINUTE_MS = 60_000;
const DAYS_OF_YEAR = 250;
const DAYS_OF_WEEK = 5;
const DAYS_OF_AVERAGE = 30;
/** Days before today whose minutes are kept: half a year. */
const MINUTE_DAYS = 130;

export enum TradeColumn {
  Time,
  Price,
  Quantity,
  IsBuy,
  Splits,
}

/** One execution in whole units. */
export interface UnitTrade extends PathTrade {
  readonly turnover: number;
  readonly isBuy: boolean;
  /** Orders that stood on the other side. */
  readonly splits: number;
}

/** Extremes and averages over the days before today. */
interface PastRange {
  readonly high: UnitBar;
  readonly low: UnitBar;
  readonly weekHigh: number;
  readonly weekLow: number;
  readonly averageVolume: number;
}

/** Everything that has been traded in a symbol: all its figures are read from here, so that they agree. */
export class Tape {
  readonly days: BarSeries;
  readonly log = new Columns(5, 64);
  minutes = new BarSeries();
  /** Minutes of earlier days that are known; the others are drawn when they are asked for. */
  readonly pastMinutes = new Map<number, BarSeries>();

  date: number;
  last: number;
  lastTime = 0;
  lastDate: number;
  lastQuantity = 0;
  open = 0;
  high = 0;
  low = 0;
  volume = 0;
  turnover = 0;
  trades = 0;
  previousClose: number;
  past: PastRange;

  constructor(history: History) {
    this.days = new BarSeries(history.past.length + 20);
    for (const bar of history.past) this.days.push(bar);
    this.date = history.today.time;
    this.last = history.today.close;
    this.previousClose = history.past.at(-1)?.close ?? history.today.close;
    this.lastDate = history.past.at(-1)?.time ?? this.date;
    this.past = this.range();
  }

  /** Today as a bar; flat when nothing has traded. */
  get today(): UnitBar {
    const { date, last, open, high, low, volume } = this;
    return open === 0
      ? { time: date, open: last, high: last, low: last, close: last, volume }
      : { time: date, open, high, low, close: last, volume };
  }

  /** Makes room for so many trades in so many minutes. */
  reserve(trades: number, minutes: number): void {
    this.log.reserve(trades);
    this.minutes.reserve(Math.min(trades, minutes));
  }

  add(trade: UnitTrade): void {
    const row = this.log.append();
    this.log.set(row, TradeColumn.Time, trade.time);
    this.log.set(row, TradeColumn.Price, trade.price);
    this.log.set(row, TradeColumn.Quantity, trade.quantity);
    this.log.set(row, TradeColumn.IsBuy, trade.isBuy ? 1 : 0);
    this.log.set(row, TradeColumn.Splits, trade.splits);
    this.addFigures(trade.time, trade.price, trade.quantity, trade.turnover);
  }

  /** The same for what has no trades of its own. */
  addFigures(time: number, price: number, quantity: number, turnover: number): void {
    if (this.open === 0) {
      this.open = this.high = this.low = price;
    } else {
      this.high = Math.max(this.high, price);
      this.low = Math.min(this.low, price);
    }
    this.last = price;
    this.lastTime = time;
    this.lastDate = this.date;
    this.lastQuantity = quantity;
    this.volume += quantity;
    this.turnover += turnover;
    this.trades++;
    this.minutes.add(Math.floor(time / MINUTE_MS) * MINUTE_MS, price, quantity);
  }

  /** Ends the day: its bar joins the history and the next one starts without trades. */
  startDay(date: number): void {
    this.days.push(this.today);
    this.pastMinutes.set(this.date, this.minutes);
    if (this.pastMinutes.size > MINUTE_DAYS) this.pastMinutes.delete(Math.min(...this.pastMinutes.keys()));
    this.minutes = new BarSeries();
    this.log.clear();
    this.date = date;
    this.previousClose = this.last;
    this.open = this.high = this.low = this.volume = this.turnover = this.trades = 0;
    this.past = this.range();
  }

  /**
   * One share has become several: everything before today is told in new ones. Nothing may have been traded today. Past
   * minutes are drawn anew from their days.
   */
  split(price: (units: number) => number, factor: number): void {
    this.days.adjust(price, factor);
    this.pastMinutes.clear();
    this.last = price(this.last);
    this.previousClose = price(this.previousClose);
    this.past = this.range();
  }

  private range(): PastRange {
    const { days } = this;
    let high = days.at(-1) ?? this.today;
    let low = high;
    let weekHigh = high.high;
    let weekLow = high.low;
    let volume = 0;
    for (let back = 1; back <= Math.min(DAYS_OF_YEAR, days.length); back++) {
      const bar = days.at(-back);
      if (!bar) break;
      if (bar.high > high.high) high = bar;
      if (bar.low < low.low) low = bar;
      if (back < DAYS_OF_WEEK) {
        weekHigh = Math.max(weekHigh, bar.high);
        weekLow = Math.min(weekLow, bar.low);
      }
      if (back <= DAYS_OF_AVERAGE) volume += bar.volume;
    }
    const averageVolume = volume / Math.max(1, Math.min(DAYS_OF_AVERAGE, days.length));
    return { high, low, weekHigh, weekLow, averageVolume };
  }
}
