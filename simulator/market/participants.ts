import { BookEntry, Level } from './book';
import { priceLimits } from './quote-writer';
import { TradedSymbol } from './traded-symbol';

const LEVELS = 10;
const MAKERS = 12;
const DAY_OF_TRADING_MS = 8 * 3_600_000;
/** After a pause the price moves at most as far as in this time. */
const LONGEST_MOVE_MS = 300_000;
/** The market moves faster than real ones of its size, so that each trade is smaller. */
const SMALL_ORDER = 0.2;
/** Levels stand about this part of a day's usual move apart. */
const LEVELS_PER_MOVE = 400;

/** What the simulated participants do with one symbol: they place, cancel and cross orders around a fair price. */
export function act(symbol: TradedSymbol, now: number): void {
  moveFair(symbol, now);
  uncross(symbol, now);
  if (!chase(symbol, true, now) && !chase(symbol, false, now)) trifle(symbol, now);
  refill(symbol);
}

/** Fills an empty book, without trading. */
export function refill(symbol: TradedSymbol): void {
  for (const isBuy of [true, false]) {
    improve(symbol, isBuy);
    extend(symbol, isBuy);
  }
}

/** Simulated participants take their orders back and begin again around the fair price. */
export function renew(symbol: TradedSymbol): void {
  symbol.book.clearSimulated();
  refill(symbol);
}

/**
 * Lets orders meet that came while nothing could trade. A customer who waited takes what the other side offers, at its
 * price.
 */
export function uncross(symbol: TradedSymbol, now: number): void {
  const { book } = symbol;
  while (book.isCrossed) {
    const entries = [...(book.bestAsk?.entries ?? []), ...(book.bestBid?.entries ?? [])];
    const entry = entries.find(({ onFill }) => onFill) ?? entries[0];
    if (!entry) return;
    book.remove(entry);
    symbol.submit(entry, now);
  }
}

/**
 * Trades the symbol to that price: customers' orders on the way are filled at their own prices, then one trade is made
 * at the price itself.
 */
export function tradeAt(symbol: TradedSymbol, price: number, now: number): void {
  const { book } = symbol;
  book.clearSimulated();
  const standing = (levels: readonly Level[], isOnWay: (level: Level) => boolean): number =>
    levels.filter(isOnWay).reduce((sum, level) => sum + level.quantity, 0);
  const asked = standing(book.asks, level => level.price <= price);
  const bidden = standing(book.bids, level => level.price >= price);
  if (asked > 0) symbol.take(true, price, asked, now);
  if (bidden > 0) symbol.take(false, price, bidden, now);
  const quantity = orderSize(symbol);
  const isUp = price >= symbol.tape.last;
  book.rest(simulatedOrder(symbol, !isUp, price, quantity));
  symbol.take(isUp, price, quantity, now);
  symbol.push += price - symbol.fair;
  symbol.fair = price;
  refill(symbol);
}

function moveFair(symbol: TradedSymbol, now: number): void {
  const { tape, state, listing, random } = symbol;
  const passed = Math.min(LONGEST_MOVE_MS, Math.max(0, now - symbol.movedAt));
  symbol.movedAt = now;
  if (symbol.target) {
    symbol.push *= 0.99;
    symbol.fair = Math.max(1, symbol.target(now) + symbol.push);
    return;
  }
  const move = listing.model.volatility * Math.sqrt(passed / DAY_OF_TRADING_MS) * random.normal();
  const limits = priceLimits(state, tape.previousClose);
  const fair = Math.max(20 * state.units.tick(symbol.fair), symbol.fair * Math.exp(move));
  symbol.fair = limits.max === 0 ? fair : Math.min(limits.max * 0.99, Math.max(limits.min * 1.01, fair));
}

/** Takes orders that the fair price has left behind, or cancels them. Tells whether there were any. */
function chase(symbol: TradedSymbol, isBuy: boolean, now: number): boolean {
  const { book, random, fair } = symbol;
  const levels = book.side(!isBuy);
  let level = levels[0];
  if (!level || (isBuy ? level.price >= fair : level.price <= fair)) return false;
  for (; level && (isBuy ? level.price < fair : level.price > fair); level = levels[0]) {
    const simulated = level.entries.filter(entry => !entry.onFill);
    if (random.chance(0.8) && simulated.length === level.entries.length) {
      for (const entry of simulated) book.remove(entry);
    } else {
      symbol.take(isBuy, level.price, level.quantity, now);
    }
  }
  return true;
}

/** A small trade at the best price, or an order that comes or goes. */
function trifle(symbol: TradedSymbol, now: number): void {
  const { book, random } = symbol;
  const isBuy = random.chance(0.5);
  const levels = book.side(!isBuy);
  const choice = random.next();
  const best = levels[0];
  if (best && choice < 0.5) {
    symbol.take(isBuy, best.price, Math.min(best.quantity, orderSize(symbol, SMALL_ORDER)), now);
    return;
  }
  const level = levels[Math.floor(random.next() * levels.length)];
  if (!level) return;
  const last = level.entries.at(-1);
  if (choice < 0.75 && last && !last.onFill && level.entries.length > 1) book.remove(last);
  else book.rest(simulatedOrder(symbol, !isBuy, level.price, orderSize(symbol)));
}

/** Distance between levels, a multiple of the tick. */
function spacing({ state, listing, fair }: TradedSymbol): number {
  const tick = state.units.tick(fair);
  return Math.max(1, Math.round((fair * listing.model.volatility) / LEVELS_PER_MOVE / tick)) * tick;
}

/** A new best order when the fair price has moved away from the old one. */
function improve(symbol: TradedSymbol, isBuy: boolean): void {
  const { book, state, fair } = symbol;
  const { units } = state;
  if (isBuy && symbol.target && fair <= units.tick(fair)) return; // nobody bids for an option that is worth nothing
  const gap = spacing(symbol);
  const direction = isBuy ? -1 : 1;
  const best = book.side(isBuy)[0]?.price;
  if (best !== undefined && (fair - best) * -direction <= gap * 1.5) return;
  const wanted = units.align(fair + direction * gap * 0.5);
  const other = book.side(!isBuy)[0]?.price;
  const isCrossing = other !== undefined && (wanted - other) * direction <= 0;
  const price = isCrossing ? units.step(other, direction) : wanted;
  if (price > 0 && price !== best) add(symbol, isBuy, price);
}

/** Keeps ten levels of simulated orders; what lies farther off is cancelled. */
function extend(symbol: TradedSymbol, isBuy: boolean): void {
  const { book, random, state } = symbol;
  const direction = isBuy ? -1 : 1;
  const levels = book.side(isBuy).filter(level => level.entries.some(entry => !entry.onFill));
  const gap = spacing(symbol);
  let price = (levels.at(-1) ?? book.side(isBuy)[0])?.price;
  for (let count = levels.length; count < LEVELS && price !== undefined; count++) {
    const next = state.units.align(price + direction * gap * random.integer(1, 2));
    if (next === price) break;
    add(symbol, isBuy, next);
    price = next;
  }
  for (const level of levels.slice(LEVELS)) {
    for (const entry of level.entries.filter(({ onFill }) => !onFill)) book.remove(entry);
  }
}

function add(symbol: TradedSymbol, isBuy: boolean, price: number): void {
  for (let count = symbol.random.integer(1, 3); count > 0; count--) {
    symbol.book.rest(simulatedOrder(symbol, isBuy, price, orderSize(symbol) * 2));
  }
}

function simulatedOrder(symbol: TradedSymbol, isBuy: boolean, price: number, quantity: number): BookEntry {
  return { id: '', isBuy, price, quantity, marketMaker: `MM${symbol.random.integer(1, MAKERS)}` };
}

/** Around the usual size of a trade. */
function orderSize({ listing, state, random, lot }: TradedSymbol, factor = 1): number {
  const { dailyVolume, dailyTrades } = listing.model;
  const usual = state.units.quantityUnits(dailyVolume) / dailyTrades / lot;
  return Math.max(1, Math.round(usual * factor * (0.2 + 1.6 * random.next()))) * lot;
}
