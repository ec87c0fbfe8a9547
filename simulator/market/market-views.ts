/*
 * Builds the records that readers of the market get, trades, depth and exchange totals, from the
 * tape and book of a symbol. Tape and book hold prices and quantities in internal units, and the
 * symbol's `units` turn them into quoted ones on the way out. Nothing is kept between calls, so a
 * result shows the moment of the call. Exchange-wide results take their symbols from the board and
 * then go through the same per-symbol data.
 */
import { Level } from './book';
import { Depth, DepthLevel, DepthOrder, ExchangeFigures, Trade } from './market';
import { dateText, timeText } from './quote-writer';
import { SymbolBoard } from './symbol-board';
import { TradeColumn } from './tape';
import { toTrade } from './trading-floor';
import { MarketSymbol } from './traded-symbol';

const AVERAGE_DAYS = 5;

/** The newest trades of a symbol, oldest first. */
export function tradesOfSymbol(symbol: MarketSymbol, last = Infinity): Trade[] {
  const { units } = symbol;
  const { log } = symbol.tape;
  // With 10 rows and `last` 3 this gives 7, so rows 7 to 9 are read; Infinity, or more than there
  // is, gives 0.
  const first = Math.max(0, log.length - last);
  return Array.from({ length: log.length - first }, (_, index) => {
    const row = first + index;
    const price = log.get(row, TradeColumn.Price);
    const quantity = log.get(row, TradeColumn.Quantity);
    const trade = {
      time: log.get(row, TradeColumn.Time),
      price,
      quantity,
      turnover: units.turnover(price, quantity),
      isBuy: log.get(row, TradeColumn.IsBuy) === 1,
      splits: log.get(row, TradeColumn.Splits),
    };
    // The sequence is the row's place in the whole log, counted from 1, so a shorter `last` does
    // not renumber trades.
    return toTrade(symbol, trade, row + 1);
  });
}

/** The newest trades of a whole exchange, oldest first. */
export function tradesOfExchange(board: SymbolBoard, exchangeCode: string, last = Infinity): Trade[] {
  // Taking `last` from each symbol is enough: no trade outside them can be among the newest `last`
  // of the exchange.
  const trades = board
    .symbolsOf(exchangeCode)
    .flatMap(({ key }) => tradesOfSymbol(board.require(key), last))
    .sort((one, other) => one.time - other.time);
  return last === Infinity ? trades : trades.slice(-last);
}

export function depthOf({ book, units }: MarketSymbol): Depth {
  const levels = (side: readonly Level[]): DepthLevel[] =>
    side.map(({ price, quantity, entries }) => ({
      price: units.price(price),
      quantity: units.quantity(quantity),
      splits: entries.length,
    }));
  const orders = (side: readonly Level[]): DepthOrder[] =>
    side.flatMap(({ entries }) =>
      entries.map(({ price, quantity, marketMaker }) => ({
        price: units.price(price),
        quantity: units.quantity(quantity),
        marketMaker,
      })),
    );
  // A symbol without a book gets four empty lists.
  const { bids = [], asks = [] } = book ?? {};
  return { bids: levels(bids), asks: levels(asks), bidOrders: orders(bids), askOrders: orders(asks) };
}

/** Totals of an exchange or of one of its sub-markets, summed over the symbols that trade there. */
export function exchangeFigures(board: SymbolBoard, code: string, now: number): ExchangeFigures | undefined {
  // "GLF`PM" gives GLF and PM; a plain "GLF" leaves `marketID` undefined, which lets every
  // sub-market through.
  const [exchangeCode = '', marketID] = code.split('`');
  const state = board.states.get(exchangeCode);
  if (!state) return undefined;
  const symbols = board
    .symbolsOf(exchangeCode)
    .filter(instrument => marketID === undefined || instrument.marketID === marketID)
    .map(({ key }) => board.require(key))
    .filter(symbol => symbol.book);
  const { units } = state;
  const total = (value: (symbol: MarketSymbol) => number): number =>
    symbols.reduce((sum, symbol) => sum + value(symbol), 0);
  // Turnover is divided by each symbol's own `money` before adding, while volume is added raw and
  // converted once with the exchange's units. The average of trades comes from the model, not from
  // past days.
  return {
    exchangeCode,
    marketDate: dateText(state.date),
    marketTime: timeText(now),
    marketStatus: state.status,
    marketStates: state.calendar.states(state.date),
    turnover: cents(total(({ tape, money }) => tape.turnover / money)),
    volume: units.quantity(total(({ tape }) => tape.volume)),
    trades: total(({ tape }) => tape.trades),
    averageTurnover5D: Math.round(total(averageTurnover)),
    averageVolume5D: Math.round(units.quantity(total(averageVolume))),
    averageTrades5D: total(({ listing }) => listing.model.dailyTrades),
    delayTime: state.exchange.delayTime,
  };
}

/** Sums of amounts without the noise of their last decimals. */
function cents(amount: number): number {
  // Keeps three decimals: 12.34567 becomes 12.346.
  return Math.round(amount * 1000) / 1000;
}

/**
 * Days that are missing count as 0 and the divisor stays 5: two days of 100 and 200 give 60.
 */
function averageVolume({ tape }: MarketSymbol): number {
  let sum = 0;
  for (let back = 1; back <= AVERAGE_DAYS; back++) sum += tape.days.at(-back)?.volume ?? 0;
  return sum / AVERAGE_DAYS;
}

/**
 * An estimate: the average volume valued at the previous close, not the mean of what was paid on
 * those days.
 */
function averageTurnover(symbol: MarketSymbol): number {
  return symbol.units.turnover(symbol.tape.previousClose, averageVolume(symbol)) / symbol.money;
}
