/*
 * Turns the chart patterns of shares into signal records with prices on the tick grid, a gain, a
 * risk and a probability. A request for an exchange reuses a recent list or starts a new one,
 * which works through the shares one by one and gives way to other work after each. A request for
 * one symbol prefers what such a list already names and works out the rest directly. Two caches
 * carry this: finished or running lists by exchange and interval, and hourly bars by symbol.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { SignalsRecord } from '@protocol/services/signals';
import type { Clock } from '../../clock/clock';
import { busiestShares, sharesOf } from '../../content/shares';
import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';
import { onTick } from '../../orders/pricing';
import { joinBars } from '../search/candles';
import { MOST_CANDLES, Pattern, patternsOf } from './patterns';

const MINUTE_MS = 60_000;
export const DAILY = 1440;
/**
 * In minutes, like DAILY. Both are whole multiples of an hour, because their candles are joined
 * from hourly bars.
 */
const SHORT_INTERVALS = [240, 60];
/** Minutes take long to work out: only the shares that are traded most have signals within a day. */
const WATCHED_SHARES = 60;
/** Pages that a customer leafs through must fit together. */
const KEEP_MS = 5 * MINUTE_MS;

/** Signals of whole exchanges, worked out when somebody asks and kept for a while. */
export class SignalList {
  /**
   * Holds promises rather than results, so callers who arrive while a list is being worked out
   * wait for the same one. The key is the exchange and the interval, and a newer list replaces the
   * older.
   */
  private readonly known = new Map<
    string,
    { readonly at: number; readonly records: Promise<readonly SignalsRecord[]> }
  >();

  private readonly hours = new Map<SymbolKey, { readonly at: number; readonly bars: readonly Bar[] }>();

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {}

  ofExchange(exchangeCode: string, interval: number): Promise<readonly SignalsRecord[]> {
    const kept = this.keptRecords(exchangeCode, interval);
    if (kept) return kept;
    const records = this.findAll(this.watched(exchangeCode, interval), interval);
    // The time is that of the start, so the five minutes include the time spent on the work.
    this.known.set(`${exchangeCode} ${interval}`, { at: this.clock.now(), records });
    return records;
  }

  /** What a list names can be looked at as long as the list is kept, wherever the price has gone. */
  async ofSymbol(instrument: Instrument): Promise<readonly SignalsRecord[]> {
    const { exchangeCode, symbolCode } = instrument;
    const records = [DAILY, ...SHORT_INTERVALS].map(async interval => {
      // A list that is still running is awaited here; if none is kept, none is started for the
      // sake of one symbol.
      const kept = (await this.keptRecords(exchangeCode, interval)) ?? [];
      const listed = kept.filter(({ symbol }) => symbol === symbolCode);
      return listed.length ? listed : this.find(instrument, interval);
    });
    return (await Promise.all(records)).flat();
  }

  private keptRecords(exchangeCode: string, interval: number): Promise<readonly SignalsRecord[]> | undefined {
    const known = this.known.get(`${exchangeCode} ${interval}`);
    // A list aged exactly KEEP_MS already counts as too old.
    return known && this.clock.now() - known.at < KEEP_MS ? known.records : undefined;
  }

  private watched(exchangeCode: string, interval: number): readonly Instrument[] {
    if (interval === DAILY) return sharesOf(this.market, [exchangeCode]);
    // An interval that is neither daily nor one of the short ones gets no shares, and so an empty
    // list.
    return SHORT_INTERVALS.includes(interval) ? busiestShares(this.market, [exchangeCode], WATCHED_SHARES) : [];
  }

  /** The charts of an exchange take a while: the market goes on between two of them. */
  private async findAll(instruments: readonly Instrument[], interval: number): Promise<readonly SignalsRecord[]> {
    const found: SignalsRecord[] = [];
    for (const instrument of instruments) {
      found.push(...this.find(instrument, interval));
      // Waiting for setImmediate lets pending events run between two shares. Prices may therefore
      // move while a list grows, and each share is judged by the price at its own turn.
      await nextTurn();
    }
    return found;
  }

  private find(instrument: Instrument, interval: number): readonly SignalsRecord[] {
    // A share without a daily bar gets price 0 and no signals, which also keeps record from
    // dividing by zero.
    const price = this.market.newestDays(instrument.key, 1)[0]?.close ?? 0;
    if (price <= 0 || instrument.isSuspended) return [];
    return patternsOf(this.barsOf(instrument, interval))
      .map(pattern => this.record(instrument, interval, pattern, price))
      .filter(({ direction, target, stoploss }) => {
        // Both values are already rounded to ticks. Upwards at price 100, target 104 and stop 98
        // give 4 and 2 and stay; once the price reaches 104 the first is 0 and the signal drops
        // out. Downwards, the direction of -1 turns both signs.
        return (target - price) * direction > 0 && (price - stoploss) * direction > 0; // else it has come to its end
      });
  }

  private barsOf({ key }: Instrument, interval: number): readonly Bar[] {
    // patternsOf takes the last bar as the newest, so both sources have to deliver the oldest
    // first.
    return interval === DAILY
      ? this.market.newestDays(key, MOST_CANDLES)
      : joinBars(this.hoursOf(key), interval * MINUTE_MS);
  }

  /** Minutes are many: they are joined once for all intervals of a chart. */
  private hoursOf(key: SymbolKey): readonly Bar[] {
    const known = this.hours.get(key);
    // Kept for one minute, so the 240 and 60 minute charts of a symbol share one reading of its
    // candles.
    if (known && this.clock.now() - known.at < MINUTE_MS) return known.bars;
    const bars = this.market.candles(key, 60 * MINUTE_MS, 10);
    this.hours.set(key, { at: this.clock.now(), bars });
    return bars;
  }

  private record(instrument: Instrument, interval: number, pattern: Pattern, price: number): SignalsRecord {
    const { kind, completed, name, direction, bar, age } = pattern;
    // The tick size is looked up for the value being rounded, not for the current price, as the
    // two can differ.
    const whole = (value: number): number => onTick(value, this.market.tickSize(instrument.key, value), 1);
    const [target, stoploss] = [whole(pattern.target), whole(pattern.stopLoss)];
    const percent = (value: number): number => Number(((Math.abs(value - price) / price) * 100).toFixed(2));
    const identified = Math.floor(bar.time / 1000);
    const [gain, risk] = [percent(target), percent(stoploss)];
    // Grows with the risk relative to the gain, held between 50 and 85: gain 4 and risk 2 give 55,
    // gain 1 and risk 5 would give 100 and end at 85. The floor of 0.01 avoids a division by zero
    // when the gain rounds to 0.
    const probability = Math.round(Math.min(85, Math.max(50, 50 + 10 * (risk / Math.max(gain, 0.01)))));
    // The id is built from the candle's time and not from the current price, so the same pattern
    // keeps its id when a list is worked out again.
    return {
      _id: [instrument.key, interval, kind, name, identified].join(' '),
      symbol: instrument.symbolCode,
      exchange: instrument.exchangeCode,
      company: instrument.longDesc.EN,
      interval,
      pattern: kind,
      subpattern: name,
      completed,
      target,
      stoploss,
      direction,
      age,
      probability,
      quality: Math.round(probability / 10),
      identified,
      'created-time': identified,
      'updated-time': identified,
      'synced-time': identified,
      'market-price': price,
      return: gain,
      risk,
    };
  }
}
