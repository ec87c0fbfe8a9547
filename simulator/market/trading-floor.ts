import { Clock, Timer } from '../clock/clock';
import { SeededRandom } from '../clock/random';
import { revalue } from './corporate-actions';
import { ExchangeState } from './exchange-state';
import { Listeners } from './listeners';
import { ExchangeFigures, MarketEvents, Trade } from './market';
import { act, renew, uncross } from './participants';
import { QuoteScope } from './quote-writer';
import { SymbolBoard } from './symbol-board';
import { SymbolPicker } from './symbol-picker';
import { UnitTrade } from './tape';
import { MarketSymbol, TradedSymbol } from './traded-symbol';

const TICK_MS = 50;
const MINUTE_MS = 60_000;
/** Indices and totals of exchanges are told this often. */
const SUMMARY_MS = 500;
const totals: readonly (keyof ExchangeFigures)[] = ['marketTime', 'turnover', 'volume', 'trades'];
const stateFields: readonly (keyof ExchangeFigures)[] = ['marketDate', 'marketTime', 'marketStatus', 'marketStates'];

/** A trade as the rest of the brokerage sees it. */
export function toTrade({ key, units, money }: MarketSymbol, trade: UnitTrade, sequence: number): Trade {
  return {
    key,
    sequence,
    time: trade.time,
    price: units.price(trade.price),
    quantity: units.quantity(trade.quantity),
    turnover: trade.turnover / money,
    side: trade.isBuy ? 'BUY' : 'SELL',
    splits: trade.splits,
  };
}

/** Lets time pass in the market: participants act, sessions begin and end, and everyone is told. */
export class TradingFloor {
  private readonly picker: SymbolPicker;
  private readonly activeExchanges = new Set<string>();
  private readonly movedIndices = new Set<MarketSymbol>();
  private due = 0;
  private rate = 0;
  private timers: readonly Timer[] = [];
  private followedMinute = 0;

  constructor(
    private readonly clock: Clock,
    private readonly board: SymbolBoard,
    private readonly listeners: Listeners<MarketEvents>,
    random: SeededRandom,
    eventsPerSecond: number,
    private readonly onNewDay: (exchange: ExchangeState) => void,
  ) {
    this.picker = new SymbolPicker(board, random);
    this.picker.follow();
    this.setRate(eventsPerSecond);
  }

  /** Without events time passes quickly over the market. */
  setRate(eventsPerSecond: number): void {
    this.rate = eventsPerSecond;
    for (const timer of this.timers) timer.cancel();
    // In this order: a summary tells of all that has happened until then.
    this.timers = [
      ...(eventsPerSecond > 0 ? [this.clock.every(TICK_MS, () => this.live(TICK_MS))] : []),
      this.clock.every(SUMMARY_MS, () => this.lookAround()),
    ];
  }

  /** Tells of a symbol whose book or trades have changed. Customers hear of their fills last. */
  announce(symbol: TradedSymbol): void {
    const { trades, fills } = symbol.takeNews();
    for (const index of this.board.indicesOf(symbol.key)) {
      for (const trade of trades) index.follow(symbol, trade);
      if (trades.length > 0) this.movedIndices.add(index);
    }
    if (trades.length > 0) this.activeExchanges.add(symbol.state.exchange.exchangeCode);
    const first = symbol.tape.trades - trades.length + 1;
    this.tellQuote(symbol, trades.length > 0 ? 'all' : 'book');
    trades.forEach((trade, index) => {
      this.listeners.emit('trade', toTrade(symbol, trade, first + index));
    });
    this.listeners.emit('depth', { key: symbol.key });
    for (const { listener, price, quantity } of fills) listener(price, quantity);
  }

  tellQuote(symbol: MarketSymbol, scope: QuoteScope = 'all'): void {
    symbol.refresh(scope);
    const changed = symbol.takeChanges();
    if (changed.length > 0) this.listeners.emit('quote', { key: symbol.key, quote: symbol.quote, changed });
  }

  /** Tells of a symbol whose state has changed; when it trades again, orders that have waited meet. */
  reopen(symbol: MarketSymbol): void {
    if (symbol instanceof TradedSymbol && symbol.book.isCrossed && symbol.state.isTrading && !symbol.isHalted) {
      uncross(symbol, this.clock.now());
      this.announce(symbol);
    }
    this.tellQuote(symbol);
  }

  /** Begins new days and changes states as the calendars say. */
  followCalendars(): void {
    for (const state of this.board.states.values()) {
      const { isNewDay, isNewStatus } = state.follow(this.clock.now());
      if (!isNewDay && !isNewStatus) continue;
      const { exchangeCode } = state.exchange;
      const symbols = [...this.board.opened.values()].filter(symbol => symbol.state === state);
      if (isNewDay) {
        for (const symbol of symbols) startDay(symbol, this.clock.now());
        this.onNewDay(state);
        this.takeCorporateActions(state);
      }
      this.picker.follow();
      for (const symbol of symbols) if (this.board.opened.has(symbol.key)) this.reopen(symbol);
      this.listeners.emit('exchange', { exchangeCode, changed: isNewDay ? [...stateFields, ...totals] : stateFields });
    }
  }

  private takeCorporateActions({ exchange, date }: ExchangeState): void {
    for (const due of this.board.corporateActions.takeDue(exchange.exchangeCode, date)) {
      const symbol = this.board.require(due.key);
      revalue(symbol, due.action);
      // Customers' orders at the old prices leave the book before others come back to it.
      this.listeners.emit('corporateAction', due);
      if (symbol instanceof TradedSymbol) renew(symbol);
      this.tellQuote(symbol);
    }
  }

  private live(durationMs: number): void {
    this.due += (this.rate * durationMs) / 1000;
    for (; this.due >= 1; this.due--) {
      const symbol = this.picker.next();
      if (!symbol) continue;
      act(symbol, this.clock.now());
      this.announce(symbol);
    }
  }

  private lookAround(): void {
    // States and dates change with the minute.
    const minute = Math.floor(this.clock.now() / MINUTE_MS);
    if (minute !== this.followedMinute) this.followCalendars();
    this.followedMinute = minute;
    this.summarise();
  }

  private summarise(): void {
    for (const index of this.movedIndices) this.tellQuote(index);
    this.movedIndices.clear();
    for (const exchangeCode of this.activeExchanges) this.listeners.emit('exchange', { exchangeCode, changed: totals });
    this.activeExchanges.clear();
  }
}

function startDay(symbol: MarketSymbol, now: number): void {
  const { tape, units, listing, random, state } = symbol;
  tape.startDay(state.date);
  if (symbol instanceof TradedSymbol) {
    renew(symbol);
  } else if (listing.model.source.kind === 'fund') {
    tape.last = units.align(tape.last * (1 + listing.model.volatility * random.normal()));
    tape.lastDate = state.date;
    tape.lastTime = now;
  }
}
