import { SeededRandom } from '../clock/random';
import { ExchangeState } from './exchange-state';
import { DerivedDay } from './history';
import { Listing } from './listing';
import { Tape, UnitTrade } from './tape';
import { MarketSymbol } from './traded-symbol';

/** Share of the members' joint extremes that an index reaches: they don't peak at the same moment. */
const JOINT_REACH = 0.4;

/** Turns prices of the members into the level of their index. */
export class IndexFormula {
  private readonly factor: number;

  constructor(
    startLevel: number,
    readonly members: readonly MarketSymbol[],
  ) {
    // A company counts as much as is traded of it, which stands in for its size.
    const sum = members.reduce((total, { listing: { model } }) => total + model.dailyVolume * model.startPrice, 0);
    this.factor = startLevel / sum;
  }

  level(price: (member: MarketSymbol) => number): number {
    return this.members.reduce((sum, member) => sum + this.weight(member) * price(member), 0) * this.factor;
  }

  now(): number {
    return this.level(member => member.units.price(member.tape.last));
  }

  /** The members' day as one: 0 is today, 1 the trading day before. */
  day(back: number): DerivedDay | undefined {
    const bars = new Map(
      this.members.map(member => [member, back === 0 ? member.tape.today : member.tape.days.at(-back)]),
    );
    if ([...bars.values()].includes(undefined)) return undefined;
    const level = (field: 'open' | 'high' | 'low' | 'close'): number =>
      this.level(member => member.units.price(bars.get(member)?.[field] ?? 0));
    const open = level('open');
    const close = level('close');
    const reach = (joint: number, own: number): number => own + JOINT_REACH * (joint - own);
    return {
      open,
      close,
      others: [reach(level('high'), Math.max(open, close)), reach(level('low'), Math.min(open, close))],
    };
  }

  /** Volume of all members on a day before today. */
  pastVolume(back: number): number {
    return this.members.reduce((sum, { tape }) => sum + (tape.days.at(-back)?.volume ?? 0), 0);
  }

  totals(): { readonly volume: number; readonly turnover: number; readonly trades: number } {
    const sum = (field: 'volume' | 'turnover' | 'trades'): number =>
      this.members.reduce((total, member) => total + member.tape[field], 0);
    return { volume: sum('volume'), turnover: sum('turnover'), trades: sum('trades') };
  }

  private weight({ listing, splits }: MarketSymbol): number {
    return listing.model.dailyVolume * splits;
  }
}

/** An index: its level and its totals follow every trade of its members. */
export class IndexSymbol extends MarketSymbol {
  constructor(
    listing: Listing,
    state: ExchangeState,
    tape: Tape,
    random: SeededRandom,
    readonly formula: IndexFormula,
  ) {
    super(listing, state, tape, random, state.levelUnits);
  }

  /** Takes in a trade of a member. */
  follow(member: MarketSymbol, trade: UnitTrade): void {
    const { units } = this;
    const quantity = units.quantityUnits(member.units.quantity(trade.quantity));
    const turnover = units.priceUnits(member.units.price(trade.turnover));
    this.tape.addFigures(trade.time, units.align(units.priceUnits(this.formula.now())), quantity, turnover);
  }
}
