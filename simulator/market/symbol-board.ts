/*
 * Keeps the listings of the market by key and opens a symbol from its listing on first request.
 * Opening goes through a shared context whose functions lead back to this board, so one symbol can
 * ask for another and thereby open it too. Lists by exchange are sorted once and kept until
 * listings are added or removed. Opened indices are also noted under each of their members, which
 * gives the way from a member to its indices.
 */
import { SeededRandom } from '../clock/random';
import { lastBars, UnitBar } from './columns';
import { CorporateCalendar, dividendYield } from './corporate-actions';
import { Exchange } from './exchange';
import { ExchangeState } from './exchange-state';
import { IndexSymbol } from './index-symbol';
import { Instrument } from './instrument';
import { Listing } from './listing';
import { drawNewestDays, OpeningContext, openSymbol, unitsOf } from './symbol-opener';
import { MarketSymbol } from './traded-symbol';
import { Units } from './units';
import { YieldCurve } from './yield-curve';

interface BoardSetup {
  readonly exchanges: readonly Exchange[];
  readonly listings: readonly Listing[];
  readonly corporateActions: CorporateCalendar;
  readonly random: SeededRandom;
  readonly isAlwaysOpen: boolean;
  readonly now: () => number;
}

/** All symbols of the market. One is made when it is first asked for: most are never looked at. */
export class SymbolBoard {
  readonly instruments = new Map<string, Instrument>();
  readonly states: ReadonlyMap<string, ExchangeState>;
  readonly opened = new Map<string, MarketSymbol>();
  readonly corporateActions: CorporateCalendar;
  private readonly listings = new Map<string, Listing>();
  /**
   * Lists by exchange code, emptied whole whenever listings change.
   */
  private readonly sorted = new Map<string, readonly Instrument[]>();
  /**
   * From the key of a member to the opened indices that contain it.
   */
  private readonly indices = new Map<string, IndexSymbol[]>();
  private readonly context: OpeningContext;

  constructor({ exchanges, listings, corporateActions, random, isAlwaysOpen, now }: BoardSetup) {
    this.corporateActions = corporateActions;
    // Read once, so that exchange states, yield curve and symbols share the same start.
    const startedAt = now();
    this.states = new Map(
      exchanges.map(exchange => [exchange.exchangeCode, new ExchangeState(exchange, isAlwaysOpen, startedAt)]),
    );
    // The last two entries are functions because they look things up during opening. Symbols that
    // need each other in a circle would recurse without end, since a symbol enters the opened map
    // only when it is complete.
    this.context = {
      random: random.fork('symbols'),
      startedAt,
      now,
      curve: new YieldCurve(random.fork('yields'), startedAt),
      state: exchangeCode => this.state(exchangeCode),
      symbol: key => this.require(key),
    };
    this.add(listings);
  }

  /**
   * A known key gets the new listing, but a symbol that is already open stays in place and is not
   * opened again.
   */
  add(listings: readonly Listing[]): void {
    for (const listing of listings) {
      this.listings.set(listing.instrument.key, listing);
      this.instruments.set(listing.instrument.key, listing.instrument);
    }
    this.sorted.clear();
  }

  /** Takes a symbol off the lists. It stays known by its key, with its past prices: trades and results outlive it. */
  end(key: string): void {
    const listing = this.listings.get(key);
    if (!listing) return;
    // Replaces the listing by a suspended copy instead of changing the shared object. symbolsOf
    // then leaves it out, while find and listing still answer for the key.
    this.add([{ ...listing, instrument: { ...listing.instrument, isSuspended: true } }]);
  }

  /** Forgets symbols that trade no more. */
  remove(keys: readonly string[]): void {
    // After this find gives undefined for the key and require throws, unlike after end.
    for (const key of keys) {
      this.listings.delete(key);
      this.instruments.delete(key);
      this.opened.delete(key);
    }
    this.sorted.clear();
  }

  state(exchangeCode: string): ExchangeState {
    const state = this.states.get(exchangeCode);
    if (!state) throw new RangeError(`Unknown exchange ${exchangeCode}`);
    return state;
  }

  /**
   * An unknown exchange gives an empty list here, where state would throw. Callers share the kept
   * array until the next change of listings.
   */
  symbolsOf(exchangeCode: string): readonly Instrument[] {
    let instruments = this.sorted.get(exchangeCode);
    if (!instruments) {
      instruments = [...this.instruments.values()]
        .filter(instrument => instrument.exchangeCode === exchangeCode && !instrument.isSuspended)
        .sort((one, other) => (one.symbolCode < other.symbolCode ? -1 : 1));
      this.sorted.set(exchangeCode, instruments);
    }
    return instruments;
  }

  listing(key: string): Listing | undefined {
    return this.listings.get(key);
  }

  find(key: string): MarketSymbol | undefined {
    return this.opened.get(key) ?? this.open(key);
  }

  require(key: string): MarketSymbol {
    const symbol = this.find(key);
    if (!symbol) throw new RangeError(`Unknown symbol ${key}`);
    return symbol;
  }

  /**
   * Works from the listing alone, so asking for units does not open the symbol.
   */
  units(key: string): Units | undefined {
    const listing = this.listings.get(key);
    return listing && unitsOf(listing, this.state(listing.instrument.exchangeCode));
  }

  /** Its newest day bars, today last, without opening what nobody has looked at yet. */
  newestDays(key: string, count: number): readonly UnitBar[] {
    const listing = this.listings.get(key);
    if (!listing) return [];
    // Only an unopened symbol of this kind can have its days drawn alone; the others are opened in
    // full below.
    if (!this.opened.has(key) && listing.model.source.kind === 'walk') {
      return drawNewestDays(listing, this.context, count);
    }
    const { days, today } = this.require(key).tape;
    // Today counts as one of the days: for 5 the tape gives four past bars and today follows.
    return [...lastBars(days, count - 1), today];
  }

  /** Opened indices to which a symbol belongs. */
  indicesOf(key: string): readonly IndexSymbol[] {
    return this.indices.get(key) ?? [];
  }

  /**
   * Called by find only for keys that are not open, so an index is entered once under each member.
   */
  private open(key: string): MarketSymbol | undefined {
    const listing = this.listings.get(key);
    if (!listing) return undefined;
    const symbol = openSymbol(listing, this.context);
    this.opened.set(key, symbol);
    if (symbol instanceof IndexSymbol) this.watchMembers(symbol);
    // Set before refresh, since the dividend yield is one of the figures a quote is written from.
    symbol.dividendYield = dividendYield(symbol, this.corporateActions.of(symbol));
    symbol.refresh();
    // The result is dropped on purpose: these changes come from opening the symbol, not from
    // trading.
    symbol.takeChanges();
    return symbol;
  }

  private watchMembers(index: IndexSymbol): void {
    // Members are noted by key alone and are not opened for it.
    for (const { key } of index.formula.members) {
      const indices = this.indices.get(key);
      if (indices) indices.push(index);
      else this.indices.set(key, [index]);
    }
  }
}
