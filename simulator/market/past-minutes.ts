import { BarSeries, lastBars, UnitBar } from './columns';
import { drawTrades, tradeCount } from './session-path';
import { MarketSymbol } from './traded-symbol';

export const MINUTE_MS = 60_000;

/** Candles that add up to a day bar. */
function drawCandles(symbol: MarketSymbol, bar: UnitBar, sizeMs: number): BarSeries {
  const { listing, state, units } = symbol;
  const session = state.calendar.session(bar.time);
  const lot = Math.max(1, state.units.quantityUnits(listing.instrument.equityMinQty));
  const count = tradeCount(Math.max(400, listing.model.dailyTrades), bar.volume, lot);
  const candles = new BarSeries(Math.min(count, Math.ceil((session.end - session.start) / sizeMs)) + 1);
  if (count === 0) return candles;
  const random = symbol.random.fork(`minutes ${bar.time}`);
  drawTrades(random, { bar, session, count, lot }, units, (time, price, quantity) => {
    candles.add(Math.floor(time / sizeMs) * sizeMs, price, quantity);
  });
  return candles;
}

/** Minutes of the days before today, oldest first. They are drawn when first asked for, the same ones at any time. */
export function pastMinutes(symbol: MarketSymbol, days: number): BarSeries[] {
  const { pastMinutes: known } = symbol.tape;
  return lastBars(symbol.tape.days, days).map(bar => {
    const minutes = known.get(bar.time) ?? drawCandles(symbol, bar, MINUTE_MS);
    known.set(bar.time, minutes);
    return minutes;
  });
}

/** The same joined to longer candles. Minutes that nobody has asked for are left out: they take time and room. */
export function pastCandles(symbol: MarketSymbol, days: number, sizeMs: number): BarSeries[] {
  return lastBars(symbol.tape.days, days).map(
    bar => symbol.tape.pastMinutes.get(bar.time)?.joined(sizeMs) ?? drawCandles(symbol, bar, sizeMs),
  );
}
