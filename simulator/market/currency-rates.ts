import { MarketSymbol } from './traded-symbol';
import { toBar } from './columns';
import type { Bar } from './market';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;
/** Prices of some shares are quoted in a part of their currency. */
const minorUnits = new Map<string, readonly [currency: string, factor: number]>([['KWF', ['KWD', 1000]]]);

type DollarValues = ReadonlyMap<string, number>;

/** Exchange rates, taken from the currency pairs once a minute so that everyone computes with the same ones. */
export class CurrencyRates {
  private dollars: DollarValues = new Map();
  /** By day, at the end of each. */
  private readonly pastDollars = new Map<number, DollarValues>();
  private readonly bars = new Map<MarketSymbol, readonly Bar[]>();
  private minute = -1;

  constructor(
    private readonly pairs: () => readonly MarketSymbol[],
    private readonly now: () => number,
  ) {}

  /** At that time: past days have one rate each, the last one. */
  rate(from: string, to: string, time = this.now()): number {
    if (from === to) return 1;
    const dollars = this.dollarsAt(time);
    const rate = inDollars(from, dollars) / inDollars(to, dollars);
    return Number.isFinite(rate) ? Number(rate.toPrecision(10)) : 0;
  }

  private dollarsAt(time: number): DollarValues {
    this.follow();
    const day = Math.floor(time / DAY_MS) * DAY_MS;
    if (day >= Math.floor(this.now() / DAY_MS) * DAY_MS) return this.dollars;
    const past = this.pastDollars.get(day) ?? this.read(pair => this.lastPrice(pair, day));
    this.pastDollars.set(day, past);
    return past;
  }

  private follow(): void {
    const minute = Math.floor(this.now() / MINUTE_MS);
    if (minute === this.minute) return;
    this.minute = minute;
    this.dollars = this.read(({ units, tape }) => units.price(tape.last));
    this.pastDollars.clear();
    this.bars.clear();
  }

  private read(priceOf: (pair: MarketSymbol) => number): DollarValues {
    const dollars = new Map([['USD', 1]]);
    for (const pair of this.pairs()) {
      const { symbolCode } = pair.listing.instrument;
      const [base, quoted] = [symbolCode.slice(0, 3), symbolCode.slice(3)];
      if (quoted === 'USD') dollars.set(base, priceOf(pair));
      else if (base === 'USD') dollars.set(quoted, 1 / priceOf(pair));
    }
    return dollars;
  }

  /** At the end of the day; before the first one that is known, its price. */
  private lastPrice(pair: MarketSymbol, day: number): number {
    const { tape, units } = pair;
    const bars = this.bars.get(pair) ?? [...tape.days.toBars(units), toBar(tape.today, units)];
    this.bars.set(pair, bars);
    return (bars.findLast(({ time }) => time <= day) ?? bars[0])?.close ?? NaN;
  }
}

/** Value of one unit in US dollars; NaN for an unknown currency. */
function inDollars(currency: string, dollars: DollarValues): number {
  const [major, factor] = minorUnits.get(currency) ?? [currency, 1];
  return (dollars.get(major) ?? NaN) / factor;
}
