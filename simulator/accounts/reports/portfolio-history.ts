import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';
import { marginRatesOf } from '../instrument-kind';
import { accruedInterest } from '../bond-interest';
import { addQuantities, valueOf, type Minor } from '../money';
import { formerInstrument } from '../option-contracts';
import { sharesNow } from '../positions';
import { isBuying } from '../sides';
import type { TreasuryBill } from '../state';
import { customerDay } from '../times';
import type { Valuation } from '../valuation';
import { resultOf } from './closing-result';
import type { ReportScope } from './report-scope';

const DAY_MS = 86_400_000;
/** Ledger entries that bring money in from outside or take it out; transfers between own accounts even out. */
const FLOWS: readonly string[] = ['opening', 'deposit', 'withdrawal', 'transfer'];

/** Before the first trade; amounts are minor units. */
const NOTHING = { quantity: 0, paid: 0, realized: 0, earned: 0, lastPrice: 0 };

/** A position as it was at the end of a day; amounts in the settlement currency. */
export interface PastPosition {
  readonly key: SymbolKey;
  readonly instrument: Instrument;
  readonly quantity: number;
  readonly price: number;
  /** With the interest that bonds have earned. */
  readonly value: Minor;
  /** What is realised, after all charges. */
  readonly earned: Minor;
  readonly unrealized: Minor;
}

/** Works out what accounts held and were worth on past days, from their bookings and the market's day bars. */
export class PortfolioHistory {
  private readonly bars = new Map<SymbolKey, readonly Bar[]>();

  constructor(
    private readonly market: Market,
    private readonly valuation: Valuation,
    private readonly scope: ReportScope,
  ) {}

  positions(day: number): readonly PastPosition[] {
    const totals = new Map<SymbolKey, typeof NOTHING>();
    for (const trade of this.scope.trades()) {
      if (customerDay(trade.time) > day) continue;
      const { quantity, paid, realized, earned } = totals.get(trade.key) ?? NOTHING;
      const sign = isBuying(trade.side) ? 1 : -1;
      totals.set(trade.key, {
        quantity: addQuantities(quantity, sign * sharesNow(this.scope.splits, trade)),
        paid: paid + sign * trade.value,
        realized: realized + trade.realized,
        earned: earned + resultOf(trade),
        lastPrice: trade.price,
      });
    }
    return [...totals].flatMap(([key, total]) => this.position(key, total, day) ?? []);
  }

  /** Cash, positions and treasury bills in the currency of the report, major. */
  netValue(day: number): number {
    const held = this.positions(day).reduce((sum, position) => sum + this.worth(position, day), 0);
    return Number((this.cash(day) + held + this.savings(day)).toFixed(3));
  }

  /** Lent to the treasury at the end of the day. */
  savings(day: number): number {
    return this.sumOfBills(this.scope.bills(day), day);
  }

  /** Lent during the span, whether it has come back or not. */
  lent(): number {
    return this.sumOfBills(this.scope.newBills());
  }

  cash(day: number): number {
    return this.entries().reduce(
      (sum, entry) => sum + (customerDay(entry.time) <= day ? this.scope.amount(entry.amount, entry.currency, day) : 0),
      0,
    );
  }

  /**
   * Return since the first day in per cent, day by day, without the effect of money paid in or out: the days' returns
   * are chained.
   */
  returns(): readonly { readonly day: number; readonly value: number }[] {
    const days = this.scope.days();
    let growth = 1;
    let before = days[0] === undefined ? 0 : this.netValue(days[0] - DAY_MS);
    return days.map(day => {
      const now = this.netValue(day);
      const invested = before + this.flow(day);
      if (invested > 0) growth *= now / invested;
      before = now;
      return { day, value: Number(((growth - 1) * 100).toFixed(2)) };
    });
  }

  /** Money paid in less money taken out on that day. */
  flow(day: number): number {
    return this.entries()
      .filter(entry => FLOWS.includes(entry.type) && customerDay(entry.time) === day)
      .reduce((sum, entry) => sum + this.scope.amount(entry.amount, entry.currency, day), 0);
  }

  entries(): ReportScope['cash'][number]['entries'] {
    return this.scope.cash.flatMap(account => account.entries);
  }

  private sumOfBills(bills: readonly TreasuryBill[], day?: number): number {
    return bills.reduce((sum, { amount }) => sum + this.scope.amount(amount, 'USD', day), 0);
  }

  private worth(position: PastPosition, day: number): number {
    return this.scope.amount(worthOf(position), position.instrument.settlementCurrency, day);
  }

  private position(key: SymbolKey, total: typeof NOTHING, day: number): PastPosition | undefined {
    const instrument = formerInstrument(this.market, key);
    if (!instrument) return undefined;
    const price = this.price(key, day) || total.lastPrice; // the market keeps no prices of contracts that have ended
    const value = valueOf(instrument, total.quantity, price) + this.interest(instrument, total.quantity, day);
    const { quantity, realized, earned } = total;
    const cost = total.paid + realized - this.scope.returnedInterest(key, day);
    return { key, instrument, quantity, price, value, earned, unrealized: value - cost };
  }

  /** At the end of the day, or now. */
  private interest(instrument: Instrument, quantity: number, day: number): Minor {
    const time = Math.min(day + DAY_MS - 1, this.valuation.now());
    return accruedInterest(instrument, quantity, time);
  }

  private price(key: SymbolKey, day: number): number {
    if (day >= this.valuation.today()) return this.valuation.price(key);
    return this.dayBars(key).findLast(bar => bar.time <= day)?.close ?? this.valuation.price(key);
  }

  /** A report asks for the same bars for every day. */
  private dayBars(key: SymbolKey): readonly Bar[] {
    const bars = this.bars.get(key) ?? this.market.dayBars(key);
    this.bars.set(key, bars);
    return bars;
  }
}

/** Of what is traded on a deposit only the result belongs to the customer. */
export function worthOf({ instrument, value, unrealized }: PastPosition): Minor {
  return marginRatesOf(instrument) ? unrealized : value;
}
