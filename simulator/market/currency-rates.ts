import { MarketSymbol } from './traded-symbol';

const MINUTE_MS = 60_000;
/** Prices of some shares are quoted in a part of their currency. */
const minorUnits = new Map<string, readonly [currency: string, factor: number]>([['KWF', ['KWD', 1000]]]);

/** Exchange rates, taken from the currency pairs once a minute so that everyone computes with the same ones. */
export class CurrencyRates {
  private dollars = new Map<string, number>([['USD', 1]]);
  private minute = -1;

  constructor(
    private readonly pairs: () => readonly MarketSymbol[],
    private readonly now: () => number,
  ) {}

  rate(from: string, to: string): number {
    if (from === to) return 1;
    const rate = this.inDollars(from) / this.inDollars(to);
    return Number.isFinite(rate) ? Number(rate.toPrecision(10)) : 0;
  }

  /** Value of one unit in US dollars; NaN for an unknown currency. */
  private inDollars(currency: string): number {
    this.follow();
    const [major, factor] = minorUnits.get(currency) ?? [currency, 1];
    return (this.dollars.get(major) ?? NaN) / factor;
  }

  private follow(): void {
    const minute = Math.floor(this.now() / MINUTE_MS);
    if (minute === this.minute) return;
    this.minute = minute;
    for (const { listing, units, tape } of this.pairs()) {
      const [base, quoted] = [listing.instrument.symbolCode.slice(0, 3), listing.instrument.symbolCode.slice(3)];
      const price = units.price(tape.last);
      if (quoted === 'USD') this.dollars.set(base, price);
      else if (base === 'USD') this.dollars.set(quoted, 1 / price);
    }
  }
}
