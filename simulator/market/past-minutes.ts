import { SeededRandom } from '../clock/random';
import { BarSeries, UnitBar } from './columns';
import { sessionPath, tradeCount } from './session-path';
import { MarketSymbol } from './traded-symbol';

const MINUTE_MS = 60_000;

/** Minutes that add up to a day bar. */
function drawMinutes(symbol: MarketSymbol, bar: UnitBar, random: SeededRandom): BarSeries {
  const { listing, state, units } = symbol;
  const minutes = new BarSeries();
  const lot = Math.max(1, state.units.quantityUnits(listing.instrument.equityMinQty));
  const count = tradeCount(Math.max(400, listing.model.dailyTrades), bar.volume, lot);
  if (count === 0) return minutes;
  const plan = { bar, session: state.calendar.session(bar.time), count, lot };
  for (const { time, price, quantity } of sessionPath(random, plan, units)) {
    minutes.add(Math.floor(time / MINUTE_MS) * MINUTE_MS, price, quantity);
  }
  return minutes;
}

/** Minutes of the days before today, oldest first. They are drawn when first asked for, the same ones at any time. */
export function pastMinutes(symbol: MarketSymbol, days: number): BarSeries[] {
  const { tape, random } = symbol;
  const bars = Array.from({ length: days }, (_, index) => tape.days.at(index - days));
  return bars.flatMap(bar => {
    if (!bar) return [];
    const known = tape.pastMinutes.get(bar.time) ?? drawMinutes(symbol, bar, random.fork(`minutes ${bar.time}`));
    tape.pastMinutes.set(bar.time, known);
    return [known];
  });
}
